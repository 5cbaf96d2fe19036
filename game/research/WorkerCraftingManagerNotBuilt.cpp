#include "research/WorkerCraftingManager.h"

#include "base/GxLog.h"

HDLabelTTF* WorkerCraftingManager::getLabelForRarity(int rarity) const {
    GX_NOT_BUILT();
    return {};
}

void WorkerCraftingManager::loadGameData() {
    GX_NOT_BUILT();
}

Recipe* WorkerCraftingManager::searchRecipeForWorkerData(const RHDict& worker) const {
    GX_NOT_BUILT();
    return {};
}

bool WorkerCraftingManager::isWorkerCraftingEnabled() const {
    GX_NOT_BUILT();
    return {};
}

Recipe* WorkerCraftingManager::searchRecipeForComponentData(const RHDict& worker) const {
    GX_NOT_BUILT();
    return {};
}
