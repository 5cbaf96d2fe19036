#include "dino/collection/DinoCollectionLayer.h"

#include "base/GxLog.h"

GxScene* DinoCollectionLayer::scene() {
    GX_NOT_BUILT();
    return nullptr;
}
