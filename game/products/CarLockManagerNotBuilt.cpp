#include "products/CarLockManager.h"

#include "base/GxLog.h"

void CarLockManager::saveData() {
    GX_NOT_BUILT();
}

void CarLockManager::initCarToLockStatus(int carIndex) {
    GX_NOT_BUILT();
}

void CarLockManager::checkCarLockStatus(int carIndex) {
    GX_NOT_BUILT();
}

void CarLockManager::checkAllCarLockStatus() {
    GX_NOT_BUILT();
}

bool CarLockManager::isCarIndexLocked(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

GxArray* CarLockManager::getConditionForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

bool CarLockManager::isCardTypeMystery(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

float CarLockManager::getCurrentCompletitionPercentage(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::unlockCarIndex(int carIndex) {
    GX_NOT_BUILT();
}

void CarLockManager::unlockAllCar() {
    GX_NOT_BUILT();
}

void CarLockManager::incrementCollectedPart(int objectiveType, int carIndex) {
    GX_NOT_BUILT();
}

bool CarLockManager::isBuildingConstructed(int shopModel, int amount) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getTotalDifferentCarBuit() {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getLevelRequiredForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::initRegisteredAchievements() {
    GX_NOT_BUILT();
}

int CarLockManager::getSalePriceForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

double CarLockManager::getCarFinalDemandForCarIndex(int carIndex, float quality, float priceDiscount,
                                                    float priceBonus) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getFinalPriceForCarIndex(int carIndex, float quality, float priceDiscount, float priceBonus) const {
    GX_NOT_BUILT();
    return {};
}

double CarLockManager::getCarSalingTimeForCarIndex(int carIndex, float quality, float priceDiscount,
                                                   float priceBonus) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getMinSalingTime(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getCoinsPriceForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getCarPriceInCoins(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getPerformanceForCarIndex(int carIndex, int level) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getCo2ForCarIndex(int carIndex, int level) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getXpReward(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* CarLockManager::getConsequenceDic(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getTotalWpForCar(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* CarLockManager::getCarBuildWaitTimeTableForIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::addCarToBuildData(int carIndex) {
    GX_NOT_BUILT();
}

void CarLockManager::buildOneOfAll() {
    GX_NOT_BUILT();
}

int CarLockManager::getNumberOfCarBuilt(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getNumberOfCarBuiltThisYear(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getTotalNumberOfCarBuilt() const {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::resetNumberOfCarBuiltThisYear() {
    GX_NOT_BUILT();
}

int CarLockManager::getStageKitForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::updateStageKiftForCarIndex(int carIndex) {
    GX_NOT_BUILT();
}

float CarLockManager::getProfitForStageKit(int level) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getPriceOfStageKitUpgrade(int level) const {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::setLastCarBuilt(int carIndex) {
    GX_NOT_BUILT();
}

GxString* CarLockManager::getLocalizedEngineStringForIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxString* CarLockManager::getLocalizedFuel(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxString* CarLockManager::getLocalizedEnginePosition(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxString* CarLockManager::getLocalizedLayoutString(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getDescriptionStringForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxArray* CarLockManager::getCarCategory(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getVersionStringForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

int CarLockManager::getMenuColorIndexForCarIndex(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxColor4B CarLockManager::getColorForReveal(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

HDLabelTTF* CarLockManager::getWpLabel(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

HDLabelTTF* CarLockManager::getPerformanceLabel(int carIndex) const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* CarLockManager::getDefaultColorCar(int carIndex, GxNode* parent) const {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getElementSpriteNameFor(int carIndex, const std::vector<std::string>& partNames) {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getEngineSpriteNameFor(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getChassisSpriteNameFor(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getPanelSpriteNameFor(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getWheelsSpriteNameFor(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getRandomCarPartSpriteFrameForCarIndex(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

bool CarLockManager::addAllFrameToCacheForCarData(const RHDict& entry, int carIndex) {
    GX_NOT_BUILT();
    return {};
}

RHDict CarLockManager::convertDicToUseUniqueSpriteFrameName(const RHDict& sheet, const RHDict& entry) {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::checkIfCarDataAreAvailableOnServer() {
    GX_NOT_BUILT();
}

void CarLockManager::loadExtraCarData() {
    GX_NOT_BUILT();
}

auto CarLockManager::isDataAvailableForCarIndex(int carIndex) const -> PictureLocation {
    GX_NOT_BUILT();
    return {};
}

std::string CarLockManager::getSheetPath(const std::string& gfx, PictureLocation location) {
    GX_NOT_BUILT();
    return {};
}

void CarLockManager::preCacheAllCarPlistAndPng() {
    GX_NOT_BUILT();
}

void CarLockManager::loadExtraCars(GxDictionary* questCars) {
    GX_NOT_BUILT();
}

void CarLockManager::loadOriginalCars() {
    GX_NOT_BUILT();
}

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
    return {};
}

GxDictionary* CarLockManager::getCombinationForCar1(int firstParent, int secondParent) const {
    GX_NOT_BUILT();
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

void CarLockManager::addMissingLockStatuses() {
    GX_NOT_BUILT();
}
