#include "research/ShopCardRecipe.h"

#include "research/WorkerCraftingMenu.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"

ShopCardRecipe* ShopCardRecipe::create(WorkerCraftingMenu* menu, Recipe* recipe) {
    return gxCreate<ShopCardRecipe>(menu, recipe);
}

bool ShopCardRecipe::init(WorkerCraftingMenu* menu, Recipe* recipe) {
    return RecipeCard::init(menu, recipe, kOwnership | kRarityBelow);
}

void ShopCardRecipe::displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) {
    initBuyButton();
    RecipeCard::displayConfirmationButtonWithSender(sender, selector);
}

bool ShopCardRecipe::hasBeenSelected(RHMenuInterface* sender) {
    const GxPointer<ShopCardRecipe> keptAlive = this;
    if (sender)
        sender->exitMenu(); // First, so that a new menu takes the GUI level that it frees.
    if (!menu_) {
        GxScene* scene = WorkerCraftingMenu::scene();
        menu_ = dynamic_cast<WorkerCraftingMenu*>(scene->getChildAt(0));
        GxDirector::get()->pushScene(scene);
    }
    menu_->setSelectedRecipe(recipe_);
    return true;
}
