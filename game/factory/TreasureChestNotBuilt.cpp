/*
 * Gives methods of TreasureChest bodies that only invoke GX_NOT_BUILT and, where a result is due,
 * return an empty one. The other TreasureChest sources define the same methods, so a program can
 * link either them or this source, but not both.
 */
#include "factory/TreasureChest.h"

#include "base/GxLog.h"

TreasureChest* TreasureChest::create(int kind, GxNode* parent, GxPoint position) {
    GX_NOT_BUILT();
    // Empty braces make a null pointer here, the same answer that a failed creation gives.
    return {};
}

TreasureChest* TreasureChest::create(GxDictionary* chest, GxNode* parent, GxPoint position) {
    GX_NOT_BUILT();
    return {};
}

bool TreasureChest::init(int kind, GxNode* parent, GxPoint position) {
    GX_NOT_BUILT();
    return {};
}

bool TreasureChest::initForDic(GxDictionary* parameters, const std::string& picture, GxNode* parent, GxPoint position) {
    GX_NOT_BUILT();
    // False, as for a chest without a parent or parameters.
    return {};
}

void TreasureChest::initData() {
    GX_NOT_BUILT();
}

void TreasureChest::setJumpSequence() {
    GX_NOT_BUILT();
}

void TreasureChest::startTimer() {
    GX_NOT_BUILT();
}

void TreasureChest::refreshTimer() {
    GX_NOT_BUILT();
}

void TreasureChest::saveToDictionary(GxDictionary* out) const {
    // The dictionary stays as it was, just as for a chest that has nothing left to save.
    GX_NOT_BUILT();
}

bool TreasureChest::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    // False means that the touch is not taken up.
    return {};
}

void TreasureChest::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void TreasureChest::displayProgressBar(float points) {
    GX_NOT_BUILT();
}

void TreasureChest::workOnTreasureChest(float seconds) {
    GX_NOT_BUILT();
}

void TreasureChest::displayMinusWorkingPoint(int points, Worker* worker) {
    GX_NOT_BUILT();
}

void TreasureChest::speedUp() {
    GX_NOT_BUILT();
}

void TreasureChest::skipTime() {
    GX_NOT_BUILT();
}

void TreasureChest::openSucceed() {
    GX_NOT_BUILT();
}

void TreasureChest::startLootSequence() {
    GX_NOT_BUILT();
}

void TreasureChest::updateLootSequence() {
    GX_NOT_BUILT();
}

void TreasureChest::openFail() {
    GX_NOT_BUILT();
}

void TreasureChest::eraseObject() {
    GX_NOT_BUILT();
}

void TreasureChest::cleanup() {
    GX_NOT_BUILT();
}

void TreasureChest::drawChest(const std::string& picture) {
    GX_NOT_BUILT();
}

void TreasureChest::callWorkers() {
    GX_NOT_BUILT();
}

void TreasureChest::offerSpeedUp() {
    GX_NOT_BUILT();
}

void TreasureChest::drawProgressBar() {
    GX_NOT_BUILT();
}

bool TreasureChest::finish() {
    GX_NOT_BUILT();
    // False is also the answer for a chest that has already ended, on which openSucceed and
    // openFail do nothing more.
    return {};
}

void TreasureChest::fadeAway(float delay) {
    GX_NOT_BUILT();
}
