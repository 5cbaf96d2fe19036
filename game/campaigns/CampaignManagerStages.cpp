/*
 * Leads a campaign from stage to stage and feeds progress into the objectives of the current one.
 * A stage is handed to the quest manager as a marked quest, and progress is then counted there and
 * not in this class. When the quest is done, stageCompleted either moves on or, at the last stage,
 * sets the final goal as achieved and loads that stage again so that counting goes on. Progress
 * from outside is scaled by the multiplier of the event. Stages are numbered from 0 throughout.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "services/GameManager.h"

#include <algorithm>

namespace {

Quest currentQuest() {
    return QuestManager::get()->getCurrentQuestData();
}

} // namespace

int CampaignManager::countStages(const RHDict& campaign) {
    return campaign.getArrayEx(Campaign::kStages).count();
}

// The callers test the result for null to learn whether the stage exists.
GxDictionary* CampaignManager::findStage(const RHDict& campaign, int stage) {
    return campaign.getArray(Campaign::kStages)->at<GxDictionary>(stage);
}

GxDictionary* CampaignManager::getCurrentStageData() const {
    return findStage(currentCampaignDic_, currentStage_);
}

bool CampaignManager::isFinalStage() const {
    return currentStage_ == countStages(currentCampaignDic_) - 1;
}

// From stage to stage

void CampaignManager::startStage(int stage) {
    const RHDict quest = findStage(currentCampaignDic_, stage);
    // Nothing has been changed yet at this point, so a wrong number leaves the current stage
    // running.
    if (quest.isNull())
        return;
    currentStage_ = stage;
    // The mark must be on the data before the quest manager accepts it, as it tells a campaign
    // quest from one of the player's own.
    markAsStage(quest);
    QuestManager::get()->acceptQuestData(quest);
    refreshCampaignDataOnServer();
    postCurrentScoreOnLeaderboard();
    updateCurrentCampaignMiniWindow();
    markForSaving();
}

void CampaignManager::forceStage(int stage, int points) {
    // startStage gives no sign of failure. Without this test the points would go to the objective
    // of the stage that is still running.
    if (!findStage(currentCampaignDic_, stage))
        return;
    startStage(stage);
    QuestManager::get()->incrementCurrentObjectiveAmmount(0, points);
    checkIfNeedToUpdateProgressForVariable(currentCampaignId_);
}

void CampaignManager::loadCurrentStage() {
    if (isCampaignActive()) // A new version of its event also arrives during a pause.
        loadStageData(getCurrentStageData());
}

void CampaignManager::loadStageData(const RHDict& stage) {
    markAsStage(stage);
    QuestManager::get()->loadQuestData(stage);
}

// The method is const for the manager, but it writes into the stage's own dictionary.
void CampaignManager::markAsStage(const RHDict& stage) const {
    stage.setBool(Quest::kIsCampaignQuest, true);
    stage.setString(Campaign::kId, currentCampaignId_);
}

void CampaignManager::stageCompleted() {
    // With "at least" instead of "equal", a campaign without stages also counts as being at its
    // end: 0 is not below -1.
    const bool isLast = currentStage_ >= countStages(currentCampaignDic_) - 1;
    const bool isFriendRequest = currentQuest().hasObject(Quest::kIsFriendRequest);
    // The flag is still false when the last stage is completed for the first time, so that
    // completion also gives its reward. Later rounds of the same stage give none.
    if (!isFinalGoalAchieved_) {
        if (!isFriendRequest)
            EventManager::get()->applyConsequence(RHDict(currentCampaignDic_).getDictionary("consequence"));
        if (HUDLayer* hud = factoryHud())
            hud->stageCompleted();
    }

    if (isFriendRequest) {
        // A friend's request ends here without moving the campaign on, whatever the stage.
        QuestManager::get()->setQuestIsActive(false);
    } else if (isLast) {
        // Reported once, so this test must stand before the flag is set.
        if (!isFinalGoalAchieved_)
            reportStage("CAMPAIGNFINALSTAGECOMPLETED");
        setIsFinalGoalAchieved(true);
        // The stage is loaded again so that its objective keeps counting beyond the target.
        loadCurrentStage();
    } else {
        reportStage("CAMPAIGNSTAGECOMPLETED");
        incrementCurrentGoal();
    }
    markForSaving();
}

// The stage's number is appended to the id without a separator and counts from 0: stage 2 of
// "race" is reported as "race2".
void CampaignManager::reportStage(const char* event) const {
    GameManager::get()->logGameEvent(event, {{Campaign::kId, currentCampaignId_ + std::to_string(currentStage_)}});
}

void CampaignManager::setIsFinalGoalAchieved(bool achieved) {
    isFinalGoalAchieved_ = achieved;
    if (achieved)
        owePrize();
}

// What advances an objective from outside

float CampaignManager::getMultiplier() const {
    return 1 + EventManager::get()->getDiscountForItemType(currentCampaignId_, 0) / 100;
}

void CampaignManager::checkIfNeedToUpdateProgressForVariable(const std::string& eventIdentifier) {
    const Quest quest = currentQuest();
    gxLog("currentCampaignDic = %s", quest.prettyPrint().c_str());
    // Variables of another event leave the objectives alone, but the state is still marked for
    // saving.
    if (eventIdentifier == currentCampaignId_) {
        const RHDict variables = EventManager::get()->getVariableForEventIdentifier(currentCampaignId_);
        for (const QuestObjective& objective : quest.getObjectives()) {
            if (objective.getType() != OBJECTIVE_TYPE::EventVariable)
                continue;
            const int value = variables.getInt(objective.getString("variableName"));
            // The variable holds the total, so the amount is set and not added. Calling this twice
            // does no harm to the count.
            QuestManager::get()->setCurrentObjectiveAmmount(objective, value);
        }
    }
    markForSaving();
}

// The wins are scaled before they are added, so 3 wins with a multiplier of 2 count as 6 on the
// first objective.
void CampaignManager::incrementRacingObjectiveForCampaignId(const std::string& campaignId, int stage, int wins) {
    // During a pause the current quest is the player's own.
    if (isCampaignActive() && campaignId == currentCampaignId_)
        QuestManager::get()->incrementCurrentObjectiveAmmount(0, gxSaturatedInt(wins * getMultiplier()));
}

void CampaignManager::addZombieShot() {
    if (!currentCampaignDic_)
        return;
    QuestManager::get()->incrementObjectiveAmount(OBJECTIVE_TYPE::Zombies, getMultiplier());
    checkIfNeedToUpdateProgressForVariable(currentCampaignId_);
    updateCurrentCampaignMiniWindow();
}

void CampaignManager::addFriendByReferal() {
    if (!currentCampaignDic_)
        return;
    QuestManager::get()->incrementObjectiveAmount(OBJECTIVE_TYPE::Referrals, getMultiplier());
    updateCurrentCampaignMiniWindow();
}

// Progress

std::pair<int, int> CampaignManager::getCurrentProgression() const {
    int current = 0;
    int total = 0;
    for (const QuestObjective& objective : currentQuest().getObjectives()) {
        const int progress = objective.getProgress();
        // Until the final goal is achieved, surplus in one objective can't hide a lack in another:
        // 12 of 10 and 3 of 10 give 13 of 20. Afterwards the surplus counts, and the same
        // objectives give 15 of 20.
        current = gxSaturatedSum(current, isFinalGoalAchieved_ ? progress : std::min(progress, objective.getTarget()));
        total = gxSaturatedSum(total, objective.getTarget());
    }
    return {current, total};
}

// A share and not a percentage: half of the goal is 0.5. Callers must make sure that the total
// isn't 0, as getTotalProgressString does.
float CampaignManager::getCurrentProgressionPercentage() const {
    const auto [current, total] = getCurrentProgression();
    return static_cast<float>(current) / static_cast<float>(total);
}

int CampaignManager::getObjectiveAmountForCampaign(const RHDict& event, int stage) {
    return Quest(findStage(event.getDictionary(Campaign::kLoad), stage)).getObjective(0).getTarget();
}

GxArray* CampaignManager::getSelectBarDic() const {
    return Quest(currentCampaignDic_).getObjective(0).getObject<GxArray>("selectBar");
}
