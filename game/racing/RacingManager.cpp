#include "racing/RacingManager.h"

#include "base/GxLog.h"

RacingManager* RacingManager::get() {
    static auto* instance = new RacingManager();
    return instance;
}

void RacingManager::saveData() {
    GX_NOT_BUILT();
}

void RacingManager::loadData() {
    GX_NOT_BUILT();
}
