#include "products/Car.h"

#include "base/GxLog.h"

void Car::updateRobotDisplayFrame() {
    GX_NOT_BUILT();
}
