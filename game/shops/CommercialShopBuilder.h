#pragma once

#include "ext/QVNSingleton.h"

class CommercialEmptyLot;
class CommercialShop;

/// Makes the edition's shops. Each takes its own place at the end of the street.
class CommercialShopBuilder : public QVNSingleton<CommercialShopBuilder> {
public:
    virtual ~CommercialShopBuilder() = default;

    virtual CommercialShop* createCommercialShop(int modelIndex, bool flag);
    virtual CommercialEmptyLot* createCommercialEmptyLot();
};
