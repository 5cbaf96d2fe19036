#include "racing/SimpleCar.h"

#include "base/GxLog.h"

SimpleCar* SimpleCar::createSimpleCar(int carIndex, int indexOfColor, bool updatesItself, bool singlePicture) {
    GX_NOT_BUILT();
    return nullptr;
}

void SimpleCar::setCarSpeed(float kmh) {
    GX_NOT_BUILT();
}
