/*
 * Bodies that invoke GX_NOT_BUILT and then return null, without reading a member or the quest
 * passed in.
 */
#include "racing/RacingManager.h"

#include "base/GxLog.h"

GxArray* RacingManager::getAllRaceAlert() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* RacingManager::getAllDragRacingData() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* RacingManager::startQuestRacingForDic(GxDictionary* quest) {
    GX_NOT_BUILT();
    return {};
}
