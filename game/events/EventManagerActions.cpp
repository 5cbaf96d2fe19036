#include "events/EventManager.h"

#include "events/EventOrigin.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "player/Player.h"

namespace {

constexpr const char* kApplyConsequence = "applyConsequence";

struct ActionContext {
    GxPointer<OnlineEventWindow> window;
    RHDict data;
    bool isNested = false;
};

void executeAction(const std::string& action, const ActionContext& context);

void applyConsequenceOf(const ActionContext& context) {
    const RHDict consequence = context.data.getDictionary("consequence");
    EventManager::get()->applyConsequence(consequence);
    if (!context.window)
        return;
    context.window->actionApplyConsequence(context.data);

    // A nested "applyConsequence" would find the same list again, without end.
    const std::string nested = consequence.getString("actions");
    if (context.isNested || nested.empty() || !Player::get()->mustBeGroups(consequence.getString("mustBeGroups")))
        return;
    for (const std::string& action : StringUtils::split(nested, ','))
        executeAction(action, {context.window, context.data, /*isNested*/ true});
}

/// Every action passes through here, so that none gets round the check of its origin.
void executeAction(const std::string& action, const ActionContext& context) {
    if (!EventOrigin::allows(context.data, action))
        return gxLogError("Event action refused: %s", action.c_str());
    gxLog("Event action: %s", action.c_str());
    if (action == kApplyConsequence)
        applyConsequenceOf(context);
    GX_NOT_BUILT(); // The other actions, "eventToReport" and "finishTutorial".
}

} // namespace

void EventManager::executeActions(GxArray* actions, OnlineEventWindow* window, const RHDict& actionData,
                                  GxSprite* pressed) {
    currentEventWindow_ = window;
    for (const GxString* action : GxForeach<GxString>(actions))
        executeAction(action->getCString(), {window, actionData});
}
