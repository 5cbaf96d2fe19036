#pragma once

#include "store/ShopCardPack.h"

/// Sells a pack of what also refills by itself: donuts or fuel. After a purchase it rests for a second.
class ShopCardEnergy : public ShopCardPack {
public:
    /// Such a card sells its pack once, and then closes the menu that selected it.
    void setIsNeedThisCard() { isNeedThisCard_ = true; }
    bool hasBeenSelected(RHMenuInterface* menu) override;

protected:
    struct Goods {
        /// For discounts.
        const char* itemType;
        const char* symbol;
        // For analytics
        const char* use;
        const char* itemPrefix;
    };

    explicit ShopCardEnergy(const Goods& goods) : goods_(goods) {}
    bool initPack(const RHArray& pool, int packNumber);

private:
    virtual void deliver() = 0;
    virtual GxNode* createBurst() const = 0;

    Goods goods_;
    bool isNeedThisCard_ = false;
};
