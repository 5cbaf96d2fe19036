#include "products/CarLockManager.h"

#include "base/GxLog.h"

CarLockManager* CarLockManager::get() {
    static auto* instance = new CarLockManager();
    return instance;
}

GxDictionary* CarLockManager::getPaintColor() const {
    GX_NOT_BUILT();
    return nullptr;
}

int CarLockManager::getMenuColorIndexForCarIndex(int carIndex) {
    GX_NOT_BUILT();
    return 0;
}
