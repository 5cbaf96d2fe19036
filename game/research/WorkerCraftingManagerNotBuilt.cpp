#include "research/WorkerCraftingManager.h"

#include "base/GxLog.h"

void WorkerCraftingManager::loadGameData() {
    GX_NOT_BUILT();
}
