#include "dino/store/DinoShopLayer.h"

#include "base/GxLog.h"

std::string DinoShopLayer::getCategoryString(int category) {
    GX_NOT_BUILT();
    return std::to_string(category);
}

GxScene* DinoShopLayer::scene() {
    GX_NOT_BUILT();
    return nullptr;
}
