/*
 * Fills the base builder's two hooks with the dinosaur edition's shop and empty lot, passing the
 * shop's arguments on unchanged.
 */
#include "dino/DinoCommercialShopBuilder.h"

#include "dino/shops/DinoCommercialEmptyLot.h"
#include "dino/shops/DinoCommercialShop.h"

CommercialShop* DinoCommercialShopBuilder::createCommercialShop(int modelIndex, bool flag) {
    return DinoCommercialShop::create(modelIndex, flag);
}

CommercialEmptyLot* DinoCommercialShopBuilder::createCommercialEmptyLot() {
    return DinoCommercialEmptyLot::create();
}
