#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxWeakRef.h"
#include "services/IPurchaseService.h"
#include "social/SocialInterface.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class AchievementChecker;
class GxScene;
class IAnalyticsService;
namespace game {
class Error;
class GameLeaderboard;
class Score;
class User;
} // namespace game
namespace tulvex {
class MatchMaker;
}

/// The one way to everything online: the account, purchases, friends, leaderboards, messages and analytics.
/// What depends on the makers' backend is in `QVManager`. Main thread only.
class GameManager : public SocialInterface, public virtual ICashPurchaseService {
public:
    using AccountCallback = std::function<void(bool success, const std::string&, const std::string&)>;

    // ---- Life and saving (GameManager.cpp)

    static GameManager* get();
    GameManager();
    ~GameManager() override;
    bool init() override;
    /// Writes nothing before the first login.
    void saveData() override;
    void loadData() override;

    /// Null until a login has succeeded.
    game::User* getCurrentUser() const { return currentUser_; }
    /// From the last run too, so it is known before the login. Empty until the first one.
    std::string getCurrentUserId() const { return currentUserId_; }
    void setCurrentUserId(std::string id) { currentUserId_ = std::move(id); }
    bool isCurrentUserValid() const { return !currentUserId_.empty(); }
    std::string getCurrentUserNickname() const;
    void setUserLogout();

    tulvex::MatchMaker* getMatchMaker() const { return matchMaker_.get(); }
    AchievementChecker* getAchievementsChecker() const { return achievementChecker_.get(); }
    /// Marks the friends and requests of this backend.
    std::string getBuildFriendType() const { return tags_.friendType; }
    /// Stands before a player's id in his cloud folder's name.
    std::string getBuildPrefix() const { return tags_.buildPrefix; }
    std::string getSavePrefix() const { return tags_.savePrefix; }

    // ---- The account (QVManager.cpp)

    /// Begins the login. The callback is never called.
    virtual bool initAccountService(FlagCallback callback = {}) = 0;
    virtual bool isInitialized() const = 0;
    /// Logs in, again and again until it succeeds.
    virtual void fetchCurrentUser() {}
    virtual void loginWithCallBack() {}
    virtual void displayPromptToLogin() = 0;
    /// Answers the user's own social id, and the profile that this one is linked to.
    virtual void getSocialStatus(const std::string& socialId, AccountCallback callback) = 0;
    /// Links the user to that social account, unless another profile has it.
    virtual void linkAccount(const std::string& socialId, FlagCallback callback) = 0;
    /// Unlinks the device's store account from its profile.
    virtual void delinkAccount(AccountCallback callback) = 0;
    virtual std::string getStoreId() const = 0;
    virtual std::string getStoreKey() const = 0;
    /// The backend's clock; the device's own until the backend has answered.
    virtual double getOnlineTime() const = 0;

    // ---- Around the login (GameManagerLogin.cpp)

    void onStartLogin();
    virtual void onSuccessLogin();
    void onErrorLogin(game::Error* error);
    void onCancelLogin();
    void onFinishLogin() {}
    void deliverLoginGift();
    /// Until then the cloud's game may take the place of this one, and what the mail had brought would be lost with it.
    bool isGameSettled() const { return gameSettled_; }
    /// Fetches the mail from now on.
    void settleGame();
    /// Signs in to the social network, and asks the player which factory he wants (GameManagerLinking.cpp).
    void linkGame();

    bool isLogin() const { return loggedIn_; }
    void setLogin(bool loggedIn) { loggedIn_ = loggedIn; }
    bool hasCancel() const { return loginCancelled_; }
    void setCancel(bool cancelled) { loginCancelled_ = cancelled; }
    /// The login gift was given.
    bool hasConnectedMoreThanOnce() const { return connectedMoreThanOnce_; }
    void setConnectedMoreThanOnce(bool connected) { connectedMoreThanOnce_ = connected; }

    // ---- Analytics (GameManagerAnalytics.cpp). Each call goes to every service, in the order of registering.

    void initAnalyticsService();
    void startGameSession();
    void endGameSession();
    void logNavigationEvent(const std::string& screenName);
    void logGameEvent(const std::string& name, GxDictionary* properties = nullptr);
    void logGameEvent(const std::string& name, std::initializer_list<std::pair<std::string, std::string>> properties);
    void logSocialEvent(const std::string& name, const std::string& value);
    void logPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction);

    // ---- Friends

    GxArray* getAllGamePlayingFriends() const { return allGamePlayingFriends_; }
    void setAllGamePlayingFriends(GxArray* friends) { allGamePlayingFriends_ = friends; }
    /// May be null.
    GxArray* getAllTempFriends() const { return allTempFriends_; }
    void setAllTempFriends(GxArray* friends) { allTempFriends_ = friends; }
    bool hasReceivedFriendsDic() const { return receivedFriendsDic_; }
    void setReceivedFriendsDic(bool received) { receivedFriendsDic_ = received; }
    bool hasReceivedFriendsPlayingDic() const { return receivedFriendsPlayingDic_; }
    void setReceivedFriendsPlayingDic(bool received) { receivedFriendsPlayingDic_ = received; }
    /// The list's own record, or null.
    GxDictionary* getFriendByID(const std::string& id) const;
    bool friendExists(const std::string& id) const { return getFriendByID(id); }
    void addFriend(game::User* user, const std::string& friendType);
    void addFriend(GxDictionary* record, const std::string& friendType);
    /// What the new record lacks stays: the friend's counters and scores.
    void updateFriend(GxDictionary* record, const std::string& friendType);
    void addFriendByID(const std::string& id, const std::string& friendType, FlagCallback callback);
    /// For what makes a friend only once, as a code: the backend is asked until it answers, also after a restart.
    void addFriendByID(const std::string& id, const std::string& friendType);
    /// For the outbox: asks once for such a friend.
    static void lookUpFriend(const RHDict& wanted, FlagCallback answered);
    void acceptFriendRequest(const std::string& id, const std::string& friendType);
    void inviteFriends();

    // Other players' profile pictures. Their files are named after their ids.
    void preloadUserImage(const std::string& userId, const std::string& unused, PictureCallback callback = {}) override;
    bool isUserPictureLoaded(const std::string& userId) const override;
    GxSprite* getUserPicture(const std::string& userId, const std::string& unused) override;
    std::string getOnlineDirectory(const std::string& path) const { return getBuildPrefix() + path; }

    // ---- Referral codes (GameManagerReferrals.cpp)

    /// Without the backend's padding.
    std::string getReferalCodeString() const;
    /// With it.
    static std::string getRealFriendCode(std::string code);
    /// The player's level lets him show his code.
    bool referalCodeIsActivated() const;
    /// The cloud has the file that lets others use it.
    bool hasEnableReferalCode() const { return referalCodeEnabled_; }
    void setEnableReferalCode(bool enabled) { referalCodeEnabled_ = enabled; }
    void startToActivateReferalCode();
    void displayReferalCode();
    void shareReferalCodeOnTwitter();
    void postTweeterMessage(const std::string& message, const std::string& imagePath, bool withReferralCode);

    void displayEnterReferalCode();
    void displayEnterFriendCode();
    void verifyReferalCode(const std::string& code);
    /// Without gifts.
    void addFriendByReferalCode(const std::string& code);
    void checkIfUserHasActivatedReferalCode(const std::string& userId);
    void enableReferalCode() { checkIfUserHasActivatedReferalCode(currentUserId_); }
    void deliverGiftToReferee();
    void deliverGiftForSenderOfReferalCode();

    // ---- Messages (GameManagerMessages.cpp)

    /// To the first of its recipients only.
    std::string sendRequest(const std::string& graphPath, const RHDict& request, const std::string& senderId,
                            const std::string& campaignId) override;
    void addMessageToMessagesList(const std::string& userId, GxDictionary* request);
    void addMessageToMessagesList(const std::string& userId, const std::string& fileName);
    /// Reads the list of messages in the player's cloud folder. The entries are null when that fails.
    void fetchMessagesList(std::function<void(bool ok, GxArray* entries)> callback);
    /// From the player's list; what he sent himself, from its recipient's.
    void deleteMessageFromMessagesList(const std::string& requestKey, FlagCallback callback);
    void sendMessage(GxDictionary* message);
    void sendFriendConfirmationMessage(const std::string& userId);
    void readMessageFromDic(GxDictionary* request);
    void openWriteMessageToUserId(const std::string& userId, const std::string& name);

    // ---- Posting scores (GameManagerScores.cpp)

    void fetchAllLeaderboard();
    /// Null for an empty id.
    game::GameLeaderboard* getLeaderboardForTitle(const std::string& boardId);
    /// Whether the player is banned. A cheater becomes so here.
    bool checkBanleaderboard();
    void postValueOnLeaderboard(double value, game::GameLeaderboard* board);
    void updateAllScore();
    void updateReputationScore();
    void updateCarBuiltScore();
    void updatePlayTimeScore();
    void updateRaceVictoryScore();
    void updateDollarSpentScore();
    void updateWeeklyRacesScore();

    GxDictionary* getAllWeeklyScore() const { return allWeeklyScore_; }
    void setAllWeeklyScore(GxDictionary* scores) { allWeeklyScore_ = scores; }
    double getScoreForWeeklyLeaderboard(const std::string& boardId);
    void updateScoreForWeeklyLeaderboard(const std::string& boardId, double score);
    void incrementScoreForWeeklyLeaderboard(const std::string& boardId, double amount);

    // ---- Reading boards (GameManagerRankings.cpp). The rows come later, into the results, under the board's id.

    /// Also the player's rank, under the board's id and "_rank".
    GxDictionary* getAllWorldLeaderboardResults() const { return allWorldLeaderboardResults_; }
    void setAllWorldLeaderboardResults(GxDictionary* results) { allWorldLeaderboardResults_ = results; }
    GxDictionary* getAllTop50LeaderboardResults() const { return allTop50LeaderboardResults_; }
    void setAllTop50LeaderboardResults(GxDictionary* results) { allTop50LeaderboardResults_ = results; }
    std::string getFansFriendRank() const { return fansFriendRank_; }
    void setFansFriendRank(std::string rank) { fansFriendRank_ = std::move(rank); }
    void getScoreOfUserOnLeaderBoardTitle(game::GameLeaderboard* board);
    void getBestLeaderBoardScoreForTitle(const std::string& boardId);
    /// The rows around the player's last known rank.
    void getWorldLeaderBoardScoreForTitle(const std::string& boardId);
    // Friends' scores go into their records.
    void getAllFriendsScoreOnLeaderBoard(game::GameLeaderboard* board);
    void getAllRevhavenFriendsOnLeaderBoard(game::GameLeaderboard* board);
    void updateScore(double value, const std::string& userId, const std::string& boardId);
    /// Drops the board's requests. Those made before the answer get its rows, one each.
    void fetchLeaderboardForRequests(const std::string& boardId, int score, int count);
    void requestForLeaderboard(const std::string& boardId, int score, std::function<void(game::Score*)> callback);

protected:
    struct Tags {
        std::string friendType, playingFriends, buildPrefix, savePrefix;
    };

    void activateReferalCodeIfMissing();

    Tags tags_;
    GxPointer<game::User> currentUser_;

private:
    struct LeaderBoardRequest {
        int score;
        std::function<void(game::Score*)> callback;
    };

    std::string getSaveFileName() const { return tags_.savePrefix + "SaveData.dat"; }
    std::string getPlayingFriendsKey() const { return "all" + tags_.playingFriends + "PlayingFriends"; }
    void compareWithCloudSave();
    void markReferalCodeEnabled();
    void recheckReferalCode();
    void postHereAndOnPlatform(int score, const char* boardId, const char* category);
    void postAndFetchRank(int score, const char* boardId);

    std::string currentUserId_;
    bool loggedIn_ = false;
    bool loginCancelled_ = false;
    bool connectedMoreThanOnce_ = false;
    int loginRetryCount_ = 0;
    bool checkCloudSaveAtLogin_ = true;
    bool gameSettled_ = false;

    std::vector<IAnalyticsService*> analyticsServices_;
    bool gameSessionStarted_ = false;

    GxPointer<GxArray> allGamePlayingFriends_ = GxArray::create();
    GxPointer<GxArray> allTempFriends_;
    bool receivedFriendsDic_ = false;
    bool receivedFriendsPlayingDic_ = false;
    bool referalCodeEnabled_ = false;
    /// His code is shown there as soon as it is known.
    GxWeakRef<GxScene> sceneAwaitingCode_;

    GxPointer<GxDictionary> allWorldLeaderboardResults_ = GxDictionary::create();
    GxPointer<GxDictionary> allTop50LeaderboardResults_ = GxDictionary::create();
    GxPointer<GxDictionary> allWeeklyScore_ = GxDictionary::create();
    std::map<std::string, std::vector<LeaderBoardRequest>> leaderboardRequests_;
    std::string fansFriendRank_;

    std::unique_ptr<tulvex::MatchMaker> matchMaker_;
    std::unique_ptr<AchievementChecker> achievementChecker_;
};
