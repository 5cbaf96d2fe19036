#include "brand/BrandManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

BrandManager* BrandManager::get() {
    return SharedManager<BrandManager>::get();
}

std::string BrandManager::getBrandName() const {
    GX_NOT_BUILT();
    return {};
}

void BrandManager::saveData() {
    GX_NOT_BUILT();
}

void BrandManager::loadData() {
    GX_NOT_BUILT();
}

GxSprite* BrandManager::getRetainedBrandLogo(int width, int height) {
    GX_NOT_BUILT();
    return nullptr;
}

int BrandManager::getCountPaintColors() const {
    GX_NOT_BUILT();
    return 0;
}
