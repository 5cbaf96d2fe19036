// He sells what has found a buyer, empties the cash desks, and builds.

#include "probe/evening/Ways.h"

#include "dino/figure/DinoPuppet.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "shops/CommercialEmptyLot.h"
#include "shops/CommercialShop.h"
#include "store/CarShopLayer.h"
#include "store/ShopCardCommercial.h"

namespace evening {
namespace {

/// What the alert button would lead to.
template <class Sender>
Sender* calling() {
    // Gives the sender of the first alert that has one of the wanted type. Null when there is
    // none, so the errands below use it directly as their condition.
    for (GxDictionary* alert : GxForeach<GxDictionary>(player().getAlertPool())) {
        if (auto* sender = alert->get<Sender>("sender"))
            return sender;
    }
    return nullptr;
}

int countOnSale() {
    int count = 0;
    for (const CommercialShop* shop : GxForeach<CommercialShop>(player().getCommercialShopLine()))
        count += shop->getNumberOfOccupiedParkingSpot();
    return count;
}

// The puppet is held weakly and tested again after the scrolling, as it may leave the street
// meanwhile. Then nothing is tapped.
void tapPuppet(const GxWeakRef<DinoPuppet>& puppet) {
    constexpr GxPoint kBelly{0, 15};
    lookAt(puppet);
    if (puppet)
        tap(puppet->convertToWorldSpace({}) + kBelly);
}

void sell() {
    const GxWeakRef<DinoPuppet> puppet = calling<DinoPuppet>();
    tapPuppet(puppet);
    // A puppet that is destroyed or taken off its parent counts as sold, so one that vanished
    // before the tap ends the wait as well.
    expect(
        "the sale", [&] { return !puppet || !puppet->getParent(); }, 1);
    note("sold a dinosaur");
}

void emptyCashDesk() {
    const GxWeakRef<CommercialShop> shop = calling<CommercialShop>();
    lookAt(shop, shop->getInfoBarPosition());
    tap(shop->convertToWorldSpace(shop->getInfoBarPosition()));
    // Waits until this shop is no longer the first one calling. Another shop's alert in its place
    // is enough.
    expect(
        "the coins", [&] { return calling<CommercialShop>() != shop; }, 1);
    note("emptied a cash desk");
}

// Building

RHDict generalDataOf(int building) {
    return RHArray(player().getAllShopPool()).getDictionaryExAt(building).getDictionaryEx("generalData");
}

int countBuilt(int building) {
    int built = 0;
    for (const CommercialShop* shop : GxForeach<CommercialShop>(player().getCommercialShopLine()))
        built += shop->getLocalModelIndex() == building;
    return built;
}

// The price list is indexed by how many of the kind already stand: the first one costs entry 0,
// and with two built the next costs entry 2.
int priceOf(int building) {
    return generalDataOf(building).getArrayEx("price").getIntAt(countBuilt(building));
}

/// The cheapest kind that the street lacks.
std::optional<int> nextBuilding() {
    // Only kinds with none built are compared, hence by their first price. It stays empty once the
    // street has one of each, and a tie goes to the lower index.
    std::optional<int> next;
    for (int building = 0; building < RHArray(player().getAllShopPool()).count(); ++building) {
        if (countBuilt(building) == 0 && (!next || priceOf(building) < priceOf(*next)))
            next = building;
    }
    return next;
}

bool isBuilding() {
    return RHDict(player().getPendingConstructionData()).getBool("isBuilding");
}

// Needs at least one empty lot, for front() of an empty list is undefined. Both wantsToBuild() and
// siteLacksWorkers() make sure of that before their errands act.
CommercialEmptyLot* plot() {
    return all<CommercialEmptyLot>().front();
}

constexpr GxPoint kMiddleOfPlot{100, 40};

bool wantsToBuild() {
    const bool knowsHow = player().isTutorialFinished("firstBuilding") || isBeingTaught("firstBuilding");
    const std::optional<int> next = nextBuilding();
    const bool isOnStreet = !all<CommercialEmptyLot>().empty();
    // The test of next must stand before the price, which dereferences it.
    return knowsHow && isOnStreet && !isBuilding() && next && priceOf(*next) <= spareCoins();
}

// Relies on wantsToBuild() for both the lot and the building. The index is fixed before the store
// opens, so that the card sought stays the same while he browses.
void build() {
    const int building = *nextBuilding();
    lookAt(plot(), kMiddleOfPlot);
    tap("Build");
    expectWindow<CarShopLayer>();
    wait(1); // The cards rest after the lesson.
    tap(browseFor<ShopCardCommercial>([&](auto& card) { return card.getBuildingIndex() == building; }));
    expect("the works", [] { return isBuilding() && !isOnTop<CarShopLayer>(); });
}

bool siteLacksWorkers() {
    const bool isOnStreet = !all<CommercialEmptyLot>().empty(); // Another screen may have come.
    // The order matters: isOnStreet protects both calls of plot() behind it.
    return isOnStreet && isBuilding() && player().getWorkerWorkingOnId(plot())->isEmpty() && isAnybodyFreeFor(plot());
}

void callBuilders() {
    lookAt(plot(), kMiddleOfPlot);
    tap(plot()->convertToWorldSpace(kMiddleOfPlot));
    // The wait also ends when the street is left, the works are over or nobody is free any more,
    // since each of these makes siteLacksWorkers() false.
    expect(
        "the builders", [] { return !siteLacksWorkers(); }, 1);
}

// The lesson and ordinary building share build(). The latter is barred while any tutorial runs, so
// the two don't compete.
const Errand errands[] = {
    {"selling", Errand::kPickUp, calling<DinoPuppet>, sell},
    {"emptying a cash desk", Errand::kPickUp, calling<CommercialShop>, emptyCashDesk},
    {"looking at the options", Errand::kTutorial, [] { return isBeingTaught("carOptions") && countOnSale() > 0; },
     [] { tapPuppet(shown<DinoPuppet>()); }},
    {"building the first shop", Errand::kTutorial, [] { return isBeingTaught("firstBuilding") && wantsToBuild(); },
     build},
    {"building a shop", Errand::kPickUp, [] { return !player().isRunningTutorial() && wantsToBuild(); }, build},
    {"calling builders", Errand::kPickUp, siteLacksWorkers, callBuilders},
};

const Milestone sold("sold a dinosaur");
const Milestone built("built two shops", [] { return player().getCommercialShopLine()->count() > 2; });

} // namespace
} // namespace evening
