/*
 * Lets the probe start a campaign, force its stage and report deliveries for quests, and tells
 * whether one is on offer, started or paused.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "quests/QuestManager.h"

namespace {

CampaignManager& campaigns() {
    return *CampaignManager::get();
}

/// Null when the pool has none.
GxDictionary* campaignOnOffer() {
    // An event counts as a campaign when it holds the kLoad key, and the first such event is
    // taken.
    for (const RHDict event : GxForeach<GxDictionary>(EventManager::get()->getAllCustomEvent())) {
        if (event.hasObject(Campaign::kLoad))
            return event;
    }
    return nullptr;
}

const PlayValue values[] = {
    {"campaignOnOffer", [] { return campaignOnOffer() != nullptr; }},
    {"campaignStarted", [] { return campaigns().isCampaignStarted(); }},
    {"campaignPaused", [] { return campaigns().isCampaignPaused(); }},
};

// The campaign gift passes on whatever campaignOnOffer finds, null included, so the value of that
// name should be true beforehand.
const PlayGift gifts[] = {
    {"campaign", [] { campaigns().startCampaignForMessage(campaignOnOffer()); }},
    {"campaignStage", [](int stage) { campaigns().forceStage(stage, 0); }},
    {"delivery",
     [](int model) { QuestManager::get()->checkQuestConditionForType(OBJECTIVE_TYPE::ProductsOfModel, model); }},
};

} // namespace
