#pragma once

#include "store/ShopCardPack.h"

/// Sells a pack of coins, as often as it is tapped.
class ShopCardCoins : public ShopCardPack {
public:
    /// Packs count from 1.
    static ShopCardCoins* create(int packNumber);
    using ShopCardPack::init;
    bool init(int packNumber);

    bool hasBeenSelected(RHMenuInterface* menu) override;
};
