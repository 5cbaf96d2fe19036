/*
 * Declares a score row and a board of the backend behind the game's own types, so that game code
 * can work with game::Score and game::GameLeaderboard. A score is made from a reply's row with
 * just the player's id, and setUser() attaches the user record later. A board is little more than
 * its id, which also serves as its title.
 */
#pragma once

#include "ext/RHDict.h"
#include "online/QVUser.h"

namespace tulvex {

class QVScore : public game::Score {
public:
    /// What the row lacks is empty or 0.
    static QVScore* create(const RHDict& row);

    std::string userId() const override { return userId_; }
    // The id stands in for the name until a user is attached, and for good when the look-up finds
    // none.
    std::string userNickname() const override { return user_ ? user_->nickname() : userId_; }
    double scoreValue() const override { return value_; }
    int rank() const override { return rank_; }
    void setUser(QVUser* user) { user_ = user; }

private:
    std::string userId_;
    double value_ = 0;
    int rank_ = 0;
    GxPointer<QVUser> user_;
};

/// One board of the backend. It keeps nothing: each operation is a request.
class QVLeaderboard : public game::GameLeaderboard {
public:
    /// Null for an empty id.
    static QVLeaderboard* create(const std::string& boardId);

    void getScoresByScore(int count, int score, game::Callback<GxArray*> callback) override;
    void getScores(int count, int firstRank, game::Callback<GxArray*> callback) override;
    void getUserScore(game::User* user, game::Callback<game::Score*> callback) override;
    void getUserScore(const std::string& userId, game::Callback<game::Score*> callback) override;
    void updateCurrentUserScore(double value, game::Callback<game::Score*> callback) override;
    std::string title() const override { return id_; }
    std::string uid() const override { return id_; }

private:
    std::string pathTo(const std::string& rest) const;

    std::string id_;
};

} // namespace tulvex
