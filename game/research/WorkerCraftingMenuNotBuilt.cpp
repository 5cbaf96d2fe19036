/*
 * Bodies for two menu methods that only call GX_NOT_BUILT.
 */
#include "research/WorkerCraftingMenu.h"

#include "base/GxLog.h"

void WorkerCraftingMenu::resetRecipeList() {
    GX_NOT_BUILT();
}

void WorkerCraftingMenu::setSelectedRecipe(Recipe* recipe) {
    GX_NOT_BUILT();
}
