#include "events/EventManager.h"

#include "ext/GxForeach.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kTriggeredKey = "allreadyTriggered";

/// A rule with a delay uses up its turn, whether or not it then runs.
bool takeTurn(const RHDict& rule) {
    if (rule.getString("checkDelay") == "eventDriven")
        return true;
    const double now = std::floor(PlatformInterface::getCurrentTime());
    const double last = rule.getDouble("lastCheckTime");
    if (last > now) // A clock that was ahead was put right.
        rule.setDouble("lastCheckTime", now);
    if (last + rule.getInt("checkDelay") > now)
        return false;
    rule.setDouble("lastCheckTime", now);
    Player::get()->setShallSaveEventData(true);
    return true;
}

bool isSpent(const RHDict& rule) {
    return rule.getBool("triggerOnlyOnce", true) && rule.getBool(kTriggeredKey);
}

} // namespace

void EventManager::checkAllEventDrivenAction() {
    // The reward of a rule asks for the next check: it may have made another one come true.
    mustCheckRulesAgain_ = true;
    if (!rulesOfThisCheck_.empty())
        return;
    while (std::exchange(mustCheckRulesAgain_, false)) {
        for (const std::string& identifier : activeEventDrivenActions_.getAllKeys())
            checkEventDrivenActionForEvent(identifier);
    }
    rulesOfThisCheck_.clear();
}

void EventManager::checkEventDrivenActionForEvent(const std::string& identifier) {
    for (const RHDict rule : GxForeach<GxDictionary>(activeEventDrivenActions_.getArray(identifier))) {
        const bool hasRun = std::count(rulesOfThisCheck_.begin(), rulesOfThisCheck_.end(), rule.data()) > 0;
        if (!hasRun && takeTurn(rule) && isDataForCurrentUser(rule.getDictionary("conditions")) && !isSpent(rule))
            runRule(rule, getEventForIdentifier(identifier));
    }
}

void EventManager::runRule(const RHDict& rule, const RHDict& event) {
    rule.setBool(kTriggeredKey, true);
    Player::get()->setShallSaveEventData(true);
    rulesOfThisCheck_.emplace_back(rule.data());
    GxArray* actions = GxArray::createWithArray(rule.getArray("actions"));
    actions->addObject(rule.getGxString("action"));
    executeActions(actions, event, rule);
}
