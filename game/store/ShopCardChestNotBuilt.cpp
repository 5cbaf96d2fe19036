/*
 * No chest card is made here: past GX_NOT_BUILT, create has just null to return.
 */
#include "store/ShopCardChest.h"

#include "base/GxLog.h"

ShopCardChest* ShopCardChest::create(int chestNumber) {
    GX_NOT_BUILT();
    return {};
}
