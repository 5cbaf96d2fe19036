#include "racing/RacingManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

RacingManager* RacingManager::get() {
    return SharedManager<RacingManager>::get();
}

void RacingManager::saveData() {
    GX_NOT_BUILT();
}

void RacingManager::loadData() {
    GX_NOT_BUILT();
}
