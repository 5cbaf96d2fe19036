#include "research/WorkerCraftingMenu.h"

#include "base/GxLog.h"

void WorkerCraftingMenu::resetRecipeList() {
    GX_NOT_BUILT();
}
