#include "research/WorkerCraftingManager.h"

#include "base/GxLog.h"

WorkerCraftingManager* WorkerCraftingManager::get() {
    static auto* instance = new WorkerCraftingManager();
    return instance;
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
