#include "campaigns/CampaignManager.h"

#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "quests/QuestManager.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr const char* kFile = "campaignData.dat";
constexpr const char* kHistory = "allEventHistory";

} // namespace

void CampaignManager::saveData() {
    GxDictionary* file = GxDictionary::create();
    saveDataTo(file);
    DiskDataManager::get()->serializeToEncryptedXML(file, DiskDataManager::getEncryptedDocumentPath(kFile));
}

void CampaignManager::loadData() {
    const RHDict file = DiskDataManager::loadDictionaryOrBackup(kFile);
    if (file.getString("currentCampaignId").empty()) {
        if (file.hasObject(kHistory))
            allEventHistory_ = file.getArray(kHistory);
        return;
    }

    loadDataFrom(file);
    campaigns_.clear();
    currentCampaignDic_ = getCampaignDicForMessage(getCurrentEvent());
    if (!getCurrentStageData()) {
        gxLogError("%s names stage %i of '%s', which doesn't exist", kFile, currentStage_, currentCampaignId_.c_str());
        lostStageAtLoad_ = !campaignPaused_;
        return reset();
    }
    refreshCurrentRank();
}

void CampaignManager::finishLoading() {
    if (std::exchange(lostStageAtLoad_, false))
        QuestManager::get()->resetCurrentQuestData();
    if (!isCampaignStarted())
        return;

    if (!PlatformInterface::isConnectedToNet() && isCampaignActive()) {
        pauseCampaign();
        automaticPause_ = true;
    } else if (isCampaignPaused() && automaticPause_) {
        resumeCampaign();
    }
    removeCurrentCampaignMiniWindow(); // The factory is still being built. It asks for one when it stands.
}

void CampaignManager::reset() {
    currentCampaignDic_ = GxDictionary::create();
    currentCampaignId_.clear();
    campaigns_.clear();
    prizesDue_.clear();
    removeCurrentCampaignMiniWindow();
}
