/*
 * Tells a script whether a recipe is being crafted, and lets it make the crafting manager load its
 * data again.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "research/WorkerCraftingManager.h"

namespace {

const PlayValue crafting("crafting",
                         [] { return WorkerCraftingManager::get()->getCurrentCraftingRecipe() != nullptr; });
const PlayGift recipeReload("recipeReload", [] { WorkerCraftingManager::get()->loadGameData(); });

} // namespace
