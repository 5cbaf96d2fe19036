/*
 * Bodies for the plot's methods that do no work: each invokes GX_NOT_BUILT and, where a result is
 * due, returns an empty value. They bear the names of working methods in CommercialEmptyLot.cpp
 * and CommercialEmptyLotPanel.cpp, so a program can link these or those, but not both. A signature
 * changed in the class has to change here as well.
 */
#include "shops/CommercialEmptyLot.h"

#include "base/GxLog.h"

// The empty braces make a null pointer, so a caller that gets an answer gets no plot.
CommercialEmptyLot* CommercialEmptyLot::create() {
    GX_NOT_BUILT();
    return {};
}

bool CommercialEmptyLot::init() {
    GX_NOT_BUILT();
    return {};
}

void CommercialEmptyLot::loadBG() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::startConstructionBuilding(int buildingIndex) {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::workOnBuilding(float seconds) {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::speedUp() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::skipTime() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::buildTimeIsFinished() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::buildNewBuilding(int buildingIndex) {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::drawBuildButton() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::drawNewBuildingInterface() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::displayPendingConstructionInterface() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::updateDisplayedTime() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::displayMinusWorkingPoint(int amount, Worker* worker) {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::makeAStarForBuildButton() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::makeSpeedUpRayParticles() {
    GX_NOT_BUILT();
}

bool CommercialEmptyLot::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void CommercialEmptyLot::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::buildZone() {
    GX_NOT_BUILT();
}

// Answers false whatever the player's pending construction data holds, as it isn't read here.
bool CommercialEmptyLot::isBuilding() {
    GX_NOT_BUILT();
    return {};
}

float CommercialEmptyLot::getStreetWidth() const {
    GX_NOT_BUILT();
    return {};
}

void CommercialEmptyLot::moveToEndOfStreet() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::showConstruction() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::stopWork() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::callWorkers() {
    GX_NOT_BUILT();
}

int CommercialEmptyLot::countWorkers() {
    GX_NOT_BUILT();
    return {};
}

void CommercialEmptyLot::offerToFinishNow() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::setBuildButtonLocked(bool locked) {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::addProgressBar() {
    GX_NOT_BUILT();
}

void CommercialEmptyLot::updateProgressBar() {
    GX_NOT_BUILT();
}

// Gives 0, unlike the working method, which gives 1 when there are no points to reach.
float CommercialEmptyLot::getProgress() const {
    GX_NOT_BUILT();
    return {};
}
