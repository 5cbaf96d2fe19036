/*
 * Saves and loads the campaign's state; plain fields share one list of keys, while the history is
 * handled apart because it may be absent.
 */
#include "storage/CampaignManagerRecord.h"

#include "player/Player.h"
#include "storage/RecordFields.h"

namespace {

constexpr const char* kHistoryKey = "allEventHistory";

} // namespace

template <class Record, class Visitor>
void CampaignManagerRecord::forEachField(Record& record, Visitor visit) {
    visit("currentCampaignId", record.currentCampaignId_);
    visit("isCampaignPaused", record.campaignPaused_);
    visit("currentStage", record.currentStage_);
    visit("isFinalGoalAchieved", record.isFinalGoalAchieved_);
    visit("automaticPause", record.automaticPause_);
}

void CampaignManagerRecord::saveDataTo(GxDictionary* dictionary) const {
    // Returns before touching the dictionary, so whatever it already held stays.
    if (Player::get()->getGeneralXpValue() < 1)
        return;
    forEachField(*this, FieldSaver{dictionary});
    // An empty history leaves no key behind.
    if (allEventHistory_ && !allEventHistory_->isEmpty())
        RHDict(dictionary).setArray(kHistoryKey, allEventHistory_);
}

void CampaignManagerRecord::loadDataFrom(GxDictionary* dictionary) {
    forEachField(*this, FieldLoader{dictionary});
    // Without the key, the history already in the record is kept, not cleared.
    if (const RHDict saved(dictionary); saved.hasObject(kHistoryKey))
        allEventHistory_ = saved.getArray(kHistoryKey);
}
