/*
 * Two WorkerManager methods that only invoke GX_NOT_BUILT; the search's return value is zero.
 */
#include "workers/WorkerManager.h"

#include "base/GxLog.h"

void WorkerManager::showNeedThisWorker(GxDictionary* description, GxNode* parent) {
    GX_NOT_BUILT();
}

int WorkerManager::searchWorkerInDungeonWorld(const std::string& name) const {
    GX_NOT_BUILT();
    return {};
}
