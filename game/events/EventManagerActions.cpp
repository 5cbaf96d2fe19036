/*
 * Runs a list of action texts through one reused EventAction, and erases an event together with
 * the menus that show it.
 */
#include "events/EventManager.h"

#include "events/EventAction.h"
#include "ext/GxForeach.h"
#include "player/Player.h"

void EventManager::executeActions(GxArray* actions, const RHDict& event, const RHDict& actionData,
                                  OnlineEventWindow* window, GxSprite* pressed) {
    EventAction action{{}, actionData, event, window, pressed};
    for (const GxString* text : GxForeach<GxString>(actions)) {
        action.text = text->getText();
        action.run();
    }
}

void EventManager::eraseEventAction(GxDictionary* event, OnlineEventWindow* window) {
    // Holds the event through eraseEvent, because its address is still compared with the open
    // window's event below.
    const RHDict erased = event;
    eraseEvent(erased);
    if (!window)
        return;
    window->exitMenu();
    // Another page of it is another window.
    if (OnlineEventWindow* next = Player::get()->getCurrentOnlineEventWindow(); next && next->getEventData() == event)
        next->exitMenu();
}
