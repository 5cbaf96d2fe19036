/*
 * Gives event tests a player with no coins, short ways to feed the event engine JSON and rewards,
 * and a relaunch that drops the engine's state as well.
 */
#pragma once

#include "events/EventManager.h"
#include "ext/GxJSONConverter.h"
#include "storage/SharedManager.h"
#include "support/Json.h"
#include "support/Jvm.h"
#include "support/PlayerFixture.h"

#include <gmock/gmock.h>

class EventsFixture : public PlayerFixture {
protected:
    static EventManager& events() { return *EventManager::get(); }
    static double coins() { return player().getGeneralCoinValue(); }

    /// JSON with single quotes.
    static RHDict data(const std::string& json) { return parse(json); }
    static void grant(const std::string& resources) {
        events().applyConsequence(data("{'ressources':{" + resources + "}}"));
    }

    /// Also the event engine starts anew.
    static void relaunch(double secondsAway = 0) {
        // The release comes between kill and launch, so the new run builds its EventManager from
        // saved data and not from what this process still holds.
        kill();
        SharedManager<EventManager>::release();
        Jvm::advance(secondsAway);
        launch();
    }

    EventsFixture() {
        player().setGeneralCoinValue(0);
        player().setGeneralXpValue(1); // Without any, the game isn't saved.
    }
};
