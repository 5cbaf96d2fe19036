#pragma once

#include "storage/ManagerInterface.h"

#include <functional>
#include <string>
#include <vector>

class AchievementChecker;
class GxArray;
class GxDictionary;
class GxSprite;
class IAnalyticsService;
namespace game {
class User;
}
namespace game {
class ItemData;
}
namespace tulvex {
class QVTransaction;
} // namespace tulvex

/// The game's side of the online backend: the user, friends, leaderboards and referrals.
class GameManager : public ManagerInterface {
public:
    static GameManager* get();
    bool init() override;

    // Analytics. Each call goes to every service, in the order in which they were registered.
    void initAnalyticsService();
    void startGameSession();
    void endGameSession();
    void logNavigationEvent(const std::string& screenName);
    void logGameEvent(const std::string& name, GxDictionary* properties = nullptr);
    void logSocialEvent(const std::string& name, const std::string& value);
    void logPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction);

    void saveData() override;
    void loadData() override;

    /// Empty until the first login.
    std::string getCurrentUserId() const { return currentUserId_; }
    void setCurrentUserId(std::string id) { currentUserId_ = std::move(id); }
    bool isCurrentUserValid() const;
    std::string getReferalCodeString() const;
    double getScoreForWeeklyLeaderboard(const std::string& boardId);
    GxArray* getAllGamePlayingFriends() const;
    bool isLogin() const;
    bool hasEnableReferalCode() const;
    double getOnlineTime() const;
    std::string getBuildPrefix() const { return "MB"; }
    std::string getBuildFriendType() const { return "qv"; }
    std::string getSavePrefix() const { return "QV"; }
    game::User* getCurrentUser() const;
    bool referalCodeIsActivated() const;
    void displayEnterReferalCode();
    virtual void fetchCurrentUser();
    void loginWithCallBack();
    void linkGame();
    void displayEnterFriendCode();
    std::string getCurrentUserNickname() const;
    std::string getStoreId() const;
    std::string getStoreKey() const { return "googleId"; }
    /// Reads the list of messages in the player's cloud folder. The entries are null when that fails.
    void fetchMessagesList(std::function<void(bool ok, GxArray* entries)> callback);

    // Other players' profile pictures. The address and the placeholder aren't used.
    void preloadUserImage(const std::string& userId, const std::string& url,
                          std::function<void(bool ok, const std::string& path)> callback = {});
    bool isUserPictureLoaded(const std::string& userId) const;
    /// Null until it is loaded.
    GxSprite* getUserPicture(const std::string& userId, const std::string& placeholder);

    void deliverGiftToReferee();
    void addFriendByID(const std::string& id, const std::string& friendType);
    void displayBalanceButton();
    void hideBalanceButton();
    /// The store's items by product id.
    GxDictionary* getAllItemInBank() const;
    game::ItemData* getItemDataFromItemId(const std::string& itemId) const;
    void updateCarBuiltScore();
    AchievementChecker* getAchievementsChecker();

private:
    std::string currentUserId_;
    std::vector<IAnalyticsService*> analyticsServices_;
    bool gameSessionStarted_ = false;
};
