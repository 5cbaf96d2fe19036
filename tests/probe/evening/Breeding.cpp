// He breeds every pair that gives a new species.

#include "probe/evening/Hubs.h"

#include "collection/BreedingWindow.h"
#include "collection/CarSelectBar.h"
#include "ext/GxForeach.h"
#include "player/Player.h"
#include "products/BreedingKeys.h"
#include "products/CarLockManager.h"
#include "store/ShopCardCar.h"
#include "ui/Layout.h"

namespace evening {
namespace {

using namespace BreedingKeys;

constexpr double kPriceFactor = 1.5;

const Milestone bred("bred a dinosaur");

RHDict nursery() {
    return CarLockManager::get()->getBreedStatus();
}

// A left parent of 0 means that the nursery is empty.
bool isBreeding() {
    return nursery().getInt(kLeft) != 0;
}

/// As the windows of the locked species tell them. The tutorial's pair is free.
RHDict pairToBreed() {
    for (const RHDict pair : GxForeach<GxDictionary>(nursery().getArray(kCombinations))) {
        const int mother = pair.getInt(kLeft), father = pair.getInt(kRight);
        const CarLockManager& catalogue = *CarLockManager::get();
        // Parents at 1000 and 3000 coins make 1.5 * 4000 = 6000, which must be there in spare
        // coins.
        const double price =
            kPriceFactor * (catalogue.getCarPriceInCoins(mother) + catalogue.getCarPriceInCoins(father));
        // The first pair that fits is taken, in the order of the combinations. A result that is
        // already unlocked rules a pair out, whatever it costs.
        if (isUnlocked(mother) && isUnlocked(father) && !isUnlocked(pair.getInt(kResult)) &&
            (price <= spareCoins() || !player().isTutorialFinished("breeding")))
            return pair;
    }
    // This is the null dictionary that the breeding errand's condition tests with isNull().
    return {};
}

// Waiting for BreedingWindow first matters for the second parent: the bar of the first choice has
// to be gone before the other slot is touched.
void chooseParent(GxPoint slot, int species) {
    expectWindow<BreedingWindow>();
    tap(slot);
    expectWindow<CarSelectBar>();
    tap(browseFor<ShopCardCar>([&](const ShopCardCar& card) { return card.getCarIndex() == species; }));
}

void breed() {
    // Chosen once, before any window opens, so that both slots are filled from the same pair.
    const RHDict pair = pairToBreed();
    openLaboratory("BREED");
    chooseParent(ofScreen(0.25f, 0.5f), pair.getInt(kLeft));
    chooseParent(ofScreen(0.75f, 0.5f), pair.getInt(kRight));
    expectWindow<BreedingWindow>();
    tap("Breed now");
    // The nursery may be filled while the tutorial still talks, so the errand also waits for the
    // lesson to end.
    expect("the breeding to start", [] { return isBreeding() && !isBeingTaught("breeding"); });
    note("began to breed");
}

bool hasHatched() {
    return isBreeding() && nursery().getBool(kPrompted);
}

void fetchHatchling() {
    openLaboratory("BREED");
    // Nothing needs to be touched here: opening the laboratory is enough, and the emptied nursery
    // shows that the hatchling is out.
    expect("the hatchling", [] { return !isBreeding(); });
    note(bred.name);
}

// The two can't be due together, since one needs an empty nursery and the other a filled one.
const Errand errands[] = {
    {"breeding", Errand::kOuting, [] { return hubsAreOpen() && !isBreeding() && !pairToBreed().isNull(); }, breed},
    {"fetching a hatchling", Errand::kOuting, hasHatched, fetchHatchling},
};

} // namespace
} // namespace evening
