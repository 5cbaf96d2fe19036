/*
 * A fuel pack card: the pool, the delivery and the burst are its own, the tap is handled by
 * ShopCardEnergy.
 */
#pragma once

#include "store/ShopCardEnergy.h"

class ShopCardFuel : public ShopCardEnergy {
public:
    /// Packs count from 1.
    static ShopCardFuel* create(int packNumber);
    static RHArray getPool();

    ShopCardFuel();
    using ShopCardEnergy::init;
    bool init(int packNumber);

private:
    void deliver() override;
    GxNode* createBurst() const override;
};
