#pragma once

#include "scene/GxNode.h"

/// The general modal prompt and its prepared variants.
class EventPrompt : public GxNode {
public:
    static EventPrompt* createNewFeatureCrafting();
    static EventPrompt* createNewFeatureRestRoom();
    static EventPrompt* createForGetMoreCash();
    static EventPrompt* createForNoMoreDonuts();
    static EventPrompt* createForTimeHasChanged();
    static EventPrompt* createForNoInternet();
    static EventPrompt* createForExitGame();
};
