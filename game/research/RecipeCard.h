#pragma once

#include "app/FrameBufferOwner.h"
#include "research/Recipe.h"
#include "store/ShopCard.h"

class WorkerCraftingMenu;

/// A recipe in the look of the store's worker cards. It shows the roster as it was when the card was made.
class RecipeCard : public ShopCard, public FrameBufferOwner {
public:
    Recipe* getRecipe() const { return recipe_; }
    void refreshTexture() override { updateWorkerSprite(); }

protected:
    enum Feature { kOwnership = 1, kBuyButton = 2, kRarityBelow = 4, kRarityAbove = 8, kNewMark = 32 };

    using ShopCard::init;
    /// The menu may be null.
    bool init(WorkerCraftingMenu* menu, Recipe* recipe, int features);
    void initBuyButton();

    GxPointer<Recipe> recipe_;
    GxWeakRef<WorkerCraftingMenu> menu_;
    GxWeakRef<GxNode> newLabel_;

private:
    void addCaptions(int features);
    void updateWorkerSprite();
    void addOwnership();

    GxWeakRef<GxSprite> workerSprite_;
    GxWeakRef<GxNode> hammer_;
};

/// A card of the crafting menu's row.
class SelectableRecipeCard : public RecipeCard {
public:
    static SelectableRecipeCard* create(WorkerCraftingMenu* menu, Recipe* recipe);
    using RecipeCard::init;
    bool init(WorkerCraftingMenu* menu, Recipe* recipe);

    bool hasBeenSelected(RHMenuInterface* sender) override;
    void hasBeenUnselected() { setScale(1); }
};

/// The card with the price, in the window of a recipe's details.
class StartCraftingCard : public RecipeCard {
public:
    static StartCraftingCard* create(WorkerCraftingMenu* menu, Recipe* recipe);
    using RecipeCard::init;
    bool init(WorkerCraftingMenu* menu, Recipe* recipe);

    bool hasBeenSelected(RHMenuInterface* sender) override;
};
