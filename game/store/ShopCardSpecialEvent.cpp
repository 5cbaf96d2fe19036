/*
 * Builds a card from a single picture, with no price or buy button.
 */
#include "store/ShopCardSpecialEvent.h"

ShopCardSpecialEvent* ShopCardSpecialEvent::create() {
    return gxCreate<ShopCardSpecialEvent>();
}

bool ShopCardSpecialEvent::init() {
    addFrame("specialEventCard.png");
    return true;
}
