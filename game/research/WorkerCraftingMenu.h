#pragma once

#include "scene/GxLayer.h"

class GxScene;

/// The screen on which workers are crafted from recipes.
class WorkerCraftingMenu : public GxLayer {
public:
    static GxScene* scene();
    void resetRecipeList();
};
