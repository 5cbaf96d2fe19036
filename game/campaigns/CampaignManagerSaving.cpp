/*
 * Writes the state of the campaigns to their save file and brings it back at the start of the
 * game. Loading has two steps: loadData reads the file and may find that the saved stage is gone,
 * and finishLoading then deals with the quest manager and with pauses. The flag lostStageAtLoad_
 * carries that finding from the first step to the second. Prizes that are still due are kept in a
 * list of their own, apart from the running campaign.
 */
#include "campaigns/CampaignManager.h"

#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/SaveFileNames.h"
#include "quests/QuestManager.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr const char* kHistory = "allEventHistory";
constexpr const char* kPrizesDue = "prizesDue";
constexpr const char* kScore = "score";
constexpr const char* kEndDate = "endDate";

// Each entry holds the whole campaign dictionary and not just its id, so a due prize can be
// restored without looking up its event. The keys must match those in readPrizes.
GxArray* writePrizes(const std::vector<Campaign>& prizes) {
    GxArray* entries = GxArray::create();
    for (const Campaign& due : prizes) {
        const RHDict entry = RHDict::create();
        entry.setDictionary(Campaign::kLoad, due.dictionary);
        entry.setArray(Campaign::kResultPages, due.bodyResult);
        entry.setInt(kScore, due.score);
        entry.setDouble(kEndDate, due.endDate);
        entries->addObject(entry.data());
    }
    return entries;
}

std::vector<Campaign> readPrizes(const GxArray* entries) {
    std::vector<Campaign> prizes;
    for (const RHDict entry : GxForeach<GxDictionary>(entries)) {
        const RHDict campaign = entry.getDictionary(Campaign::kLoad);
        const std::string id = campaign.getString(Campaign::kId);
        // Without an id the entry can't be tied to a campaign, so it is dropped and the others are
        // still read.
        if (id.empty())
            continue;
        Campaign& due = prizes.emplace_back(campaign, id);
        due.bodyResult = entry.getArray(Campaign::kResultPages);
        due.score = entry.getInt(kScore);
        due.endDate = entry.getDouble(kEndDate);
    }
    return prizes;
}

} // namespace

void CampaignManager::saveData() {
    GxDictionary* file = GxDictionary::create();
    saveDataTo(file);
    if (isCampaignStarted())
        RHDict(file).setDictionary(Campaign::kLoad, currentCampaignDic_);
    // An empty list writes no key at all.
    if (!prizesDue_.empty())
        RHDict(file).setArray(kPrizesDue, writePrizes(prizesDue_));
    DiskDataManager::saveDocument(file, SaveFile::kCampaigns);
}

void CampaignManager::loadData() {
    const RHDict file = DiskDataManager::loadDictionaryOrBackup(SaveFile::kCampaigns);
    if (!file.getString("currentCampaignId").empty())
        loadRunningCampaign(file);
    else if (file.hasObject(kHistory))
        allEventHistory_ = file.getArray(kHistory);
    // This has to come after loadRunningCampaign, which can end in reset(), and that clears
    // prizesDue_.
    prizesDue_ = readPrizes(file.getArray(kPrizesDue));
    if (isCountingScore())
        owePrize(); // Older games have noted it only at the end.
}

void CampaignManager::loadRunningCampaign(const RHDict& file) {
    loadDataFrom(file);
    currentCampaignDic_ = getCampaignDicForMessage(getCurrentEvent());
    if (currentCampaignDic_ && file.hasDictionary(Campaign::kLoad)) // It ends as it was begun.
        currentCampaignDic_ = file.getDictionary(Campaign::kLoad);
    // Reached with no stage when the event is gone or when the campaign now has fewer stages than
    // the saved number needs.
    if (!getCurrentStageData()) {
        gxLogError("%s names stage %i of '%s', which doesn't exist", SaveFile::kCampaigns, currentStage_,
                   currentCampaignId_.c_str());
        // During a pause the current quest is not the campaign's, so it must be left alone. The
        // flag is set before reset() and read in finishLoading.
        lostStageAtLoad_ = !campaignPaused_;
        return reset();
    }
    refreshCurrentRank();
}

void CampaignManager::finishLoading() {
    // The exchange clears the flag while reading it, so the quest is reset once and not again if
    // this is called later.
    if (std::exchange(lostStageAtLoad_, false))
        QuestManager::get()->resetCurrentQuestData();
    if (!isCampaignStarted())
        return;

    if (!PlatformInterface::isConnectedToNet() && isCampaignActive()) {
        pauseCampaign();
        // Remembered so that a later call can tell this pause from one that was asked for, and
        // resumes only this kind, and only when no other quest is active.
        automaticPause_ = true;
    } else if (automaticPause_ && !QuestManager::get()->questIsActive()) {
        resumeCampaign();
    }
    removeCurrentCampaignMiniWindow(); // The factory is still being built. It asks for one when it stands.
}

// allEventHistory_ is not touched, so the ranks of past events outlive the campaign.
void CampaignManager::reset() {
    currentCampaignDic_ = GxDictionary::create();
    currentCampaignId_.clear();
    prizesDue_.clear();
    removeCurrentCampaignMiniWindow();
}
