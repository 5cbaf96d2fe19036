/*
 * Makes shops and empty lots through their own create methods; both methods are virtual, so a
 * subclass can substitute others.
 */
#include "shops/CommercialShopBuilder.h"

#include "shops/CommercialEmptyLot.h"
#include "shops/CommercialShop.h"

CommercialShop* CommercialShopBuilder::createCommercialShop(int modelIndex, bool flag) {
    return CommercialShop::create(modelIndex, flag);
}

CommercialEmptyLot* CommercialShopBuilder::createCommercialEmptyLot() {
    return CommercialEmptyLot::create();
}
