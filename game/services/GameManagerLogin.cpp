#include "services/GameManager.h"

#include "base/GxNotificationCenter.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxUtils.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "online/GameTypes.h"
#include "platform/OneSignalService.h"
#include "player/Player.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"

#include <cmath>

namespace {

constexpr int kGiftCoins = 500;
constexpr int kGiftCards = 1;
constexpr float kSecondsBetweenMessageChecks = 240;
constexpr float kLongestWaitAfterError = 30;
constexpr int kYes = 0;

Player& player() {
    return *Player::get();
}

void show(EventPrompt* prompt) {
    player().addPopupWindow(prompt, 0);
}

// The cloud's save at the first login

/// Whoever declines it leaves its account, or he would be asked at every start.
void offerCloudSave() {
    show(EventPrompt::createForLoadDeviceLinkOrDelete([](int answer) {
        if (answer == kYes)
            return EventManager::get()->displaySaveGameIsMoreAdvanced();
        GameManager::get()->delinkAccount([](bool, const std::string&, const std::string&) {
            GameManager::get()->onStartLogin();
            GameManager::get()->fetchCurrentUser();
        });
    }));
}

void compareWithCloudSave() {
    const auto onVerdict = [](bool isLocalAsAdvanced) {
        if (isLocalAsAdvanced)
            return;
        if (player().getGeneralXpValue() == 0)
            player().downLoadUserDataOnS3();
        else
            offerCloudSave();
    };
    player().checkIfSaveGameOnServerIsMoreAdvanced(onVerdict, /*showWindow*/ false);
}

// Linking the account to the social one

void showLinkOutcome(bool success) {
    gxLog("link success : %d", success);
    if (!success)
        return show(EventPrompt::createForCloudLoadingError());
    show(EventPrompt::createForSuccessLinkSocialAccount([] { EventManager::get()->displaySaveGameIsLessAdvanced(); }));
}

void linkOnYes(int answer) {
    if (answer != kYes)
        return;
    player().showLoadingCircle();
    GameManager::get()->linkAccount([](bool success) {
        player().hideLoadingCircle();
        showLinkOutcome(success);
    });
}

void loadOnYes(int answer) {
    if (answer != kYes)
        return show(EventPrompt::createForLoadOrDelete(linkOnYes));
    player().showLoadingCircle();
    GameManager::get()->loadAccount([](bool success, const std::string&, const std::string&) {
        player().hideLoadingCircle();
        if (success)
            EventManager::get()->displaySaveGameIsMoreAdvanced();
        else
            player().addPopupWindowDelayed(EventPrompt::createForCloudLoadingError(), 0);
    });
}

void askAboutLink(bool success, const std::string& socialId, const std::string& linkedProfileId) {
    player().hideLoadingCircle();
    gxLog("%d, %s, %s", success, socialId.c_str(), linkedProfileId.c_str());
    if (!success)
        show(EventPrompt::createForCloudLoadingError());
    else if (socialId.empty() && linkedProfileId.empty())
        GameManager::get()->linkAccount(showLinkOutcome);
    else if (socialId.empty())
        show(EventPrompt::createForLoadSocialAccount(loadOnYes));
    else if (socialId == SocialManager::get()->getPlayerID())
        show(EventPrompt::createForAlreadyLink());
    else
        show(EventPrompt::createForSwitchSocialAccount(linkOnYes));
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
    player().checkIfCustomMessageAreAvailableOnS3ServerDelayed(kSecondsBetweenMessageChecks);
    CampaignManager::get()->updateCurrentCampaignMiniWindow();
    deliverLoginGift();
    GxNotificationCenter::get()->postNotification("Event.ChangeUserName");
    fetchAllLeaderboard();
    if (std::exchange(checkCloudSaveAtLogin_, false))
        compareWithCloudSave();
    OneSignalService::get()->init();
}

void GameManager::deliverLoginGift() {
    if (std::exchange(connectedMoreThanOnce_, true))
        return;
    player().addCoins(kGiftCoins);
    player().addMysteryCard(kGiftCards);
    player().setShallSaveSocialData(true);
}

void GameManager::onErrorLogin(game::Error* error) {
    onFinishLogin();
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

void GameManager::linkGame() {
    player().showLoadingCircle();
    SocialManager::get()->connect(true, [this](bool connected) {
        if (connected)
            getSocialStatus(askAboutLink);
        else
            player().hideLoadingCircle();
    });
}
