/*
 * Both mystery overloads are overridden together, so neither falls back to the base builder's
 * card.
 */
#pragma once

#include "store/ShopCardBuilder.h"

class DinoShopCardBuilder : public ShopCardBuilder {
public:
    ShopCardMystery* createShopCardMystery(int index) override;
    ShopCardMystery* createShopCardMystery(GxDictionary* data) override;
    ShopCardCar* createShopCardCar(int carIndex) override;
};
