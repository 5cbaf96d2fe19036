#include "products/CarLockManager.h"

#include "base/GxDictionary.h"
#include "base/GxLog.h"

CarLockManager* CarLockManager::get() {
    static auto* instance = new CarLockManager();
    return instance;
}

GxDictionary* CarLockManager::getPaintColor() const {
    GX_NOT_BUILT();
    return nullptr;
}

int CarLockManager::getMenuColorIndexForCarIndex(int carIndex) {
    GX_NOT_BUILT();
    return 0;
}

void CarLockManager::saveData() {
    GX_NOT_BUILT();
}

void CarLockManager::loadData() {
    GX_NOT_BUILT();
}

GxDictionary* CarLockManager::getAllCarData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxDictionary* CarLockManager::getAllCarAndCollectionData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxDictionary* CarLockManager::getCollectionData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

bool CarLockManager::isCarIndexLocked(int carIndex) {
    GX_NOT_BUILT();
    return false;
}

int CarLockManager::getNumberOfCarBuilt(int carIndex) const {
    GX_NOT_BUILT();
    return 0;
}

void CarLockManager::setLastCarBuilt(int carIndex) {
    GX_NOT_BUILT();
}

void CarLockManager::resetBreeding() {
    GX_NOT_BUILT();
}
