/*
 * Meets both video card calls with GX_NOT_BUILT; creation yields null.
 */
#include "store/ShopCardAds.h"

#include "base/GxLog.h"

ShopCardAds* ShopCardAds::create(int number) {
    GX_NOT_BUILT();
    return {};
}

void ShopCardAds::setIsNeedThisCard() {
    GX_NOT_BUILT();
}
