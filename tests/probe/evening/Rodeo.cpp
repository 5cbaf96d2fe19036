// Now and then he rides a stage of the day's campaign, which is a quest like any other, and pauses it again.

#include "probe/evening/Hubs.h"

#include "campaigns/CampaignManager.h"
#include "player/Player.h"
#include "quests/QuestManager.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenStages = 2700;

// Set by ride() and compared by the pausing errand, which thus waits until at least one more stage
// is won. While it is still 0, a running campaign with a stage already won is paused as well.
int stagesAtStart = 0;

CampaignManager& rodeo() {
    return *CampaignManager::get();
}

// The final goal counts as one stage more, as the bool adds 1: stage 3 with the goal achieved
// gives 4. Before a campaign has started it is 0.
int stagesWon() {
    return rodeo().isCampaignStarted() ? rodeo().getCurrentStage() + rodeo().isFinalGoalAchieved() : 0;
}

bool wantsToRide() {
    const bool isOpen = !rodeo().isCampaignStarted() || (rodeo().isCampaignPaused() && !rodeo().isFinalGoalAchieved());
    return isOpen && !QuestManager::get()->questIsActive() && !player().isRunningTutorial() && isAmongMissions("rodeo");
}

bool isRiding() {
    return rodeo().isCampaignStarted() && !rodeo().isCampaignPaused();
}

void ride() {
    stagesAtStart = stagesWon();
    openMission("Event");
    tap(rodeo().isCampaignStarted() ? "Resume" : "Saddle up!");
    expect("the campaign", isRiding);
    note("joined the rodeo");
    // The result is ignored: the ride has begun already, and he goes on even if the button doesn't
    // show.
    waitUntil([] { return sees("Pause"); }, 8);
}

void pause() {
    if (rodeo().isFinalGoalAchieved())
        note("reached the rodeo's final goal");
    openMission("Event");
    tap("Pause");
    expect("the pause", [] { return !isRiding(); });
}

const Errand errands[] = {
    {"riding in the rodeo", Errand::kPickUp, wantsToRide, ride, kSecondsBetweenStages}, // Before the next quest.
    {"pausing the rodeo", Errand::kPickUp, [] { return isRiding() && stagesWon() > stagesAtStart; }, pause},
};

const Milestone stageWon("won a campaign stage", [] { return stagesWon() > 0; });

} // namespace
} // namespace evening
