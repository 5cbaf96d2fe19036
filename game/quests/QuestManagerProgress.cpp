/*
 * Moves the objectives forward and ends the quest, by success, by failure or for lack of time.
 * Progress comes together in the first setCurrentObjectiveAmmount, which writes it, copies it to
 * the save and lets checkQuestObjectives see whether all is done. From there questSuccessed leads
 * to finishQuest, which pays, clears the quest and moves the campaign or the level on. For a timed
 * quest updateTimer looks at the clock each second. While a reward is paid, payingReward_ holds
 * back a second ending.
 */
#include "quests/QuestManager.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/Quest.h"
#include "services/GameManager.h"
#include "ui/Flourishes.h"
#include "ui/Notices.h"

#include <algorithm>

namespace {

constexpr float kTimerFontSize = 12;
/// Between the envelope's badge and the alerts.
constexpr float kTimerLeft = 168, kTimerRightMargin = 45;

/// A campaign's bonus makes each delivery count for more.
double deliveryWorth(const Quest& quest) {
    const std::string campaign = CampaignManager::get()->getCurrentCampaignId();
    if (!quest.isCampaignQuest() || campaign.empty())
        return 1;
    // A bonus of 100 gives 1 + 100 / 100 = 2, so one delivery counts as two.
    return 1 + EventManager::get()->getDiscountForItemType(campaign, 0) / 100.0;
}

void report(const char* event, const std::string& questName) {
    GameManager::get()->logGameEvent(event, {{"quest_name", questName}});
}

void showFailure() {
    if (HUDLayer* hud = factoryHud())
        hud->missionFailed();
}

void drop(QuestManager& quests) {
    quests.setHasWinQuest(false);
    report("QUEST_FAIL", Quest(quests.getCurrentQuestData()).getString("line2String"));
    quests.resetCurrentQuestData();
}

/// Perhaps while the player was away: then other windows greet him first.
void runOutOfTime(QuestManager& quests) {
    const auto announce = []() -> GxNode* {
        showFailure();
        return nullptr;
    };
    // Whether the failure is still news: it isn't once another quest runs or has become the
    // current one.
    const auto isTheLast = [&quests, quest = quests.getCurrentQuestData()] {
        return !quests.questIsActive() && quests.getCurrentQuestData() == quest;
    };
    Notices::add({"quest failed", announce, isTheLast});
    drop(quests);
}

} // namespace

void QuestManager::setCurrentObjectiveAmmount(const RHDict& objective, int amount) {
    // The objective shares its dictionary with the quest, so storeProgress reads what is written
    // here. The copy to the save comes before the check, which may end the quest.
    QuestObjective(objective).advanceTo(amount);
    storeProgress();
    if (CampaignManager::get()->isCampaignActive())
        CampaignManager::get()->postCurrentScoreOnLeaderboard();
    checkQuestObjectives();
    Player::get()->setShallSaveEventData(true);
}

void QuestManager::setCurrentObjectiveAmmount(int index, int amount) {
    setCurrentObjectiveAmmount(currentQuest().getObjective(index), amount);
}

void QuestManager::incrementCurrentObjectiveAmmount(const RHDict& objective, int amount) {
    // A sum too large for an int stays at the limit instead of wrapping to a negative amount.
    setCurrentObjectiveAmmount(objective, gxSaturatedSum(QuestObjective(objective).getProgress(), amount));
}

void QuestManager::incrementCurrentObjectiveAmmount(int index, int amount) {
    incrementCurrentObjectiveAmmount(currentQuest().getObjective(index), amount);
}

bool QuestManager::incrementObjectiveAmount(OBJECTIVE_TYPE type, double amount) {
    if (!questIsActive_)
        return false;
    for (const QuestObjective& objective : currentQuest().getObjectives()) {
        if (objective.getType() == type) {
            incrementCurrentObjectiveAmmount(objective, gxSaturatedInt(amount));
            // The first match is enough, and this step may already have ended the quest.
            return true;
        }
    }
    return false;
}

bool QuestManager::checkQuestConditionForType(OBJECTIVE_TYPE type, int objectIndex) {
    // Held here because a delivery can end the quest inside the loop, which still has to finish
    // with the objectives it began with.
    const Quest quest = currentQuest();
    for (const QuestObjective& objective : quest.getObjectives()) {
        // A campaign's objective goes on counting past its target, while an ordinary quest's stops
        // there. One item can advance several objectives.
        if (objective.isAbout(type, objectIndex) && (!objective.isComplete() || quest.isCampaignQuest()))
            setCurrentObjectiveAmmount(objective, gxSaturatedSum(objective.getProgress(), deliveryWorth(quest)));
    }
    Player::get()->setShallSaveEventData(true);
    return false;
}

// `all_of` is true for an empty list, so a running quest without objectives succeeds at its first
// check. A campaign quest isn't ended again once the final goal is achieved, though its deliveries
// still count.
void QuestManager::checkQuestObjectives() {
    if (!questIsActive_ || payingReward_)
        return;
    const Quest quest = currentQuest();
    const std::vector<QuestObjective> objectives = quest.getObjectives();
    const bool allComplete =
        std::all_of(objectives.begin(), objectives.end(), std::mem_fn(&QuestObjective::isComplete));
    if (allComplete && !(quest.isCampaignQuest() && CampaignManager::get()->isFinalGoalAchieved()))
        questSuccessed();
    // Asks the quest held from before the ending, so the window is brought up to date after a
    // success too.
    if (quest.isCampaignQuest())
        CampaignManager::get()->updateCurrentCampaignMiniWindow();
}

bool QuestManager::checkIfIsQuestItemForConditionType(OBJECTIVE_TYPE type, int objectIndex) const {
    const Quest quest = currentQuest();
    // In a campaign's final stage a finished objective still takes items, so deliveries can go on
    // beyond the target.
    const bool takesAnyNumber = quest.isCampaignQuest() && CampaignManager::get()->isFinalStage();
    for (const QuestObjective& objective : quest.getObjectives()) {
        if (objective.isAbout(type, objectIndex) && (takesAnyNumber || !objective.isComplete()))
            return true;
    }
    return false;
}

bool QuestManager::checkIfObjectiveIsCompleteForObjective(int index) const {
    const Quest quest = currentQuest();
    // An ordinary quest answers only while it runs, a campaign's also when it doesn't.
    return (questIsActive_ || quest.hasObject(Quest::kIsCampaignQuest)) && quest.getObjective(index).isComplete();
}

// The countdown

void QuestManager::displayTimer() {
    schedule(&QuestManager::updateTimer, 1);
}

void QuestManager::stopTimer() {
    unschedule(&QuestManager::updateTimer);
    removeTimerLabel();
}

void QuestManager::removeTimerLabel() {
    // The reference is weak, so it is already null if the HUD has gone and taken the label with
    // it.
    if (GxNode* label = std::exchange(questTimerLabel_, nullptr))
        label->removeFromParent();
}

// The label is taken away and built anew at each tick, because both the goal and the time left may
// have changed. Without a HUD the clock still runs, just unseen.
void QuestManager::updateTimer() {
    removeTimerLabel();
    const double start = currentQuest().getDouble(kStartTime);
    const double limit = currentQuest().getDouble(kTimeLimit);
    // With a start of 1000 and a limit of 600 the quest still runs at 1600, and is over at the
    // first tick after that.
    if (start + limit < PlatformInterface::getCurrentTime() || !questIsActive_) {
        stopTimer();
        if (!checkIfQuestIsComplete(curQuestIndex_))
            runOutOfTime(*this);
        hasWinQuest_ = false;
        return;
    }

    const std::string timeLeft = Player::get()->getLocalizedStringForStartDate(start, limit);
    HUDLayer* hud = factoryHud();
    if (timeLeft.empty() || !hud)
        return;
    const std::string text = gxFormatText(GxLocalize("msg_quest_goal_in_time"), getLocalizedCurrentGoal(), timeLeft);
    // On a screen 480 wide the right edge is 435, so the text is centred at 301.5 and shrunk to a
    // width of 267.
    const float right = screenSize().width - kTimerRightMargin;
    questTimerLabel_ = addEdgedLabel(hud, text, kTimerFontSize, {(kTimerLeft + right) / 2, 50})
                           .shrinkToWidth(right - kTimerLeft)
                           .z(-1)
                           .get();
}

// The end of a quest

void QuestManager::questSuccessed() {
    if (!questIsActive_ || payingReward_)
        return;
    if (HUDLayer* hud = factoryHud())
        hud->missionCompleted();
    // A friend's request ends like any other quest, but pays neither its consequence nor the price
    // of the products.
    finishQuest(/*withReward*/ !currentQuest().isFriendRequest());
}

// Needs no running quest: it starts the chosen one and ends it at once, without the HUD's message.
// An index that the level doesn't have changes nothing.
void QuestManager::acceptAndSuccessQuest(int index) {
    GxDictionary* quest = getQuestData(curQuestLevel_, index);
    if (!quest || payingReward_)
        return;
    // Set before the ending, since finishQuest marks the level's entry at this index.
    curQuestIndex_ = index;
    startAfresh(quest);
    closeHub();
    finishQuest(/*withReward*/ true);
}

void QuestManager::finishQuest(bool withReward) {
    Player* player = Player::get();
    // This handle is still needed after the reset, to tell a campaign's quest from a level's.
    const Quest quest = currentQuest();
    hasWinQuest_ = true;
    report("QUEST_COMPLETE", quest.getString("line1String"));

    if (withReward) {
        // The flag must span both payments. Without it, an objective that the reward completes
        // would bring checkQuestObjectives back here and pay again.
        payingReward_ = true;
        EventManager::get()->applyConsequence(quest.getConsequence());
        player->addCoins(getAllCurrentQuestCarSalingPrice());
        payingReward_ = false;
    }
    resetCurrentQuestData();

    if (quest.isCampaignQuest()) {
        CampaignManager::get()->stageCompleted();
    } else {
        // Marked before the check, which would otherwise still find this quest open.
        levelEntry(curQuestIndex_).setBool(kIsComplete, true);
        checkIfQuestLevelComplete();
    }
    saveAfterThisAction(); // Not now: the last experience can come in the middle of a slide from slot to slot.
}

// Counts the targets, not the progress: 3 of a model at 200 and 2 of one at 500 give 1600. The sum
// is a double and is limited to an int only at the end.
int QuestManager::getAllCurrentQuestCarSalingPrice() const {
    double coins = 0;
    for (const QuestObjective& objective : currentQuest().getObjectives()) {
        if (objective.hasObjectIndex()) {
            const double price = CarLockManager::get()->getSalePriceForCarIndex(objective.getObjectIndex());
            coins += price * objective.getTarget();
        }
    }
    return gxSaturatedInt(coins);
}

// Shows the failure at once, where running out of time goes through the notices.
void QuestManager::failQuest() {
    showFailure();
    drop(*this);
}
