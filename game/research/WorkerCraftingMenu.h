#pragma once

#include "scene/GxLayer.h"

class GxScene;
class Recipe;

/// The screen on which workers are crafted from recipes.
class WorkerCraftingMenu : public GxLayer {
public:
    static GxScene* scene();
    void resetRecipeList();
    void setSelectedRecipe(Recipe* recipe);
};
