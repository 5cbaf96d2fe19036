/*
 * A donut pack card: the pool, the delivery and the burst are its own, the tap is handled by
 * ShopCardEnergy.
 */
#pragma once

#include "store/ShopCardEnergy.h"

class ShopCardDonuts : public ShopCardEnergy {
public:
    /// Packs count from 1.
    static ShopCardDonuts* create(int packNumber);
    static RHArray getPool();

    ShopCardDonuts();
    using ShopCardEnergy::init;
    bool init(int packNumber);

private:
    void deliver() override;
    GxNode* createBurst() const override;
};
