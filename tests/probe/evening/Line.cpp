// He keeps the production line busy, and its workers fed.

#include "probe/evening/Ways.h"

#include "dino/growth/Dino.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "store/CarShopLayer.h"
#include "store/ShopCardCar.h"
#include "workers/Worker.h"

namespace evening {
namespace {

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

/// The one that is furthest along the line.
template <class Test>
Dino* findDino(const Test& test) {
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
    lookAt(dino ? dino->getMasterNode() : nullptr);
    if (dino)
        tap(GxPoint{dino->getMasterNode()->convertToWorldSpace({}).x, kHeight});
}

// Eggs

Dino* emptyNest() {
    return findDino([](const Dino& dino) { return dino.getCarToBuild() == 0 && dino.getIsFinishMoving(); });
}

/// One that is ordered, or that he has never raised, or else the dearest. 0 when he can pay none.
int chooseSpecies() {
    const int ordered = orderedSpecies();
    const auto appeal = [&](int species) {
        return std::tuple(species == ordered, catalogue().getNumberOfCarBuilt(species) == 0,
                          catalogue().getCarPriceInCoins(species));
    };
    int best = 0;
    for (int species = 1; species <= static_cast<int>(catalogue().getTotalNumberOfCar()); ++species) {
        const bool canBuy = catalogue().getCarPriceInCoins(species) <= player().getGeneralCoinValue() &&
                            (species == 1 || catalogue().getCurrentCompletitionPercentage(species) >= 100);
        if (canBuy && (best == 0 || appeal(species) > appeal(best)))
            best = species;
    }
    return best;
}

void buyEgg() {
    const int species = chooseSpecies();
    tapDino(emptyNest());
    expectWindow<CarShopLayer>();
    openStore(kAllModelsCategory);
    tap(browseFor<ShopCardCar>([&](const ShopCardCar& card) { return card.getCarIndex() == species; }));
    expect("the store to close", [] { return !isOnTop<CarShopLayer>(); });
}

// Work

/// Its work is done, and its machines still move.
bool isBetweenSteps(const Dino& dino) {
    return dino.getCarBuildingStep() > 0 && !dino.isFinishBuilding() && dino.getBuildTime_() == 0;
}

Dino* waitingDino() {
    return findDino([](Dino& dino) {
        const bool waits = dino.getCarToBuild() != 0 && !isBetweenSteps(dino) && !dino.waitToMove() &&
                           !dino.goToParking() && dino.getCarWorkerPool()->isEmpty();
        return waits && isAnybodyFreeFor(&dino);
    });
}

void callWorkers() {
    const GxWeakRef<Dino> dino = waitingDino();
    tapDino(dino);
    expect(
        "workers", [&] { return waitingDino() != dino; }, 0);
}

Worker* hungryWorker() {
    return first<Worker>(player().getWorkerPool(), [](const Worker& worker) {
        return !worker.getIsRest() && worker.getCurState() == Worker::kHungry;
    });
}

void feedWorker() {
    const GxWeakRef<Worker> worker = hungryWorker();
    lookAt(worker);
    tap(worker ? worker->getWorkerSprite() : nullptr);
    expect(
        "the meal", [&] { return !worker || worker->getCurState() != Worker::kHungry; }, 0);
}

// New species

std::string unnotedSpecies() {
    for (int species = 2; species <= static_cast<int>(catalogue().getTotalNumberOfCar()); ++species) {
        const std::string news = "species " + RHDict(catalogue().getCarData(species)).getString("Name");
        if (catalogue().getCurrentCompletitionPercentage(species) >= 100 && !isNoted(news))
            return news;
    }
    return {};
}

const News newSpecies(unnotedSpecies);

const Errand errands[] = {
    {"feeding a worker", Errand::kPickUp, [] { return hungryWorker() && player().getGeneralDonutValue() > 0; },
     feedWorker},
    {"calling workers", Errand::kChore, waitingDino, callWorkers},
    {"buying an egg", Errand::kChore, [] { return emptyNest() && !player().hasAnyCarToBuild() && chooseSpecies(); },
     buyEgg},
};

} // namespace

bool isAnybodyFreeFor(GxNode* work) {
    return first<Worker>(player().getWorkerPool(), [&](const Worker& worker) { return worker.canGoToCar(work); });
}

double spareCoins() {
    return player().getGeneralCoinValue() - catalogue().getCarPriceInCoins(chooseSpecies());
}

} // namespace evening
