/*
 * Gives the breeding methods of CarLockManager their bodies, which consist of GX_NOT_BUILT and,
 * where a result is due, an empty value. They read and change no member of the class.
 */
#include "products/CarLockManager.h"

#include "base/GxLog.h"

void CarLockManager::initAllBreedingPossibility() {
    GX_NOT_BUILT();
}

void CarLockManager::addPossibleCombination(const RHDict& objective, int resultCar) {
    GX_NOT_BUILT();
}

void CarLockManager::addToPossibleBreeder(int carIndex) {
    GX_NOT_BUILT();
}

bool CarLockManager::isCombinationAlreadyIn(const RHDict& combination) const {
    GX_NOT_BUILT();
    // For a bool the empty braces mean false.
    return {};
}

GxDictionary* CarLockManager::getCombinationForCar1(int firstParent, int secondParent) const {
    GX_NOT_BUILT();
    // For a pointer the empty braces mean null and not an empty dictionary; the same goes for the
    // arrays and the sprite below.
    return {};
}

GxArray* CarLockManager::getBreedableCarWithCarIndex(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

GxArray* CarLockManager::getAllBreedableCar() {
    GX_NOT_BUILT();
    return {};
}

GxArray* CarLockManager::sortArray(const GxArray* dictionaries, const std::string& key) {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::computeBreeding() {
    GX_NOT_BUILT();
}

void CarLockManager::breedingIsFinish() {
    GX_NOT_BUILT();
}

void CarLockManager::resetBreeding() {
    GX_NOT_BUILT();
}

GxSprite* CarLockManager::getLoadingBarForCurrentBreeding() {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::completeBreedingNotification(int seconds) {
    GX_NOT_BUILT();
}
