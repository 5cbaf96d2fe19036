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

int CarShopLayer::getActiveCategory() const {
    GX_NOT_BUILT();
    return 0;
}

void CarShopLayer::callLoadNewCategory() {
    GX_NOT_BUILT();
}

void CarShopLayer::updateTips() {
    GX_NOT_BUILT();
}

void CarShopLayer::updateShopCard(int category) {
    GX_NOT_BUILT();
}
