#include "shops/CommercialShopBuilder.h"

#include "base/GxLog.h"

CommercialShop* CommercialShopBuilder::createCommercialShop(int modelIndex, bool flag) {
    GX_NOT_BUILT();
    return nullptr;
}
