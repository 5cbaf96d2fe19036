#pragma once

#include "store/ShopCard.h"

class Gacha;

/// The card of a gacha machine.
class ShopCardGacha : public ShopCard {
public:
    static ShopCardGacha* create(Gacha* machine);
};
