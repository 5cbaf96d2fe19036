#pragma once

#include "research/RecipeCard.h"

/// The card that offers a recipe in other windows, and leads to it in the crafting menu.
class ShopCardRecipe : public RecipeCard {
public:
    /// The menu may be null.
    static ShopCardRecipe* create(WorkerCraftingMenu* menu, Recipe* recipe);
    using RecipeCard::init;
    bool init(WorkerCraftingMenu* menu, Recipe* recipe);

    void displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) override;
    bool hasBeenSelected(RHMenuInterface* sender) override;
};
