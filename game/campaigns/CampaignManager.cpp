#include "campaigns/CampaignManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

CampaignManager* CampaignManager::get() {
    return SharedManager<CampaignManager>::get();
}

std::string CampaignManager::getLocalizedCampaignObjectiveStringForDic(const RHDict& objective) {
    GX_NOT_BUILT();
    return {};
}

std::string CampaignManager::getLocalizedCurrentCampaignObjectiveString(int objectiveIndex) {
    GX_NOT_BUILT();
    return {};
}

std::string CampaignManager::getCurrentProgressString() {
    GX_NOT_BUILT();
    return {};
}

std::string CampaignManager::getTotalProgressString() {
    GX_NOT_BUILT();
    return {};
}

std::string CampaignManager::getAverageRankings() {
    GX_NOT_BUILT();
    return {};
}

void CampaignManager::saveData() {
    GX_NOT_BUILT();
}

void CampaignManager::loadData() {
    GX_NOT_BUILT();
}

GxDictionary* CampaignManager::getCurrentCampaignDic() const {
    GX_NOT_BUILT();
    return nullptr;
}

bool CampaignManager::isFinalStage(const Campaign* campaign) {
    GX_NOT_BUILT();
    return false;
}

bool CampaignManager::isCampaignPaused(GxDictionary* campaign) {
    GX_NOT_BUILT();
    return false;
}

std::string CampaignManager::getCampaignId() const {
    GX_NOT_BUILT();
    return "none";
}

GxNode* CampaignManager::getCurrentCampaignMiniWindow() const {
    GX_NOT_BUILT();
    return nullptr;
}

void CampaignManager::storeRank(int rank, const std::string& title) {
    GX_NOT_BUILT();
}

bool CampaignManager::isCampaignActive() const {
    GX_NOT_BUILT();
    return false;
}

void CampaignManager::initRefreshCampaigns() {
    GX_NOT_BUILT();
}

void CampaignManager::setCurrentCampaignMiniWindow(CampaignMiniWindow* window) {
    GX_NOT_BUILT();
}

void CampaignManager::removeCurrentCampaignMiniWindow() {
    GX_NOT_BUILT();
}

bool CampaignManager::isCampaignStarted(GxDictionary* campaign) {
    GX_NOT_BUILT();
    return false;
}

void CampaignManager::toggleCampaign() {
    GX_NOT_BUILT();
}

void CampaignManager::reset() {
    GX_NOT_BUILT();
}
