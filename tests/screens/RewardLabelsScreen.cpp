// The labels of a consequence that has everything.

#include "events/EventManager.h"
#include "ext/GxJSONConverter.h"
#include "graphics/GxLayerColor.h"
#include "probe/TestScreen.h"
#include "screens/BarePlayer.h"
#include "ui/Layout.h"

namespace {

// Has gains and costs side by side, such as fuel 7 and coins -20, and empty objects for the
// worker, the relics and the loot, so their labels must do without details.
constexpr const char* kConsequence = R"({
    "generalDemand": {"demandChange": 5}, "image": {"Safety": 2, "Luxury": -2}, "quality": {"qualityChange": 3},
    "ressources": {"coins": -20, "fuel": 7, "worker": {}, "relicPool": [{}, {}], "mysteryCard": 1,
                   "mysteryCardByData": {"nbOfItems": 2, "guaranteedLoot": [{}, {}]}}})";

// Both calls get the whole consequence, so the second one has to find the resources in it by
// itself.
GxNode* makeLabels() {
    setUpBarePlayer();
    GxDictionary* consequence = GxJSONConverter::getDictionary(kConsequence);
    GxNode* page = GxLayerColor::create({40, 70, 110, 255});
    addAt(page, EventManager::get()->getAllLabelForConsequence(consequence), {110, 60}).scale(2);
    addAt(page, EventManager::get()->getAllLabelForRessourcesConsequence(consequence), {240, 120}).scale(2);
    return page;
}

const TestScreen screen("RewardLabels", makeLabels);

} // namespace
