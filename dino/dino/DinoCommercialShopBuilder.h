/*
 * Lets code that knows just CommercialShopBuilder receive dinosaur shops and lots.
 */
#pragma once

#include "shops/CommercialShopBuilder.h"

class DinoCommercialShopBuilder : public CommercialShopBuilder {
public:
    CommercialShop* createCommercialShop(int modelIndex, bool flag) override;
    CommercialEmptyLot* createCommercialEmptyLot() override;
};
