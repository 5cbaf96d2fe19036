#include "products/CarLockManager.h"

void CarLockManager::saveData() {
    GX_NOT_BUILT();
}

void CarLockManager::loadData() {
    initData();
    GX_NOT_BUILT();
}

void CarLockManager::initCarToLockStatus(int carIndex) {
    GX_NOT_BUILT();
}

bool CarLockManager::isCarIndexLocked(int carIndex) {
    GX_NOT_BUILT();
    return false;
}

void CarLockManager::initRegisteredAchievements() {
    GX_NOT_BUILT();
}

void CarLockManager::addCarToBuildData(int carIndex) {
    GX_NOT_BUILT();
}

int CarLockManager::getNumberOfCarBuilt(int carIndex) const {
    GX_NOT_BUILT();
    return 0;
}

int CarLockManager::getStageKitForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return 0;
}

void CarLockManager::setLastCarBuilt(int carIndex) {
    GX_NOT_BUILT();
}

int CarLockManager::getMenuColorIndexForCarIndex(int carIndex) {
    GX_NOT_BUILT();
    return 0;
}

void CarLockManager::initAllBreedingPossibility() {
    GX_NOT_BUILT();
}

void CarLockManager::computeBreeding() {
    GX_NOT_BUILT();
}

void CarLockManager::resetBreeding() {
    GX_NOT_BUILT();
}

void CarLockManager::loadExtraCarData() {
    GX_NOT_BUILT();
}

void CarLockManager::checkIfCarDataAreAvailableOnServer() {
    GX_NOT_BUILT();
}

int CarLockManager::getTotalDifferentCarBuit() const {
    GX_NOT_BUILT();
    return 0;
}

GxSprite* CarLockManager::getLoadingBarForCurrentBreeding() {
    GX_NOT_BUILT();
    return nullptr;
}
