/*
 * No cash card is made here: past GX_NOT_BUILT, create has just null to return.
 */
#include "store/ShopCardCash.h"

#include "base/GxLog.h"

ShopCardCash* ShopCardCash::create(int packNumber) {
    GX_NOT_BUILT();
    return {};
}

void ShopCardCash::setIsNeedThisItemCard() {
    GX_NOT_BUILT();
}
