#include "racing/SimpleCar.h"

#include "base/GxLog.h"

int SimpleCar::getPerfomance() const {
    GX_NOT_BUILT();
    return {};
}
