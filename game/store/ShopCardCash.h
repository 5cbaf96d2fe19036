#pragma once

#include "store/ShopCardInterface.h"

/// The store's card of a cash pack or of the special offer.
class ShopCardCash : public ShopCardPurchaseInterface {
public:
    /// Packs count from 1.
    static ShopCardCash* create(int packNumber);
    void setIsNeedThisItemCard();
};
