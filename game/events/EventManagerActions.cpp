#include "events/EventManager.h"

#include "events/EventAction.h"
#include "ext/GxForeach.h"
#include "player/Player.h"

void EventManager::executeActions(GxArray* actions, OnlineEventWindow* window, const RHDict& actionData,
                                  GxSprite* pressed) {
    EventAction action{{}, actionData, window ? window->getEventData() : getOwnerOf(actionData), window, pressed};
    for (const GxString* text : GxForeach<GxString>(actions)) {
        action.text = text->getText();
        action.run();
    }
}

GxDictionary* EventManager::getOwnerOf(const RHDict& actionData) const {
    for (const std::string& identifier : activeEventDrivenActions_.getAllKeys()) {
        if (activeEventDrivenActions_.getArrayEx(identifier).containsObject(actionData.data()))
            return getEventForIdentifier(identifier);
    }
    // A rule whose event has just gone belongs to no other.
    return rulesOfThisCheck_.empty() ? currentOnlineEvent_.data() : nullptr;
}

void EventManager::eraseEventAction(GxDictionary* event, OnlineEventWindow* window) {
    const RHDict erased = event;
    eraseEvent(erased);
    if (!window)
        return;
    window->exitMenu();
    // Another page of it is another window.
    if (OnlineEventWindow* next = Player::get()->getCurrentOnlineEventWindow(); next && next->getEventData() == event)
        next->exitMenu();
}
