/*
 * Reacts to the outcome of a login and, after a successful one, decides which game goes on: this
 * device's or the cloud's. Success sets the login flags, gives the gift of the first login and
 * starts comparing with the cloud save; an error plans another attempt, a cancel doesn't. The
 * comparison ends in settleGame, directly or after the player's answers, and gameSettled_ then
 * stops further rounds. checkCloudSaveAtLogin_ says whether a verdict is still wanted.
 */
#include "services/GameManager.h"

#include "base/GxNotificationCenter.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxUtils.h"
#include "ext/RHDict.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "files/GxUserSettings.h"
#include "online/GameTypes.h"
#include "platform/OneSignalService.h"
#include "platform/PlatformInterface.h"
#include "player/CloudSave.h"
#include "player/Player.h"
#include "player/SavedFactory.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"

#include <cmath>

namespace {

constexpr int kGiftCoins = 500;
constexpr int kGiftCards = 1;
constexpr float kSecondsBetweenComparisons = 60;
constexpr float kLongestWaitAfterError = 30;
constexpr const char* kDeclinedSaveSetting = "declinedCloudSave";

Player& player() {
    return *Player::get();
}

// The cloud's save at the first login

/// Names the cloud's game that the player has declined: it isn't offered again until it changes.
std::string nameOf(const RHDict& save) {
    // The user id is part of the name, so a no given under one account doesn't hide another
    // account's save on this device.
    return GameManager::get()->getCurrentUserId() + ' ' + save.getString("timeStamp");
}

/// After any other answer this game goes on. Only a no is remembered.
EventPromptData::Callback whenYes(const std::function<void()>& step, const std::string& saveName) {
    // On yes the game stays unsettled, because the step carries the decision on.
    return [=](int answer) {
        if (answer == EventPromptData::kYes)
            return step();
        if (answer == EventPromptData::kNo) {
            GxUserSettings::get()->setStringForKey(kDeclinedSaveSetting, saveName);
            GxUserSettings::get()->flush();
        }
        GameManager::get()->settleGame();
    };
}

/// Asks twice, and not in the middle of play: it costs the factory on this device.
void offerCloudSave(const RHDict& save, const std::function<void()>& load) {
    const std::string name = nameOf(save);
    if (GxUserSettings::get()->getStringForKey(kDeclinedSaveSetting) == name)
        return GameManager::get()->settleGame();
    // A yes to the first question leads to this second one, and a yes here runs load. A no to
    // either is remembered under the same name.
    const auto askAgain = [=] { EventManager::get()->askWhetherToLoadSaveGame(whenYes(load, name)); };
    const auto ask = [=, inCloud = SavedFactory::of(save)] {
        return EventPrompt::createForLoadDeviceLinkOrDelete(inCloud, whenYes(askAgain, name));
    };
    Notices::add({"cloudSave", ask, [] { return !GameManager::get()->isGameSettled(); }});
}

} // namespace

void GameManager::onStartLogin() {
    if (HUDLayer* hud = Player::get() ? factoryHud() : nullptr)
        hud->makeCommunityButtonInactive();
}

void GameManager::onSuccessLogin() {
    gxLog("User login");
    onFinishLogin();
    loggedIn_ = true;
    loginCancelled_ = false;
    player().setShallConnectToGamePlatform(true);
    if (HUDLayer* hud = factoryHud()) {
        hud->makeCommunityButtonActive(true);
        hud->displayOnlineEventButton();
    }
    player().checkIfNewDataAreOnServer();
    CampaignManager::get()->updateCurrentCampaignMiniWindow();
    deliverLoginGift();
    GxNotificationCenter::get()->postNotification("Event.ChangeUserName");
    fetchAllLeaderboard();
    compareWithCloudSave();
    OneSignalService::get()->init();
}

/// Again and again until there is a verdict.
void GameManager::compareWithCloudSave() {
    if (!checkCloudSaveAtLogin_ || gameSettled_)
        return;
    // Planned before the checks below, so that being offline or getting no answer costs one round
    // of 60 seconds and not the whole comparison.
    scheduleOnce(&GameManager::compareWithCloudSave, kSecondsBetweenComparisons);
    if (!PlatformInterface::isConnectedToNet())
        return;
    const auto load = [this] {
        player().downLoadUserDataOnS3();
        checkCloudSaveAtLogin_ = true; // It can fail.
        // The rounds may have ended while the question was open, as the flag was false then, so
        // the next one is planned here.
        scheduleOnce(&GameManager::compareWithCloudSave, kSecondsBetweenComparisons);
    };
    const auto onVerdict = [this, load](bool isLocalAsAdvanced) {
        // Reading and clearing the flag in one step lets one verdict act; a second one finds false
        // and is dropped.
        if (!std::exchange(checkCloudSaveAtLogin_, false))
            return;
        // With 0 XP there is no progress on this device to lose, so the cloud's game is loaded
        // without asking.
        if (isLocalAsAdvanced)
            settleGame();
        else if (player().getGeneralXpValue() == 0)
            load();
        else
            offerCloudSave(CloudSave::lastCompared(), load);
    };
    player().checkIfSaveGameOnServerIsMoreAdvanced(onVerdict, /*showWindow*/ false);
}

void GameManager::settleGame() {
    gameSettled_ = true;
    player().checkIfCustomMessageAreAvailableOnS3Server();
}

void GameManager::deliverLoginGift() {
    // The old value is false at the first login, which brings 500 coins and one card, and true at
    // later ones.
    if (std::exchange(connectedMoreThanOnce_, true))
        return;
    player().addCoins(kGiftCoins);
    player().addMysteryCard(kGiftCards);
    player().setShallSaveSocialData(true);
}

void GameManager::onErrorLogin(game::Error* error) {
    onFinishLogin();
    // The wait grows with the failures: about 4.4 seconds after the first, 23.1 after the ninth,
    // and 30 from the tenth on, where the formula alone would give 31. Without the cast the
    // division would drop its fraction.
    const float delay = std::min(std::exp(static_cast<float>(++loginRetryCount_) / 3) + 3, kLongestWaitAfterError);
    gxLog("An error occured during user login: %s",
          isCorrectObjectAddress(error) ? error->description().c_str() : "<null>");
    gxAfter(this, delay, [this] { initAccountService(); });
}

void GameManager::onCancelLogin() {
    onFinishLogin();
    gxLog("User login cancelled.");
    loggedIn_ = false;
    loginCancelled_ = true;
    player().setShallConnectToGamePlatform(false);
}
