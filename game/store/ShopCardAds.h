#pragma once

#include "store/ShopCard.h"

/// Gives donuts for a video.
class ShopCardAds : public ShopCard {
public:
    static ShopCardAds* create(int number);
    void setIsNeedThisCard();
};
