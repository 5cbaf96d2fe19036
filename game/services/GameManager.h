#pragma once

#include <string>

class GxArray;

/// The game's side of the online backend: the user, friends, leaderboards and referrals.
class GameManager {
public:
    static GameManager* get();

    std::string getCurrentUserId() const;
    bool isCurrentUserValid() const;
    std::string getReferalCodeString() const;
    double getScoreForWeeklyLeaderboard(const std::string& boardId);
    GxArray* getAllGamePlayingFriends() const;
};
