#pragma once

#include "factory/HUDLayer.h"
#include "probe/evening/Evening.h"
#include "store/StoreCategory.h"

/// The ways that many errands share.
namespace evening {

/// Scrolls the factory until that place of the node is well within the screen.
void lookAt(const GxNode* node, GxPoint place = {});
/// A touch there would press one of the factory's own buttons.
bool isUnderButtons(GxPoint place);
/// Opens the action menu and taps that button of it.
void openMenu(HUDLayer::MenuSlot slot);
/// From the factory, or within the store: rolls its tabs to that one.
void openStore(StoreCategory category);
/// Tabs count from 1.
void rollStoreTo(int tab);

/// Drags a row of cards from its start until `find` gives one that is within reach, and gives up at the row's end.
GxWeakRef<GxNode> browse(const std::function<GxNode*()>& find);

template <class Card, class Test>
GxWeakRef<GxNode> browseFor(const Test& isWanted) {
    return browse([&] { return first<Card>(isWanted); });
}

/// Of the next worker of that model; 0 when the store has none for coins.
int priceOfWorker(int model);
void hire(int model);

std::vector<int> allSpecies();
bool isUnlocked(int species);
int countOnLine(int species);
/// For a dinosaur, a building site or a chest.
bool isAnybodyFreeFor(GxNode* work);
/// The species that the running quest still asks for; 0 without one.
int orderedSpecies();
/// The coins that he can spend and still keep the line busy.
double spareCoins();
/// What he lays aside for the next research, so that the laboratory needn't wait; 0 when it costs as much as an egg.
int researchFund();

} // namespace evening
