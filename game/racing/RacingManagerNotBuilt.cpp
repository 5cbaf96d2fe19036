#include "racing/RacingManager.h"

#include "base/GxLog.h"

GxArray* RacingManager::getAllRaceAlert() const {
    GX_NOT_BUILT();
    return {};
}
