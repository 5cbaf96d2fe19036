#pragma once

#include "events/OnlineEventWindow.h"
#include "graphics/GxSprite.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// One text of an action list, such as "openLiveEvent:rodeo", with all that its effect may use (docs/events.md).
struct EventAction {
    std::string text;
    /// The button, rule or offer: it holds the parameters.
    RHDict data;
    /// The event that these belong to.
    RHDict event;
    // Both may be null.
    GxPointer<OnlineEventWindow> window;
    GxPointer<GxSprite> pressed;
    /// It stands in the consequence of another action.
    bool isNested = false;

    /// Has the effect of every keyword that matches.
    void run() const;

    /// What stands between the first and the second colon.
    std::optional<std::string> argument() const;
    /// All that follows the first colon.
    std::string tail() const { return text.substr(text.find(':') + 1); }
    RHDict consequence() const { return data.getDictionary("consequence"); }
    /// The card that carries the pressed sprite, if it is of that kind.
    template <class Card>
    Card* pressedCard() const {
        return pressed ? dynamic_cast<Card*>(pressed->getParent()) : nullptr;
    }
    void closeWindow() const {
        if (window)
            window->exitMenu();
    }
};

struct ActionKeyword {
    using Effect = void (*)(const EventAction&);
    enum Flags {
        /// Else the whole text must be the name.
        kPrefix = 1,
        kAnywhere = 2,
        kNeedsWindow = 4,
        kClosesWindowFirst = 8,
        kClosesWindowAfter = 16,
        /// It takes effect after the data's "eventToReport" and "finishTutorial", not before.
        kLate = 32,
    };

    std::string_view name;
    /// Null when the flags say it all.
    Effect effect;
    int flags = 0;
};

// The vocabulary, each part in a source file of its own.
const std::vector<ActionKeyword>& getPageKeywords();
const std::vector<ActionKeyword>& getGameKeywords();
const std::vector<ActionKeyword>& getOnlineKeywords();
