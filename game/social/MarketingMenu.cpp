#include "social/MarketingMenu.h"

#include "base/GxLog.h"

GxScene* MarketingMenu::scene() {
    GX_NOT_BUILT();
    return nullptr;
}
