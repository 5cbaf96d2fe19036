/*
 * Defines the factory without the card behind it, so callers get null.
 */
#include "store/ShopCardSpecialEvent.h"

#include "base/GxLog.h"

ShopCardSpecialEvent* ShopCardSpecialEvent::create() {
    GX_NOT_BUILT();
    return {};
}
