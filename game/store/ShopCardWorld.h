#pragma once

#include "store/ShopCard.h"

/// The card that opens a world of the dungeon.
class ShopCardWorld : public ShopCard {
public:
    static ShopCardWorld* createForWorld(int world);
};
