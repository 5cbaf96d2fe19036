/*
 * Holds bodies of CampaignManager that consist of GX_NOT_BUILT() and, where the signature asks for
 * a value, an empty result after it: null for the dictionary and array pointers, empty text for
 * the strings. They read and change none of the manager's state themselves.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxLog.h"

void CampaignManager::loadCurrentStage() {
    GX_NOT_BUILT();
}

void CampaignManager::forceStage(int stage, int points) {
    GX_NOT_BUILT();
}

void CampaignManager::incrementRacingObjectiveForCampaignId(const std::string& campaignId, int stage, int wins) {
    GX_NOT_BUILT();
}

void CampaignManager::checkIfNeedToUpdateProgressForVariable(const std::string& eventIdentifier) {
    GX_NOT_BUILT();
}

void CampaignManager::displayEventPreviewImage(const std::string& eventIdentifier) {
    GX_NOT_BUILT();
}

GxDictionary* CampaignManager::getCurrentStageData() const {
    GX_NOT_BUILT();
    // Null is also the answer for a stage that doesn't exist, so callers have to cope with it in
    // either case.
    return {};
}

void CampaignManager::loadStageData(const RHDict& stage) {
    GX_NOT_BUILT();
}

void CampaignManager::stageCompleted() {
    GX_NOT_BUILT();
}

void CampaignManager::postCurrentScoreOnLeaderboard() {
    GX_NOT_BUILT();
}

void CampaignManager::updateCurrentCampaignMiniWindow() {
    GX_NOT_BUILT();
}

void CampaignManager::displayCampaignMainWindow() {
    GX_NOT_BUILT();
}

std::string CampaignManager::getCampaignTitle() const {
    GX_NOT_BUILT();
    return {};
}

std::string CampaignManager::getLocalizedCampaignTitle() const {
    GX_NOT_BUILT();
    return {};
}

GxArray* CampaignManager::getSelectBarDic() const {
    GX_NOT_BUILT();
    return {};
}

float CampaignManager::getEventPercentageProgress() {
    GX_NOT_BUILT();
    return {};
}
