#pragma once

#include "ext/QVNSingleton.h"

class CommercialShop;

/// Makes the edition's shops.
class CommercialShopBuilder : public QVNSingleton<CommercialShopBuilder> {
public:
    virtual ~CommercialShopBuilder() = default;

    /// The new shop adds itself to the player's commercial line.
    virtual CommercialShop* createCommercialShop(int modelIndex, bool flag);
};
