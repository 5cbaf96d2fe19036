#pragma once

#include "store/ShopCard.h"

/// A mystery card of the player, or an offer of new ones.
class ShopCardMystery : public ShopCard {
public:
    static constexpr int kOneCardOffer = 0;
    static constexpr int kSixCardOffer = -1;

    static ShopCardMystery* createForNeed(int needType);
    void setIndexInsideMysteryCardPool(int position);
    void checkIsRevealed();
    void setAsRecruitNewPlayer();
};
