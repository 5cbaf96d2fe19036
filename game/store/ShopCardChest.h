#pragma once

#include "store/ShopCard.h"

/// Sells a treasure chest.
class ShopCardChest : public ShopCard {
public:
    static ShopCardChest* create(int chestNumber);
};
