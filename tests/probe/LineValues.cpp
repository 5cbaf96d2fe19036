// The production line and the catalogue.

#include "ext/GxForeach.h"
#include "factory/SpyPhotographerBuilder.h"
#include "player/Player.h"
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"
#include "products/Car.h"
#include "products/CarLockManager.h"

namespace {

CarLockManager& catalogue() {
    player();
    return *CarLockManager::get();
}

/// The one that is furthest along the line.
Car& leadingProduct() {
    Car* leader = nullptr;
    for (Car* car : GxForeach<Car>(player().getCarArray())) {
        if (!leader || car->getCarSlotPosition() > leader->getCarSlotPosition())
            leader = car;
    }
    return existing(leader);
}

const PlayValue values[] = {
    {"products", [] { return player().getCarArray()->count(); }},
    {"productModel", [] { return leadingProduct().getCarToBuild(); }},
    {"productSlot", [] { return leadingProduct().getCarSlotPosition(); }},
    {"productStep", [] { return leadingProduct().getCarBuildingStep(); }},
    {"productPoints", [] { return leadingProduct().getCurrentWorkingPoint(); }},
    {"productNeeds", [] { return leadingProduct().getRequiredWorkingPoint(); }},
    {"productQuality", [] { return leadingProduct().getCurQuality(); }},
    {"productWorkers", [] { return leadingProduct().getCarWorkerPool()->count(); }},
    {"productWaits", [] { return leadingProduct().isFinishBuilding() && leadingProduct().getIsFinishMoving(); }},
    {"productsBuilt", [] { return catalogue().getTotalNumberOfCarBuilt(); }},
};

// These take the number of a model, but the spy that of a room.
const PlayGift gifts[] = {
    {"model", [](int model) { player().addCarToBuild(model); }},
    {"built", [](int model) { catalogue().addCarToBuildData(model); }},
    {"unlocked", [](int model) { catalogue().unlockCarIndex(model); }},
    {"spy", [](int room) { existing(existing(SpyPhotographerBuilder::get()).createSpy(room)); }},
};

} // namespace
