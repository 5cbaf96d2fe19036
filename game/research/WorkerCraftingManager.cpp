#include "research/WorkerCraftingManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

WorkerCraftingManager* WorkerCraftingManager::get() {
    return SharedManager<WorkerCraftingManager>::get();
}

void WorkerCraftingManager::saveData() {
    GX_NOT_BUILT();
}

void WorkerCraftingManager::loadData() {
    GX_NOT_BUILT();
}

void WorkerCraftingManager::setWorkerCraftingEnabled(bool enabled) {
    GX_NOT_BUILT();
}

int WorkerCraftingManager::getNumberOfNotificationForCarftingMenu() {
    GX_NOT_BUILT();
    return 0;
}
