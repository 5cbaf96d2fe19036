#pragma once

#include "store/ShopCard.h"

class Recipe;
class WorkerCraftingMenu;

/// The card that offers a recipe outside the crafting menu.
class ShopCardRecipe : public ShopCard {
public:
    /// The menu may be null.
    static ShopCardRecipe* create(WorkerCraftingMenu* menu, Recipe* recipe);
};
