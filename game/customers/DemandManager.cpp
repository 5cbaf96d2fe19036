#include "customers/DemandManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

DemandManager* DemandManager::get() {
    return SharedManager<DemandManager>::get();
}

void DemandManager::saveData() {
    GX_NOT_BUILT();
}

void DemandManager::loadData() {
    GX_NOT_BUILT();
}
