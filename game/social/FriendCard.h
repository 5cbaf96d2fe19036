#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ui/Layout.h"
#include "ui/ListCard.h"

#include <string>

class ScrollingList;
namespace game {
class Score;
}
namespace tulvex {
class MatchMakingEntity;
}

/// One player in a list or on an event's page: a friend, or, when his record has a "rankingNumber", a row of a ranking.
/// The record {"isRecruitMoreFriend": 1} gives the card that asks for more friends.
/// Each topic below names the source file that holds it.
class FriendCard : public ListCard {
public:
    static constexpr GxColor3B kOwnCardColor{220, 255, 200};
    /// The fans' board counts in thousands, and so do the friends' records.
    static constexpr const char* kFansKey = "reputation";
    static constexpr int kFansPerPoint = 1000;

    // ---- Making and filling (FriendCard.cpp)

    static FriendCard* createWithCompanyData(GxDictionary* record, ScrollingList* list = nullptr);
    /// Null for null.
    static FriendCard* createWithScore(game::Score* score, const std::string& category);
    // The statistic's key names its value in the record; the reference is the text key of its unit.
    static FriendCard* createWithUserId(const std::string& userId, double value, const std::string& statisticKey,
                                        const std::string& localizedReference, int rank);
    /// Fetches whoever has that rank on the board.
    static FriendCard* createForLeaderboard(const std::string& leaderboardTitle, int rank,
                                            const std::string& statisticKey, const std::string& localizedReference);
    /// Waits for the match maker's opponent of that number, counted from 1.
    static FriendCard* createForMatchMaking(const std::string& leaderboardTitle, int rank,
                                            const std::string& statisticKey, const std::string& localizedReference);
    static RHDict createLeaderboardDict(const std::string& leaderboardTitle, int rank, const std::string& statisticKey,
                                        const std::string& localizedReference);
    FriendCard() : ListCard(/*top*/ 280, /*bottom*/ -30) {}
    using ListCard::init;
    bool init(GxDictionary* record, GxNode* sender) { return initWithCompanyData(record, sender); }
    bool initWithCompanyData(GxDictionary* record, GxNode* sender);

    void setSenderAs(GxNode* sender) { sender_ = sender; }
    /// The ranking that it stands in: "world", "top50" or "friends".
    void setCategoryTarget(const std::string& target) { companyData_.setString("categoryTarget", target); }
    GxDictionary* getCompanyData() const { return companyData_; }
    /// A copy; null for the card that asks for more friends.
    GxDictionary* getFriendData() const;
    const std::string& getUserId() const { return userId_; }
    std::string getFirstLetter() const;
    GxSprite* getBg() const { return bg_; }
    int getTextureWidth() const { return static_cast<int>(bg_->getContentSize().width * kScale); }
    int getTextureHeight() const override { return static_cast<int>(bg_->getContentSize().height * kScale + 1); }
    bool getIsClickable() const { return isClickable_; }
    bool getIsFriend() const { return rankingNumber_ == 0; }
    bool getIsPartOfSelection() const { return isPartOfSelection_; }
    bool getIsPlayer() const { return isPlayer_; }

    void checkIsOnScreen() override;
    /// Ticks the card, or opens what it stands for.
    bool hasBeenClicked();
    // Nobody races himself.
    void startRaceTournament();
    void startRaceForLeaderboard(const std::string& leaderboard, GxDictionary* raceData);

    // ---- Drawing (FriendCardDrawing.cpp)

    void setAsFirstLetterCard();

private:
    static constexpr float kScale = 2;

    // FriendCard.cpp
    void initData();
    std::string describeStatistic() const;
    void getDataFromLeaderboard();
    void getDataFromMatchMaker();
    void initWithScore(game::Score& score);
    void initWithMatchMakingEntity(const tulvex::MatchMakingEntity& entity);
    void showPlayer(const std::string& id, const std::string& name, double score);
    void requestPicture();
    int getRequiredSelection() const;
    void tapRecruitCard();
    void startRace(int stake, const std::string& leaderboard, GxDictionary* raceData);

    // FriendCardDrawing.cpp
    void drawCard();
    void drawRecruitCard();
    void drawRankOrInitial();
    Placed<HDLabelTTF> addTextLine(const std::string& text, float height);
    void drawValue();
    void drawViewButton();
    void drawTicker();
    void setTicked(bool ticked);
    void showNoAnswer();
    void changeDataForFullLeaderboard();
    void showInsteadOfPlayer(const char* name, const char* value);
    void checkIfPictureIsLoaded();

    RHDict companyData_;
    GxWeakRef<GxNode> sender_;
    std::string userId_;
    /// Names the statistic that is shown, or is its unit.
    std::string displayString_;
    std::string valueText_;
    int rankingNumber_ = 0;
    bool isRecruitMoreFriend_ = false;
    bool isPlayer_ = false;
    bool isClickable_ = true;
    bool isPartOfSelection_ = false;
    bool pictureRequested_ = false;

    GxWeakRef<GxSprite> bg_, pictureSprite_, tickerSprite_;
    GxWeakRef<HDLabelTTF> rankLabel_, nameLabel_, valueLabel_;
};
