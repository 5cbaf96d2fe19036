#include "products/Car.h"

#include "base/GxLog.h"

Car* Car::create(GxNode* parent, int slot, bool restoring) {
    GX_NOT_BUILT();
    return nullptr;
}

void Car::checkIfNeedToBuildCar() {
    GX_NOT_BUILT();
}
