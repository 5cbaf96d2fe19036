/*
 * Defines the factory without the card behind it, so callers get null.
 */
#include "store/ShopCardWorld.h"

#include "base/GxLog.h"

ShopCardWorld* ShopCardWorld::createForWorld(int world) {
    GX_NOT_BUILT();
    return {};
}
