#include "research/WorkerCraftingMenu.h"

#include "base/GxLog.h"

GxScene* WorkerCraftingMenu::scene() {
    GX_NOT_BUILT();
    return nullptr;
}
