// The production line and the catalogue.

#include "ext/GxForeach.h"
#include "factory/SpyPhotographerBuilder.h"
#include "player/Player.h"
#include "probe/PlayGift.h"
#include "probe/PlayHand.h"
#include "probe/PlayValue.h"
#include "products/Car.h"
#include "products/CarLockManager.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"

#include <cmath>
#include <sstream>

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

constexpr GxPoint kBack{0, -12.5f}; // In the product's node.

/// Follows the leading product and taps it. A tap may hit a worker instead, whose window he closes again.
std::string keepLineBusy() {
    if (!GuiInfo::isOnGuiLevel(0))
        return "back\nwait 0.5";
    const GxPoint middle = ofScreen(0.5f, 0.75f);
    Car& leader = leadingProduct();
    const GxPoint onLine{leader.getCarSlotPosition() * player().getCarTransferDistance(), 0};
    const float x = existing(player().getWorldNode()).convertToWorldSpace(onLine).x;
    const float offset = x - middle.x;
    if (std::abs(offset) > 60) {
        const GxPoint end = middle - GxPoint{std::clamp(offset / 2, -200.0f, 200.0f), 0};
        return "drag " + PlayHand::place(middle) + " " + PlayHand::place(end) + " 1";
    }
    const float y = existing(leader.getMasterNode()).convertToWorldSpace(kBack).y;
    return "tap " + PlayHand::place({x, y}) + "\nwait 0.3";
}

const PlayHand keeper("keeper", keepLineBusy);

/// "MODEL SLOT": it stands there fully grown, and wants to leave.
void addAdult(const std::string& arguments) {
    constexpr int kLeavingStep = 17;
    int model = 1, slot = 0;
    std::istringstream(arguments) >> model >> slot;
    CarDataRecord record;
    record.setCarToBuild(model);
    record.setCarBuildingStep(kLeavingStep);
    record.setGoToParking(true);
    record.saveDataTo(&existing(player().getProductionLineToSave()->at<GxDictionary>(slot)));
    existing(player().createCar(slot, /*restored*/ true)).buildNextStep(kLeavingStep);
}

/// Floats and save files have fewer digits than a double.
double toHundredths(double number) {
    return std::round(number * 100) / 100;
}

const PlayValue values[] = {
    {"products", [] { return player().getCarArray()->count(); }},
    {"productModel", [] { return leadingProduct().getCarToBuild(); }},
    {"productSlot", [] { return leadingProduct().getCarSlotPosition(); }},
    {"productStep", [] { return leadingProduct().getCarBuildingStep(); }},
    {"productPoints", [] { return toHundredths(leadingProduct().getCurrentWorkingPoint()); }},
    {"productNeeds", [] { return toHundredths(leadingProduct().getRequiredWorkingPoint()); }},
    {"productQuality", [] { return toHundredths(leadingProduct().getCurQuality()); }},
    {"productWorkers", [] { return leadingProduct().getCarWorkerPool()->count(); }},
    {"productWaits", [] { return leadingProduct().isFinishBuilding() && leadingProduct().getIsFinishMoving(); }},
    {"productsBuilt", [] { return catalogue().getTotalNumberOfCarBuilt(); }},
};

// These take the number of a model, but the spy that of a room.
const PlayGift gifts[] = {
    {"model", [](int model) { player().addCarToBuild(model); }},
    {"adult", addAdult},
    {"built", [](int model) { catalogue().addCarToBuildData(model); }},
    {"unlocked", [](int model) { catalogue().unlockCarIndex(model); }},
    {"spy", [](int room) { existing(existing(SpyPhotographerBuilder::get()).createSpy(room)); }},
};

} // namespace
