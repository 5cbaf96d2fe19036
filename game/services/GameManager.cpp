/*
 * Keeps the account's social state between runs, and drops it when the user logs out or another
 * player's save is loaded. init loads the save before it begins the login, so the last user's id
 * is known by then. saveData and loadData have to agree on keys and file name; the friends' key
 * and the file name both depend on tags_.
 */
#include "services/GameManager.h"

#include "base/GxNotificationCenter.h"
#include "files/GxFileUtils.h"
#include "online/GameTypes.h"
#include "online/MatchMaker.h"
#include "platform/AdsService.h"
#include "player/Player.h"
#include "quests/AchievementChecker.h"
#include "racing/RaceStanding.h"
#include "services/QVManager.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr const char* kWeeklyScoreKey = "allWeeklyScore";

/// Developers may ship a made-up file, to see the screens with many friends.
RHDict readSaveFile(const std::string& name) {
    DiskDataManager::convertIfNeeded(name);
    const std::string fake = name + "_fake";
    // The fake replaces the real file for reading only: saveData still writes to the plain name.
    if (Player::get() && Player::get()->cheatAreOn() && GxFileUtils::get()->isFileExist(fake))
        return DiskDataManager::deserializeDictFromEncryptedXML(fake);
    return DiskDataManager::loadDictionaryOrBackup(name);
}

} // namespace

GameManager* GameManager::get() {
    // GameManager has pure virtual methods, so the one instance is the QVManager.
    return QVManager::get();
}

GameManager::GameManager()
    : matchMaker_(std::make_unique<tulvex::MatchMaker>(race::findStanding)),
      achievementChecker_(std::make_unique<AchievementChecker>()) {}

GameManager::~GameManager() = default;

bool GameManager::init() {
    achievementChecker_->loadCompletedAchievements();
    loadData();
    initAccountService();
    AdsService::get();
    getAllItemFromBank();
    return true;
}

void GameManager::saveData() {
    // The user is null before a login and again after a logout; returning here leaves the last
    // saved file as it is.
    if (!currentUser_)
        return;
    const RHDict save = RHDict::create();
    save.setString("fansFriendRank", fansFriendRank_);
    save.setString("currentUserId", currentUser_->uid());
    save.setString("currentUserNickname", currentUser_->nickname());
    save.setBool("hasConnectedMoreThanOnce", connectedMoreThanOnce_);
    save.setBool("hasEnableReferalCode", referalCodeEnabled_);
    if (RHDict(allWeeklyScore_).count() > 0)
        save.setDictionary(kWeeklyScoreKey, allWeeklyScore_);
    save.setArray(getPlayingFriendsKey(), allGamePlayingFriends_);
    save.setArray("allTempFriends", allTempFriends_);
    DiskDataManager::saveDocument(save.data(), getSaveFileName());
}

void GameManager::loadData() {
    onPlayerLoaded();
    const RHDict save = readSaveFile(getSaveFileName());
    // Without a saved id the fields below keep the values they have in memory.
    if (!save.hasObject("currentUserId"))
        return;
    allGamePlayingFriends_ = save.getArray(getPlayingFriendsKey());
    allTempFriends_ = save.getObject<GxArray>("allTempFriends");
    currentUserId_ = save.getString("currentUserId");
    // The login gift of a game that was never saved is given to the next one.
    connectedMoreThanOnce_ =
        save.getBool("hasConnectedMoreThanOnce") && (!Player::get() || Player::get()->saveFileExist());
    referalCodeEnabled_ = save.getBool("hasEnableReferalCode");
    if (save.hasObject(kWeeklyScoreKey))
        allWeeklyScore_ = save.getDictionary(kWeeklyScoreKey);
    // Drops an entry that bears the table's own key, so that a nested copy is not carried into the
    // next save.
    RHDict(allWeeklyScore_).removeKeys({kWeeklyScoreKey});
    if (save.hasObject("fansFriendRank"))
        fansFriendRank_ = save.getString("fansFriendRank");
    // Say A is logged in and the file holds B: currentUserId_ is B already, so A's user object and
    // login state go before the login starts again. With no user yet, as in a load before the
    // login, this is skipped.
    if (currentUser_ && currentUser_->uid() != currentUserId_) {
        currentUser_ = nullptr; // Another player's game has taken the place of his.
        loggedIn_ = false;
        SocialManager::get()->setRequestPool(GxArray::create()); // His mail waits in the cloud.
        initAccountService();
    }
}

std::string GameManager::getCurrentUserNickname() const {
    return currentUser_ ? currentUser_->nickname() : std::string();
}

// Clears memory and does not write the save itself. connectedMoreThanOnce_ stays, so a logout does
// not make the login gift due again.
void GameManager::setUserLogout() {
    gxLog("User logout");
    loggedIn_ = false;
    loginCancelled_ = false;
    Player::get()->setShallConnectToGamePlatform(false);
    allTop50LeaderboardResults_ = GxDictionary::create();
    currentUser_ = nullptr;
    allGamePlayingFriends_ = GxArray::create();
    currentUserId_.clear();
    fansFriendRank_.clear();
    // Posted after the fields are cleared, so an observer that asks for the current user gets
    // null.
    GxNotificationCenter::get()->postNotification("Event.UserLogout");
    resetPurchaseService();
}
