#include "brand/BrandManager.h"

#include "base/GxLog.h"

BrandManager* BrandManager::get() {
    static auto* instance = new BrandManager();
    return instance;
}

std::string BrandManager::getBrandName() const {
    GX_NOT_BUILT();
    return {};
}
