/*
 * No gacha card is made here: past GX_NOT_BUILT, create has just null to return.
 */
#include "store/ShopCardGacha.h"

#include "base/GxLog.h"

ShopCardGacha* ShopCardGacha::create(Gacha* machine) {
    GX_NOT_BUILT();
    return {};
}
