#pragma once

#include "store/ShopCard.h"

/// The card for what only a special event gives.
class ShopCardSpecialEvent : public ShopCard {
public:
    static ShopCardSpecialEvent* create();
};
