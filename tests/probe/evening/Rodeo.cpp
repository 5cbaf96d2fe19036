// Between two quests he joins the day's campaign, and pauses it at its final goal. Its stages are quests like any
// other.

#include "probe/evening/Hubs.h"

#include "campaigns/CampaignManager.h"
#include "player/Player.h"
#include "quests/QuestManager.h"

namespace evening {
namespace {

CampaignManager& rodeo() {
    return *CampaignManager::get();
}

bool canJoin() {
    return !rodeo().isCampaignStarted() && !QuestManager::get()->questIsActive() && !player().isRunningTutorial() &&
           isAmongMissions("rodeo");
}

void join() {
    openMission("EVENT");
    tap("Saddle up!");
    expect("the campaign", [] { return rodeo().isCampaignStarted(); });
    note("joined the rodeo");
    waitUntil([] { return sees("Pause"); }, 8);
}

bool hasHadEnough() {
    return rodeo().isCampaignStarted() && rodeo().isFinalGoalAchieved() && !rodeo().isCampaignPaused();
}

void pause() {
    note("reached the rodeo's final goal");
    openMission("EVENT");
    tap("Pause");
    expect("the pause", [] { return rodeo().isCampaignPaused(); });
}

const Errand errands[] = {
    {"joining the rodeo", Errand::kPickUp, canJoin, join}, // Before he takes the next quest.
    {"pausing the rodeo", Errand::kOuting, hasHadEnough, pause},
};

const Milestone stageWon("won a campaign stage",
                         [] { return rodeo().isCampaignStarted() && rodeo().getCurrentStage() > 0; });

} // namespace
} // namespace evening
