/*
 * Builds the HUD around a given layer, starts its timers and keeps ads loaded while it is up.
 * `init` adds the bars on whatever screen it serves, but the scroll bar, the action menu and the
 * badge and alert timers over the factory alone. It stores the screen name and the bar layer
 * first, because the later steps build on them. `onEnter` captures touches and `onExit` gives them
 * back, while `checkAds` shows or hides the banner to suit the menu and the tutorial.
 */
#include "factory/HUDLayer.h"

#include "audio/GxAudio.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxSprite.h"
#include "platform/AdjustAnalytics.h"
#include "platform/AdsService.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/GuiInfo.h"

namespace {

constexpr float kCountingSeconds = 0.05f;
constexpr float kBadgeCheckSeconds = 1;
constexpr float kAlertCheckSeconds = 0.5f;
constexpr float kAdCheckSeconds = 2.5f;
constexpr float kFirstAdCheckSeconds = 5;

/// One chance in a run of the application, whichever HUD is the first to find an ad loaded.
void offerStartInterstitial(AdsService& ads) {
    static bool offered = false;
    if (offered || !ads.isInterstitialLoaded())
        return;
    if (ads.isShowInterstitialPackage(AdsService::kExtraPackage))
        ads.showInterstitial("GameStart");
    // Set even when the package check declines, so the first loaded ad uses up the chance whether
    // it is shown or not.
    offered = true;
}

} // namespace

HUDLayer* HUDLayer::create(GxLayer* layer, const std::string& screenName) {
    return gxCreate<HUDLayer>(layer, screenName);
}

// The arrays must exist before `init`, because `addActionMenu` puts its buttons into
// `bottomButtons_`.
HUDLayer::HUDLayer() : bottomButtons_(GxArray::create()), alerts_(GxArray::create()) {}

HUDLayer::~HUDLayer() = default;

bool HUDLayer::init(GxLayer* layer, const std::string& screenName) {
    if (!layer || !GxLayer::init())
        return false;
    gameScreen_ = screenName;
    menuLevel_ = isOnFactory() ? 0 : GuiInfo::get()->getIsInMenuLevel();
    barLayer_ = layer;
    addChild(layer);

    addCommunityButton();
    addBars();
    addLabels();
    addDonutBar();
    adaptBarsToScreen();
    if (isOnFactory()) {
        addScrollBar();
        addActionMenu();
        schedule(&HUDLayer::checkAllNotification, kBadgeCheckSeconds);
        schedule(&HUDLayer::checkAlert, kAlertCheckSeconds);
    }
    // The call is virtual, so the timer reaches this class's own `update`, about 20 times a
    // second.
    schedule(&GxNode::update, kCountingSeconds);
    schedule(&HUDLayer::updateBottomScrollBar);
    schedule(&HUDLayer::checkAds, kAdCheckSeconds, kGxRepeatForever, kFirstAdCheckSeconds);
    updateCoins();
    return true;
}

void HUDLayer::onEnter() {
    GxLayer::onEnter();
    touchCapture_.capture();
    if (GameManager::get()->isLogin())
        makeCommunityButtonActive(true);
    else
        makeCommunityButtonInactive();
    displayOnlineEventButton();
}

void HUDLayer::onExit() {
    touchCapture_.release();
    letGo();
    GxLayer::onExit();
}

void HUDLayer::checkAds() {
    const Player& player = *Player::get();
    if (player.getAcquisitionNetwork().empty())
        AdjustAnalytics::get()->retreiveAttributionData();

    AdsService& ads = *AdsService::get();
    ads.requestRewardedVideo("");
    ads.requestInterstitialVideo("");
    offerStartInterstitial(ads);

    // An open menu or a running tutorial takes the banner away at the next check. It comes back
    // only at GUI level 0, and isn't asked for again while it is shown.
    if (actionMenuIsOn_ || player.isRunningTutorial()) {
        if (ads.isBannerShown())
            hideBanner();
    } else if (GuiInfo::isOnGuiLevel(0) && !ads.isBannerShown()) {
        showBannerIfWanted();
    }
}

void HUDLayer::showBannerIfWanted() {
    constexpr int kShift = 60; // Clear of the action button.
    if (AdsService::get()->isShowBanner())
        AdsService::get()->showBanner(true, kShift, 0);
}

void HUDLayer::hideBanner() {
    constexpr int kShift = 35;
    AdsService::get()->showBanner(false, kShift, 0);
}

bool HUDLayer::isCameraLocked() {
    const MainGameLayer* factory = Player::get()->getMainGameLayer();
    return factory && factory->isLockCamera();
}

bool HUDLayer::hasAccount() {
    return GameManager::get()->getCurrentUser() || Player::get()->cheatAreOn();
}

void HUDLayer::click() {
    GxAudio::get()->playEffect("click.mp3");
}
