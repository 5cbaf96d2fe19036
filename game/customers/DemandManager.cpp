#include "customers/DemandManager.h"

#include "base/GxLog.h"

DemandManager* DemandManager::get() {
    static auto* instance = new DemandManager();
    return instance;
}

void DemandManager::saveData() {
    GX_NOT_BUILT();
}

void DemandManager::loadData() {
    GX_NOT_BUILT();
}
