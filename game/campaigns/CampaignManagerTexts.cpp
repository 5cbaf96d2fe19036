/*
 * Puts the state of the campaign into words for the screen: titles, progress, objectives and the
 * average rank. Nothing here changes the campaign. Each text has a substitute for the case that
 * there is nothing to tell, so callers can show the result as it is.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxText.h"
#include "ext/GxDecimals.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "products/CarLockManager.h"
#include "quests/Quest.h"

#include <algorithm>

namespace {

// The substitute is a fixed word and not localized, unlike the one in getLocalizedCampaignTitle.
std::string textOrNone(const RHDict& campaign, const char* key) {
    return campaign.hasObject(key) ? campaign.getString(key) : "none";
}

} // namespace

std::string CampaignManager::getCampaignId() const {
    return textOrNone(currentCampaignDic_, Campaign::kId);
}

std::string CampaignManager::getCampaignTitle() const {
    return textOrNone(currentCampaignDic_, Campaign::kTitle);
}

std::string CampaignManager::getLocalizedCampaignTitle() const {
    const RHDict campaign = currentCampaignDic_;
    return campaign.hasObject(Campaign::kTitle) ? campaign.getLocalizedString(Campaign::kTitle)
                                                : GxLocalize("msg_none");
}

std::string CampaignManager::getLocalizedCurrentCampaignName() const {
    return isCampaignStarted() ? RHDict(currentCampaignDic_).getLocalizedString(Campaign::kTitle)
                               : GxLocalize("msg_empty");
}

std::string CampaignManager::getStageProgressString() const {
    // The stage is counted from 0 but shown from 1, so the first of three reads "1/3".
    return gxFormat("%i/%i", currentStage_ + 1, countStages(currentCampaignDic_));
}

std::string CampaignManager::getCurrentProgressString() {
    const auto [current, total] = getCurrentProgression();
    return gxFormat("%i/%i", current, total);
}

std::string CampaignManager::getTotalProgressString() const {
    const auto stages = static_cast<float>(countStages(currentCampaignDic_));
    // Must come before the divisions by the number of stages.
    if (stages == 0)
        return "0" + GxLocalize("lbl_percent_sign");
    const float base = static_cast<float>(currentStage_) / stages;
    gxLog("START %f", base);
    const bool hasGoal = getCurrentProgression().second != 0;
    // A stage without a target adds nothing. Asking for the share anyway would divide by 0.
    const float share = hasGoal ? std::clamp(getCurrentProgressionPercentage(), 0.f, 1.f) : 0;
    gxLog("second %f", share);
    // Each stage has an equal part of the whole. In the second of 4 stages with 5 of 10 done, base
    // is 0.25 and share is 0.5, so 25 + 50 / 4 makes 37.5, and the cut to a whole number shows 37.
    return std::to_string(static_cast<int>(std::clamp(base * 100 + share * 100 / stages, 0.f, 100.f))) +
           GxLocalize("lbl_percent_sign");
}

// Takes the dictionary of one objective, not that of a stage.
std::string CampaignManager::getLocalizedCampaignObjectiveStringForDic(const RHDict& data) const {
    const QuestObjective objective = data;
    // Beyond the goal the target is left out: 7 of 10 reads "7/10", 10 reads "10/10" and 12 reads
    // just "12".
    const bool isBeyondGoal = objective.getProgress() > objective.getTarget();
    const std::string count = isBeyondGoal ? std::to_string(objective.getProgress())
                                           : gxFormat("%i/%i", objective.getProgress(), objective.getTarget());
    switch (objective.getType()) {
    case OBJECTIVE_TYPE::ProductsOfModel:
        return count + ' ' + CarLockManager::get()->getLocalizedCarNameForIndex(objective.getObjectIndex())->getText();
    case OBJECTIVE_TYPE::Zombies:
        return count + ' ' + GxLocalize("msg_campaign_zombies_postfix");
    case OBJECTIVE_TYPE::Referrals:
        // The plural follows the target and not the progress, and its "s" is added to the text in
        // every language.
        return count + ' ' + GxLocalize("msg_campaign_referral_postfix") + (objective.getTarget() >= 2 ? "s" : "");
    case OBJECTIVE_TYPE::None:
    case OBJECTIVE_TYPE::EventVariable:
        return count;
    default:
        // Objectives of other types have no text here. A new type needs its own case, or its line
        // stays empty.
        return {};
    }
}

std::string CampaignManager::getLocalizedCurrentCampaignObjectiveString(int objectiveIndex) const {
    const Quest stage = getCurrentStageData();
    // A stage can have fewer objectives than the screen asks for.
    if (objectiveIndex >= stage.getArrayEx(Quest::kObjectives).count())
        return GxLocalize("msg_empty");
    return getLocalizedCampaignObjectiveStringForDic(stage.getObjective(objectiveIndex));
}

std::string CampaignManager::getAverageRankings() const {
    const int count = RHArray(allEventHistory_).count();
    // An empty history has no average, and the division below needs at least one entry.
    if (count == 0)
        return "???";
    float sum = 0;
    for (const RHDict entry : GxForeach<GxDictionary>(allEventHistory_))
        sum += static_cast<float>(entry.getInt(kRank));
    const float average = sum / static_cast<float>(count);
    // Ranks 1 and 4 give 2.5 with one decimal. From 100 on the decimals are dropped.
    return gxDecimalText(average, average < 100 ? 1 : 0);
}
