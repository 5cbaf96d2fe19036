/*
 * Pays out rewarded videos, counts gifts to friends and decides whether an interstitial may
 * appear. Starting a video parks a callback in the session, and completing it takes that callback
 * out, updates the watched count, runs the reward and then asks for a save. A video started
 * without a callback of its own gets a `StoreReward`, which carries the store category and tab of
 * that moment, so the reward doesn't depend on where the player is when the video ends.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHDict.h"
#include "graphics/GxTextureCache.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/PlayerClock.h"
#include "social/RequestType.h"
#include "store/CarShopLayer.h"
#include "store/StoreCategory.h"
#include "ui/EventPrompt.h"

#include <algorithm>

namespace {

constexpr int kCoinsPerVideo = 100;

const char* placementFor(StoreCategory category) {
    return category == kCoinsCategory ? "ShopCoins" : category == kDonutsCategory ? "ShopDonuts" : "MysteryCard";
}

/// The player may have left the store, or the tab, before the video began.
void giveRewardOfStore(StoreCategory category) {
    Player& player = *Player::get();
    const RHDict consequence = RHDict(player.getRewardedVideoParameters()).getDictionary("consequence");
    bool isCard = false;
    // Donuts are filled up to the maximum: with room for 10 and 7 in hand the player gets 3, and
    // with 12 in hand the difference of -2 becomes 0, so nothing is taken away. Another category
    // needs a "consequence" in the parameters, or nothing is given.
    if (category == kCoinsCategory)
        player.addCoins(kCoinsPerVideo);
    else if (category == kDonutsCategory)
        player.addFreeDonuts(std::max(gxSaturatedDifference(player.getMaxDonut(), player.getGeneralDonutValue()), 0));
    else if (consequence.count() > 0) {
        EventManager::get()->applyConsequence(consequence);
        isCard = true;
    }

    // The reward has been given by now. What follows only refreshes the store, so a closed store
    // costs the player nothing.
    const GxPointer<CarShopLayer> store = player.getShopScene();
    if (!store)
        return;
    // In this order: `updateShopCard` would buy the cards that the reload has just taken away.
    store->callLoadNewCategory();
    isCard && store->getShownCategory() != kMysteryCardsCategory ? store->showTips("freeCard") : store->updateTips();
    store->updateShopCard(category);
}

// A named type instead of a lambda, because `completeRewardedVideo` has to recognise it inside the
// `std::function` and read `tab` from it.
struct StoreReward {
    StoreCategory category;
    int tab;

    void operator()() const { giveRewardOfStore(category); }
};

bool isInterstitialReady(const RHDict& parameters) {
    return AdsService::get()->isInterstitialLoaded() && parameters.getBool("active");
}

} // namespace

int Player::getAvailableRewardedVideos() const {
    return std::max(gxSaturatedDifference(getRewardedMaxVideosPerInterval(), getRewardedVideosWatched()), 0);
}

// Seconds until the interval is over, counted from the stored timestamp. With an interval of 3600
// and a timestamp 1000 seconds old it gives 2600. It isn't held at zero, so a negative result
// means that the interval has passed.
double Player::getRewardedVideosCooldown() const {
    return getRewardedVideosInterval() - (PlatformInterface::getCurrentTime() - getRewardedVideosTimestamp());
}

bool Player::isRewardedVideoEnabledAndAvailable() {
    const RHDict parameters = getRewardedVideoParameters();
    return parameters.getBool("enabled", true) && EventManager::get()->isDataForCurrentUser(parameters) &&
           AdsService::get()->isRVAvailable();
}

// The callback is stored before the video is asked for, so that it is in place whenever the
// completion arrives. There is room for one: a callback that still waits is replaced.
void Player::watchRewardedVideo(const std::string& placement, std::function<void()> callback) {
    session_.rewardedVideoCallback = std::move(callback);
    if (PlatformInterface::isConnectedToNet())
        AdsService::get()->showRewardedVideo(placement);
    else
        addPopupWindow(EventPrompt::createForNoInternet(), 0);
}

void Player::watchRewardedVideo() {
    if (getRewardedVideosWatched() > getRewardedMaxVideosPerInterval())
        return;
    const CarShopLayer* store = getShopScene();
    const StoreCategory category = store ? store->getShownCategory() : kMysteryCardsCategory;
    watchRewardedVideo(placementFor(category), StoreReward{category, store ? store->getSelectedTab() : 0});
}

int Player::completeRewardedVideo() {
    // Emptied before the reward runs. A second report then finds nothing, and a reward that itself
    // starts a video keeps the new callback.
    const std::function<void()> reward = std::exchange(session_.rewardedVideoCallback, nullptr);
    if (!reward)
        return 0; // Some videos are reported twice.
    lastTimeRewarded_ = PlatformInterface::getCurrentTime();
    // The first video starts the interval, and later ones leave the timestamp alone, so the
    // cooldown runs from the first video and not from the latest.
    if (getRewardedVideosWatched() == 0)
        setRewardedVideosTimestamp(lastTimeRewarded_);
    setRewardedVideosWatched(gxSaturatedSum(getRewardedVideosWatched(), 1));
    setShallSavePlayerData(true);
    reward();
    saveAfterThisAction();

    gxPerformTaskOnMainThread([] {
        gxLog("Android black images bug fix. Reload all textures.");
        GxTextureCache::get()->reloadAllTextures();
    });
    // `target` gives null for a callback of another type, so the result is 0 for those too, just
    // as for a repeated report.
    const auto* ofStore = reward.target<StoreReward>();
    return ofStore ? ofStore->tab : 0;
}

// More than a question: each true answer counts one gift as sent, so ask once per gift. If the
// limit were 5, the sixth call of a day would return false. With cheats on the limit is ignored,
// but the count still grows.
bool Player::canSendGiftToday() {
    lastDayOfGiftSent_ = EventManager::get()->getCurrentDayOfTheMonth();
    if (PlayerClock::get().useToday(PlayerClock::kGiftsToFriends))
        numberOfGiftSendToday_ = 0;
    if (numberOfGiftSendToday_ >= Request::kGiftsPerDay && !cheatAreOn())
        return false;
    numberOfGiftSendToday_ = gxSaturatedSum(numberOfGiftSendToday_, 1);
    setShallSavePlayerData(true);
    return true;
}

void Player::waitForSecondSessionInterstitial() {
    const RHDict parameters = getInterstitialParameters();
    // The timer stays scheduled while no interstitial is ready, so the check is made again at the
    // next tick. The first time one is ready ends both the tutorial and the timer.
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
