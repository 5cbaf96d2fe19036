/*
 * Gives three methods of SimpleCar bodies that do nothing beyond invoking GX_NOT_BUILT.
 */
#include "racing/SimpleCar.h"

#include "base/GxLog.h"

void SimpleCar::setWheelSpeed(float speed) {
    GX_NOT_BUILT();
}

void SimpleCar::checkWhenToKill() {
    GX_NOT_BUILT();
}

int SimpleCar::getPerfomance() const {
    GX_NOT_BUILT();
    return {};
}
