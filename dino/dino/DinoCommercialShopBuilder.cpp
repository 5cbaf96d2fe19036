#include "dino/DinoCommercialShopBuilder.h"

#include "base/GxLog.h"

CommercialShop* DinoCommercialShopBuilder::createCommercialShop(int modelIndex, bool flag) {
    GX_NOT_BUILT();
    return nullptr;
}

CommercialEmptyLot* DinoCommercialShopBuilder::createCommercialEmptyLot() {
    GX_NOT_BUILT();
    return nullptr;
}
