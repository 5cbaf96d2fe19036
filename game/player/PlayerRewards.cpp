#include "player/Player.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHDict.h"
#include "graphics/GxTextureCache.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/PlayerClock.h"
#include "social/RequestType.h"
#include "store/CarShopLayer.h"
#include "store/StoreCategory.h"
#include "ui/EventPrompt.h"

#include <algorithm>

namespace {

constexpr int kCoinsPerVideo = 100;

const char* placementFor(const CarShopLayer* store) {
    const StoreCategory category = store ? store->getShownCategory() : kMysteryCardsCategory;
    return category == kCoinsCategory ? "ShopCoins" : category == kDonutsCategory ? "ShopDonuts" : "MysteryCard";
}

/// Returns the tab that was rewarded.
int giveRewardOfStore(Player& player, const GxPointer<CarShopLayer>& store) {
    const int tab = store->getSelectedTab();
    const StoreCategory category = store->getShownCategory();
    const RHDict consequence = RHDict(player.getRewardedVideoParameters()).getDictionary("consequence");
    bool goesToAnotherTab = false;
    if (category == kCoinsCategory)
        player.addCoins(kCoinsPerVideo);
    else if (category == kDonutsCategory)
        player.addFreeDonuts(std::max(gxSaturatedDifference(player.getMaxDonut(), player.getGeneralDonutValue()), 0));
    else if (consequence.count() > 0) {
        EventManager::get()->applyConsequence(consequence);
        goesToAnotherTab = category != kMysteryCardsCategory;
    }

    // In this order: `updateShopCard` would buy the cards that the reload has just taken away.
    store->callLoadNewCategory();
    goesToAnotherTab ? store->showTips("freeCard") : store->updateTips();
    store->updateShopCard(category);
    return tab;
}

bool isInterstitialReady(const RHDict& parameters) {
    return AdsService::get()->isInterstitialLoaded() && parameters.getBool("active");
}

} // namespace

int Player::getAvailableRewardedVideos() const {
    return std::max(gxSaturatedDifference(getRewardedMaxVideosPerInterval(), getRewardedVideosWatched()), 0);
}

double Player::getRewardedVideosCooldown() const {
    return getRewardedVideosInterval() - (PlatformInterface::getCurrentTime() - getRewardedVideosTimestamp());
}

bool Player::isRewardedVideoEnabledAndAvailable() {
    const RHDict parameters = getRewardedVideoParameters();
    return parameters.getBool("enabled", true) && EventManager::get()->isDataForCurrentUser(parameters) &&
           AdsService::get()->isRVAvailable();
}

void Player::watchRewardedVideo(const std::string& placement, std::function<void()> callback) {
    session_.rewardedVideoCallback = std::move(callback);
    if (PlatformInterface::isConnectedToNet())
        AdsService::get()->showRewardedVideo(placement);
    else
        addPopupWindow(EventPrompt::createForNoInternet(), 0);
}

void Player::watchRewardedVideo() {
    session_.rewardedVideoCallback = nullptr;
    if (getRewardedVideosWatched() <= getRewardedMaxVideosPerInterval())
        watchRewardedVideo(placementFor(getShopScene()), nullptr);
}

int Player::completeRewardedVideo() {
    lastTimeRewarded_ = PlatformInterface::getCurrentTime();
    if (getRewardedVideosWatched() == 0)
        setRewardedVideosTimestamp(lastTimeRewarded_);
    setRewardedVideosWatched(gxSaturatedSum(getRewardedVideosWatched(), 1));
    setShallSavePlayerData(true);

    int row = 0;
    // A copy, since the callback may start the next video.
    if (const std::function<void()> callback = session_.rewardedVideoCallback)
        callback();
    else if (CarShopLayer* store = getShopScene())
        row = giveRewardOfStore(*this, store);

    gxPerformTaskOnMainThread([] {
        gxLog("Android black images bug fix. Reload all textures.");
        GxTextureCache::get()->reloadAllTextures();
    });
    return row;
}

bool Player::canSendGiftToday() {
    lastDayOfGiftSent_ = EventManager::get()->getCurrentDayOfTheMonth();
    if (PlayerClock::get().useToday("giftsToFriends"))
        numberOfGiftSendToday_ = 0;
    if (numberOfGiftSendToday_ >= Request::kGiftsPerDay && !cheatAreOn())
        return false;
    numberOfGiftSendToday_ = gxSaturatedSum(numberOfGiftSendToday_, 1);
    setShallSavePlayerData(true);
    return true;
}

void Player::waitForSecondSessionInterstitial() {
    const RHDict parameters = getInterstitialParameters();
    if (!isInterstitialReady(parameters))
        return;
    finishTutorial("secondSession");
    unschedule(&Player::waitForSecondSessionInterstitial);
    const RHDict rule = parameters.getDictionary("secondSession");
    if (rule.hasObject("probability") && gxRandomBelow(100) >= rule.getDouble("probability"))
        gxLog("SHOW Interstitial FAIL PROBABILITY TOO LOW");
}

bool Player::checkIfShowInterstitial() {
    return isInterstitialReady(getInterstitialParameters()) &&
           EventManager::get()->isDataForCurrentUser(getInterstitialParameters());
}
