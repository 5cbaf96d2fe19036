// He keeps the production line busy, and its workers fed.

#include "probe/evening/Ways.h"

#include "dino/growth/Dino.h"
#include "graphics/GxSprite.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/Quest.h"
#include "store/CarShopLayer.h"
#include "store/ShopCardCar.h"
#include "ui/Layout.h"
#include "workers/Worker.h"

namespace evening {
namespace {

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

/// The one that is furthest along the line.
template <class Test>
Dino* findDino(const Test& test) {
    // Of two at the same position the earlier in the array stays, as only a greater one replaces
    // it.
    Dino* found = nullptr;
    for (Dino* dino : GxForeach<Dino>(player().getCarArray())) {
        if (test(*dino) && (!found || dino->getCarSlotPosition() > found->getCarSlotPosition()))
            found = dino;
    }
    return found;
}

/// Above the heads of the workers.
void tapDino(const GxWeakRef<Dino>& dino) {
    constexpr float kHeight = 185;
    // Looking takes play, so the dinosaur is tested again afterwards and may be gone. Only its x
    // is used; the height is fixed, to keep the tap off the workers.
    lookAt(dino ? dino->getMasterNode() : nullptr);
    if (!dino)
        return;
    const GxPoint place{dino->getMasterNode()->convertToWorldSpace({}).x, kHeight};
    if (!GxRect({}, screenSize()).containsPoint(place)) // A lesson holds the view.
        throw GivenUp{player().isRunningTutorial() ? "" : "he can't look at the dinosaur"};
    tap(place);
}

// Eggs

Dino* emptyNest() {
    return findDino([](const Dino& dino) { return dino.getPhase() == Car::Phase::Empty; });
}

/// As the window of a locked species tells it.
bool leadsToNewSpecies(int species) {
    for (const int locked : allSpecies()) {
        // An unlocked species has nothing left to ask for, so the null list skips it.
        for (const RHDict entry :
             GxForeach<GxDictionary>(isUnlocked(locked) ? nullptr : catalogue().getConditionForCarIndex(locked))) {
            const QuestObjective condition = entry;
            // Those still on the line count as built, lest he raise too many: with a target of 5,
            // 3 built and 1 on the line he needs another, with 2 on the line he doesn't.
            if (condition.isAbout(OBJECTIVE_TYPE::ProductsOfModel, species) &&
                catalogue().getNumberOfCarBuilt(species) + countOnLine(species) < condition.getTarget())
                return true;
        }
    }
    return false;
}

/// One that is ordered, or that he has never raised, or that leads to a new one, or else the dearest.
/// 0 when those coins pay none.
int bestSpeciesFor(double coins) {
    const int ordered = orderedSpecies();
    // Compared from left to right, so the price matters only between species that are equal in the
    // first three. A cheap one that is ordered beats a dear one that he has never raised.
    const auto appeal = [&](int species) {
        return std::tuple(species == ordered, catalogue().getNumberOfCarBuilt(species) + countOnLine(species) == 0,
                          leadsToNewSpecies(species), catalogue().getCarPriceInCoins(species));
    };
    int best = 0;
    for (const int species : allSpecies()) {
        const bool canBuy = isUnlocked(species) && catalogue().getCarPriceInCoins(species) <= coins;
        // 0 stands for none yet, so the first that he can buy is taken without a comparison.
        if (canBuy && (best == 0 || appeal(species) > appeal(best)))
            best = species;
    }
    return best;
}

int chooseSpecies() {
    const double coins = player().getGeneralCoinValue();
    // Tries to leave the research fund untouched: with 1000 coins and a fund of 300 he looks for
    // an egg up to 700. Only if none is that cheap does he choose with the full 1000, so that the
    // line doesn't stand still.
    const int species = bestSpeciesFor(coins - researchFund());
    return species != 0 ? species : bestSpeciesFor(coins);
}

void buyEgg() {
    // Chosen once, before the store opens, so that the card he browses for stays the same while
    // his coins change.
    const int species = chooseSpecies();
    tapDino(emptyNest());
    expectWindow<CarShopLayer>();
    openStore(kAllModelsCategory);
    tap(browseFor<ShopCardCar>([&](const ShopCardCar& card) { return card.getCarIndex() == species; }));
    expect("the store to close", [] { return !isOnTop<CarShopLayer>(); });
}

// Work

Dino* waitingDino() {
    return findDino([](Dino& dino) {
        return dino.takesWorkers() && dino.getCarWorkerPool()->isEmpty() && isAnybodyFreeFor(&dino);
    });
}

/// A short step may be done before he looks.
void callWorkers() {
    // Needs a waiting dinosaur on entry, which the errand's condition asks for.
    const GxWeakRef<Dino> dino = waitingDino();
    const int step = dino->getCarBuildingStep();
    tapDino(dino);
    // Any change counts: it is gone, another one waits in its place, nobody waits, or its step has
    // moved on. The limit of 0 means a single look, since the tap has already waited half a
    // second.
    expect(
        "workers", [&] { return !dino || waitingDino() != dino || dino->getCarBuildingStep() != step; }, 0);
}

bool isHungry(const Worker& worker) {
    return !worker.getIsRest() && worker.getCurState() == Worker::kHungry;
}

bool covers(const Worker& worker, GxPoint place) {
    const GxNode* body = worker.getWorkerSprite();
    // The place is brought into the body's own coordinates, where its box starts at the origin.
    return !worker.getIsRest() && GxRect({}, body->getContentSize()).containsPoint(body->convertToNodeSpace(place));
}

/// On his bubble or on himself, where no colleague stands in the way.
std::optional<GxPoint> placeToFeed(const Worker& hungry) {
    // The centre first, then 8 units to each side, for a colleague who hides only the middle.
    constexpr GxPoint kAround[] = {{0, 0}, {0, 8}, {-8, 0}, {8, 0}, {0, -8}};
    for (const GxNode* part : hungry.getChildren()) {
        const auto* picture = dynamic_cast<const GxSprite*>(part);
        // Only his body and his bubble take the tap; his other parts are passed over.
        if (part != hungry.getWorkerSprite() && !(picture && picture->getPictureName() == "workerBubble.png"))
            continue;
        for (const GxPoint offset : kAround) {
            const GxPoint place = part->convertToWorldSpace(GxRect({}, part->getContentSize()).center()) + offset;
            // Another hungry worker isn't in the way: if the tap reaches him instead, somebody is
            // fed all the same.
            const auto isInTheWay = [&](const Worker& other) { return !isHungry(other) && covers(other, place); };
            if (!first<Worker>(player().getWorkerPool(), isInTheWay))
                return place;
        }
    }
    return std::nullopt;
}

/// Rather one whom he needn't scroll to: a tutorial may hold the view.
Worker* hungryWorker() {
    // Two rounds: first those on the screen and clear of the buttons, then anybody hungry with a
    // free spot, for whom `feedWorker` has to move the view.
    const auto isWithinReach = [](const Worker& worker) {
        const std::optional<GxPoint> place = isHungry(worker) ? placeToFeed(worker) : std::nullopt;
        return place && GxRect({}, screenSize()).containsPoint(*place) && !isUnderButtons(*place);
    };
    Worker* near = first<Worker>(player().getWorkerPool(), isWithinReach);
    return near ? near : first<Worker>(player().getWorkerPool(), [](const Worker& worker) {
        return isHungry(worker) && placeToFeed(worker);
    });
}

int countHungry() {
    int hungry = 0;
    for (const Worker* worker : GxForeach<Worker>(player().getWorkerPool()))
        hungry += isHungry(*worker);
    return hungry;
}

void feedWorker() {
    const GxWeakRef<Worker> worker = hungryWorker();
    // The view moves first, and the place is worked out after it; one taken before would point to
    // where he stood on the old view.
    lookAt(worker);
    const std::optional<GxPoint> place = worker ? placeToFeed(*worker) : std::nullopt;
    if (!place || isUnderButtons(*place))
        throw GivenUp{};
    // Counted before the tap, because the donut may go to a hungry neighbour. Then this worker
    // stays hungry, but the number falls, and that counts as a meal too.
    const int hungry = countHungry();
    tap(*place);
    expect(
        "the meal", [&] { return !worker || !isHungry(*worker) || countHungry() < hungry; }, 0);
}

// The conditions also guard the actions: `callWorkers` and `buyEgg` look up the same dinosaur
// again without asking whether there is one.
const Errand errands[] = {
    {"feeding a worker", Errand::kPickUp, [] { return hungryWorker() && player().getGeneralDonutValue() > 0; },
     feedWorker},
    {"calling workers", Errand::kChore, waitingDino, callWorkers},
    {"buying an egg", Errand::kChore, [] { return emptyNest() && !player().hasAnyCarToBuild() && chooseSpecies(); },
     buyEgg},
};

} // namespace

bool isAnybodyFreeFor(GxNode* work) {
    // True as soon as one worker can go; which one it is doesn't matter.
    return first<Worker>(player().getWorkerPool(), [&](const Worker& worker) { return worker.canGoToCar(work); });
}

int countOnLine(int species) {
    int count = 0;
    for (const Car* product : GxForeach<Car>(player().getCarArray()))
        count += product->getCarToBuild() == species;
    return count;
}

/// He keeps the price of his best egg, unless that is still far beyond all that he has raised. A third of his purse he
/// spares in any case.
double spareCoins() {
    constexpr int kGreatestLeap = 3;
    // If the dearest he has raised costs 100, eggs up to 300 count. With unlocked ones at 250 and
    // 500 the reserve is 250: 600 coins leave max(350, 200) = 350, and 300 coins leave max(50,
    // 100) = 100. Until he has raised one the limit is 0, so no egg with a price is saved for.
    int dearestRaised = 0, reserve = 0;
    for (const int species : allSpecies()) {
        if (catalogue().getNumberOfCarBuilt(species) > 0)
            dearestRaised = std::max(dearestRaised, catalogue().getCarPriceInCoins(species));
    }
    // A second pass, as the limit needs the dearest of all the species first.
    for (const int species : allSpecies()) {
        if (const int price = catalogue().getCarPriceInCoins(species);
            isUnlocked(species) && price <= kGreatestLeap * dearestRaised)
            reserve = std::max(reserve, price);
    }
    const double coins = player().getGeneralCoinValue();
    return std::max(coins - reserve, coins / 3);
}

} // namespace evening
