#include "campaigns/CampaignManager.h"

#include "base/GxLog.h"

CampaignManager* CampaignManager::get() {
    static auto* instance = new CampaignManager();
    return instance;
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
