#include "gacha/GachaManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

GachaManager* GachaManager::get() {
    return SharedManager<GachaManager>::get();
}

void GachaManager::saveData() {
    GX_NOT_BUILT();
}

void GachaManager::loadData() {
    GX_NOT_BUILT();
}

int GachaManager::countGachaUse() const {
    GX_NOT_BUILT();
    return 0;
}

int GachaManager::countGachaUse(const std::string& machine) const {
    GX_NOT_BUILT();
    return 0;
}

GxDictionary* GachaManager::getAllGachaData() const {
    GX_NOT_BUILT();
    return nullptr;
}
