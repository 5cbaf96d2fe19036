/*
 * Gives the pure virtual createShopLayer a body that returns null.
 */
#include "factory/LayerBuilder.h"

#include "base/GxLog.h"

GxScene* LayerBuilder::createShopLayer() {
    GX_NOT_BUILT();
    return nullptr;
}
