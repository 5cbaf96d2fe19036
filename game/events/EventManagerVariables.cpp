/*
 * Keeps the numeric variables of each event and applies the changes that events ask for. They lie
 * two levels deep in allEventVariable_, first by event identifier and then under one fixed key,
 * and missing levels are created on the way. A change is a text of operation, name and operand,
 * which is applied to the stored number. Afterwards the campaign is told and a save is requested.
 */
#include "events/EventManager.h"

#include "campaigns/CampaignManager.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "quests/Quest.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

namespace {

constexpr const char* kVariablesKey = "currentVariable";
constexpr const char* kNamelessEvent = "tempIdentifier";

// A change is matched by its prefix. None of these begins another, so at most one operation
// applies, and a text with an unknown one changes nothing. Dividing by 0 leaves the value as it
// was.
const struct Operation {
    const char* prefix;
    float (*apply)(float current, float operand);
} kOperations[] = {
    {"set", [](float, float operand) { return operand; }},
    {"add", [](float current, float operand) { return current + operand; }},
    {"sub", [](float current, float operand) { return current - operand; }},
    {"mul", [](float current, float operand) { return current * operand; }},
    {"div", [](float current, float operand) { return operand == 0 ? current : current / operand; }},
};

/// Beyond the range it is the nearest limit; what isn't a number gives 0.
float toFinite(double value) {
    // Clamped before the cast, because converting a double beyond the range of float is undefined.
    return std::isnan(value) ? 0 : static_cast<float>(std::clamp<double>(value, -FLT_MAX, FLT_MAX));
}

void applyChange(const RHDict& variables, const std::string& change) {
    // With 10 stored under "points", "add:points:5" gives 15. Fewer than three parts are ignored,
    // and so is whatever follows the third.
    const std::vector<std::string> parts = StringUtils::split(change, ':');
    if (parts.size() < 3)
        return;
    for (const Operation& operation : kOperations) {
        if (!StringUtils::hasPrefix(change, operation.prefix))
            continue;
        const float current = toFinite(variables.getDouble(parts[1]));
        // Both the operand and the result are made finite, so that an overflow or an unreadable
        // number is never stored and passed on to later changes.
        variables.setDouble(parts[1], toFinite(operation.apply(current, toFinite(StringUtils::parseDouble(parts[2])))));
    }
}

/// Past its final goal a campaign counts on from the progress that it has reached.
void raiseToCampaignProgress(const RHDict& variables, const std::string& identifier) {
    const CampaignManager& campaigns = *CampaignManager::get();
    if (!campaigns.isFinalGoalAchieved() || campaigns.getCurrentCampaignId() != identifier)
        return;
    const QuestObjective objective = Quest(campaigns.getCurrentCampaignDic()).getObjective(0);
    const int progress = objective.getProgress();
    gxLog("finalStageProgress %i", progress);
    const std::string name = objective.getString("variableName");
    // The value is only ever raised: with 9 stored and a progress of 12 it becomes 12, while 15
    // stays 15.
    if (objective.getType() == OBJECTIVE_TYPE::EventVariable && variables.getInt(name) < progress)
        variables.setInt(name, progress);
}

/// Stores a new one when it is missing.
RHDict dictionaryIn(const RHDict& parent, const std::string& key) {
    if (!parent.hasDictionary(key))
        parent.setDictionary(key, RHDict::create());
    // What is returned belongs to the parent, so changes made to it are saved along with it.
    return parent.getDictionary(key);
}

} // namespace

GxDictionary* EventManager::getVariableForEventIdentifier(const std::string& identifier) {
    if (!allEventVariable_)
        allEventVariable_ = GxDictionary::create();
    // Without an identifier the variables go to one shared entry.
    const RHDict entry = dictionaryIn(allEventVariable_, identifier.empty() ? kNamelessEvent : identifier);
    return dictionaryIn(entry, kVariablesKey);
}

GxDictionary* EventManager::getCurrentEventVariable() {
    return getVariableForEventIdentifier(getCurrentEventIdentifier());
}

void EventManager::applyChangeVariableForEventIdentifier(const std::string& identifier, const RHDict& changes) {
    const RHDict variables = getVariableForEventIdentifier(identifier);
    // Before the changes, so that they count on from the progress: raised to 12, an "add" of 1
    // gives 13.
    raiseToCampaignProgress(variables, identifier);
    for (const GxString* change : GxForeach<GxString>(changes.getArray("changeVariable")))
        applyChange(variables, change->getText());
    // Has to follow the changes, as it is meant to see the new values.
    CampaignManager::get()->checkIfNeedToUpdateProgressForVariable(identifier);
    Player::get()->setShallSaveEventData(true);
}
