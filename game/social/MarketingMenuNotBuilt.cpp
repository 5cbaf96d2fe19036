/*
 * Defines three members whose bodies only invoke `GX_NOT_BUILT`, with `scene` returning null.
 */
#include "social/MarketingMenu.h"

#include "base/GxLog.h"

GxScene* MarketingMenu::scene() {
    GX_NOT_BUILT();
    return {};
}

void MarketingMenu::refreshAllButton() {
    GX_NOT_BUILT();
}

void MarketingMenu::refreshAllNotification() {
    GX_NOT_BUILT();
}
