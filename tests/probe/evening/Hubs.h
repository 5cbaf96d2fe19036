#pragma once

#include "probe/evening/Ways.h"

/// The ways into the laboratory and the missions, whose cards lead to the side modes.
namespace evening {

/// The action menu has their buttons.
bool hubsAreOpen();
/// The missions have a card for that published event.
bool isAmongMissions(const std::string& event);

// Each opens the hub, and taps the card with that title.
void openLaboratory(const std::string& card);
void openMission(const std::string& card);
/// An event's page that has just opened.
void readPage();

/// Drags an upright list until that card is near the middle, or the list ends.
void scrollTo(const GxWeakRef<GxNode>& card);

/// The text stands on the node, or on a part of it.
bool bears(const GxNode& node, const std::string& text);

template <class Card>
Card* cardWith(const std::string& text) {
    return first<Card>([&](const Card& card) { return bears(card, text); });
}

} // namespace evening
