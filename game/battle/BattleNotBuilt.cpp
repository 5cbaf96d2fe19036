/*
 * Gives several Battle methods bodies that just invoke GX_NOT_BUILT. Those with a result then
 * return a value-initialised one: null for the pointers, false for the bool.
 */
#include "battle/Battle.h"

#include "base/GxLog.h"

void Battle::performNextAttack() {
    GX_NOT_BUILT();
}

void Battle::workerDied(Worker* fighter) {
    GX_NOT_BUILT();
}

void Battle::updateLifeBar() {
    GX_NOT_BUILT();
}

GxNode* Battle::getBattleNode() const {
    GX_NOT_BUILT();
    return {};
}

GxNode* Battle::getCameraNode() const {
    GX_NOT_BUILT();
    return {};
}

GxScene* Battle::scene(const RHDict& battle) {
    GX_NOT_BUILT();
    return {};
}

void Battle::refresh() {
    GX_NOT_BUILT();
}

void Battle::exitMenu() {
    GX_NOT_BUILT();
}

bool Battle::applyItemConsequence(const RHDict& item) {
    GX_NOT_BUILT();
    return {};
}
