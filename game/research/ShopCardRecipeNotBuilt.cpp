#include "research/ShopCardRecipe.h"

#include "base/GxLog.h"

ShopCardRecipe* ShopCardRecipe::create(WorkerCraftingMenu* menu, Recipe* recipe) {
    GX_NOT_BUILT();
    return {};
}
