#include "workers/WorkerManager.h"

#include "base/GxLog.h"

WorkerManager* WorkerManager::get() {
    static auto* instance = new WorkerManager();
    return instance;
}

GxDictionary* WorkerManager::getWorkerByName(const std::string& name) {
    GX_NOT_BUILT();
    return nullptr;
}

GxSprite* WorkerManager::getWorkerSpriteForWorkerData(const RHDict& worker, bool dark) {
    GX_NOT_BUILT();
    return nullptr;
}

int WorkerManager::getTeamSpeed() {
    GX_NOT_BUILT();
    return 0;
}

int WorkerManager::getTeamStamina() {
    GX_NOT_BUILT();
    return 0;
}

int WorkerManager::getTeamQuality() {
    GX_NOT_BUILT();
    return 0;
}

int WorkerManager::getTeamWP() {
    GX_NOT_BUILT();
    return 0;
}

int WorkerManager::getTeamWF() {
    GX_NOT_BUILT();
    return 0;
}
