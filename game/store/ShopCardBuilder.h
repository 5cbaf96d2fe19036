/*
 * Lets the store ask for mystery and car cards without naming their concrete classes; the subclass
 * behind the singleton decides what is made.
 */
#pragma once

#include "ext/QVNSingleton.h"

class GxDictionary;
class ShopCardCar;
class ShopCardMystery;

/// Makes the store's cards that differ between editions.
class ShopCardBuilder : public QVNSingleton<ShopCardBuilder> {
public:
    virtual ~ShopCardBuilder() = default;

    virtual ShopCardMystery* createShopCardMystery(int index) = 0;
    virtual ShopCardMystery* createShopCardMystery(GxDictionary* data) = 0;
    virtual ShopCardCar* createShopCardCar(int carIndex) = 0;
};
