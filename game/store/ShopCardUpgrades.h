#pragma once

#include "store/ShopCardPack.h"

/// Sells a larger donut bar, and fills it. The price rises with the upgrades that the player has.
class ShopCardUpgrades : public ShopCardPack {
public:
    /// Upgrades count from 1.
    static ShopCardUpgrades* create(int upgradeNumber);
    using ShopCardPack::init;
    bool init(int upgradeNumber);

    bool hasBeenSelected(RHMenuInterface* menu) override;

private:
    void showNextPrice();
    void enlargeDonutBar() const;
};
