/*
 * Keeps the queue of models waiting to be built and gives access to production slots and front
 * rooms. The queue holds model numbers as text: addCarToBuild appends at the end and
 * getCurrentCarTobuild takes from the front, so models are built in the order they were added.
 * Both mark the production data for saving.
 */
#include "player/Player.h"

#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "factory/FrontRoom.h"
#include "factory/MainGameLayer.h"
#include "products/Car.h"
#include "products/CarLockManager.h"

namespace {

constexpr float kProductionLineCameraX = -400;
constexpr int kFirstModel = 1;

void showProductionLine(const MainGameLayer* factory, GxNode* camera) {
    if (!factory || !camera || factory->isLockCamera())
        return;
    // Dividing by the scale makes up for zoom: at 0.5 the camera goes to -800.
    camera->setPositionX(kProductionLineCameraX / factory->getScale());
}

} // namespace

void Player::addCarToBuild(int carIndex) {
    if (carIndex < kFirstModel)
        return;
    // Appended before the loop, so the number is already queued when idle cars check whether they
    // need to build.
    getCarToBuildPool()->addObject(GxString::create(std::to_string(carIndex)));
    for (Car* car : GxForeach<Car>(getCarArray())) {
        if (car->getCarToBuild() == 0)
            car->checkIfNeedToBuildCar();
        if (car->getCarSlotPosition() == 0)
            car->showPriceOf(carIndex);
    }
    showProductionLine(getMainGameLayer(), getCameraNode());
    CarLockManager::get()->setLastCarBuilt(carIndex);
    setShallSaveProductionData(true);
}

bool Player::hasAnyCarToBuild() const {
    return !getCarToBuildPool()->isEmpty();
}

// Not a plain getter: each call uses up the front entry, even one that is out of range. With 50
// models, a queued 60 is dropped and model 1 is returned, as it is for an empty queue.
int Player::getCurrentCarTobuild() {
    int model = kFirstModel;
    if (hasAnyCarToBuild()) {
        const int queued = RHArray(getCarToBuildPool()).getIntAt(0);
        const int modelCount = static_cast<int>(CarLockManager::get()->getTotalNumberOfCar());
        if (queued >= 0 && queued <= modelCount) // The game may no longer have a species whose egg was paid for.
            model = queued;
        getCarToBuildPool()->removeObjectAtIndex(0);
        setShallSaveProductionData(true);
    }
    return model;
}

Car* Player::createCar(int slot, bool restored) {
    return Car::create(getRavo(), slot, restored);
}

bool Player::isProductionLineFree(int slot) const {
    return RHArray(getProductionLine()).getStringAt(slot)->getText() == "free";
}

void Player::addFrontRoom(FrontRoom* room) {
    pools_.frontRooms->addObject(room);
}

FrontRoom* Player::getFrontRoomAtIndex(int index) const {
    return index < 0 ? nullptr : pools_.frontRooms->at<FrontRoom>(index);
}
