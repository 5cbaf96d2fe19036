#include "store/CarShopLayer.h"

#include "base/GxLog.h"

void CarShopLayer::setActiveCategory(int category) {
    GX_NOT_BUILT();
}

void CarShopLayer::updateRewardedButton() {
    GX_NOT_BUILT();
}

bool CarShopLayer::getScrollBarNodeIsLocked() const {
    GX_NOT_BUILT();
    return false;
}
