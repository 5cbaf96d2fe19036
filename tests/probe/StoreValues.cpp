// The store and its popups.

#include "PlayGift.h"
#include "PlayValue.h"
#include "actions/GxInstantActions.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "store/CarShopLayer.h"
#include "store/NeedThisItem.h"
#include "store/StoreCategory.h"
#include "store/finishNowLayer.h"

#include <algorithm>
#include <sstream>

namespace {

/// Stands for whatever runs on a timer, and counts what the finish-now popup does to it.
struct Wait : GxObject {
    // The counts are static because each offer makes a new `Wait`, while the values below need one
    // place to read. They are never reset, so they add up over all offers.
    static inline int timesEnded = 0;
    static inline int timesShortened = 0;

    void end() { ++timesEnded; }
    void shorten() { ++timesShortened; }
};

/// "SECONDS PRICE [video]"
void offerToFinishWait(const std::string& arguments) {
    double seconds = 0;
    int price = 0;
    std::string video;
    // "60 5" offers to end a wait of 60 seconds for a price of 5. Any third word, not just
    // "video", turns the video on; without one, `video` stays empty.
    std::istringstream(arguments) >> seconds >> price >> video;
    Wait* wait = gxAutorelease(new Wait);
    // The popup gets the moment at which the wait ends, not its length, so the seconds are added
    // to the current time. Without a video, null stands in the place of the action that shortens
    // the wait.
    player().CreateForCar(GxCallFunc::create(wait, &Wait::end),
                          video.empty() ? nullptr : GxCallFunc::create(wait, &Wait::shorten),
                          PlatformInterface::getCurrentTime() + seconds, price);
}

/// "NEED AMOUNT [twin]"
void showShortage(const std::string& arguments) {
    int type = 0, amount = 0;
    std::string twin;
    // The need is given as the number of its enumerator and cast unchecked, so a script must use
    // one that exists. Any third word chooses the popup for a twin.
    std::istringstream(arguments) >> type >> amount >> twin;
    const auto need = static_cast<NeedThisItem::Need>(type);
    player().addPopupWindow(
        twin.empty() ? NeedThisItem::create(need, amount) : NeedThisItem::createTwinPropal(need, amount), 0);
}

// The readings and the `storeTab` gift go through here, so a script has to open the store first,
// for instance with the `store` gift.
CarShopLayer& store() {
    return existing(player().getShopScene());
}

const PlayValue values[] = {
    {"storeTab", [] { return store().getSelectedTab(); }},
    {"storeScroll", [] { return store().getScrollPosition(); }},
    {"maxDonuts", [] { return player().getMaxDonut(); }},
    {"videosLeft", [] { return player().getAvailableRewardedVideos(); }},
    {"buildingUnderWay", [] { return RHDict(player().getPendingConstructionData()).getInt("isBuilding"); }},
    {"waitsEnded", [] { return Wait::timesEnded; }},
    {"waitsShortened", [] { return Wait::timesShortened; }},
};

const PlayGift gifts[] = {
    // A `StoreCategory`; without one, all models
    {"store",
     [](int category) {
         // Numbers below `kAllModelsCategory` are raised to it.
         player().openShopOnCategory(static_cast<StoreCategory>(std::max<int>(category, kAllModelsCategory)));
     }},
    {"storeTab", [](int tab) { store().selectTab(tab); }},
    {"purse", [](int coins) { player().setGeneralCoinValue(coins); }},
    {"wait", PlayGift::Giver(offerToFinishWait)},
    {"shortage", PlayGift::Giver(showShortage)},
};

} // namespace
