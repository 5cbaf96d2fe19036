#include "workers/WorkerManager.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxLog.h"
#include "storage/SharedManager.h"

WorkerManager* WorkerManager::get() {
    return SharedManager<WorkerManager>::get();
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

void WorkerManager::saveData() {
    GX_NOT_BUILT();
}

void WorkerManager::loadData() {
    GX_NOT_BUILT();
}

GxDictionary* WorkerManager::getAllWorkerData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxDictionary* WorkerManager::getAllMonsterData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

Worker* WorkerManager::hasWorker(const std::string& name) {
    GX_NOT_BUILT();
    return nullptr;
}

int WorkerManager::computeWfForWorkerPool() {
    GX_NOT_BUILT();
    return 0;
}

void WorkerManager::eraseAllTempWorker() {
    GX_NOT_BUILT();
}

GxArray* WorkerManager::getBattleTeamArray() {
    GX_NOT_BUILT();
    return GxArray::create();
}

bool WorkerManager::isBattleWorkerAssigned(int slot) {
    GX_NOT_BUILT();
    return false;
}

int WorkerManager::computeTeamBattleForce(int count) {
    GX_NOT_BUILT();
    return 0;
}

int WorkerManager::computeAverageTeamBattleForce(int count) {
    GX_NOT_BUILT();
    return 0;
}

GxDictionary* WorkerManager::getWorkerDicForCharacterIndex(int characterIndex) {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

void WorkerManager::addRandomItem() {
    GX_NOT_BUILT();
}

GxArray* WorkerManager::getItemPool() const {
    GX_NOT_BUILT();
    return GxArray::create();
}

GxArray* WorkerManager::getRelicPool() const {
    GX_NOT_BUILT();
    return GxArray::create();
}
