/*
 * Placeholder bodies for the machine lookups and the use of a machine: each calls GX_NOT_BUILT(),
 * and those with a result then return a null machine or false.
 */
#include "gacha/GachaManager.h"

#include "base/GxLog.h"

Gacha* GachaManager::getGachaForName(const std::string& name) const {
    GX_NOT_BUILT();
    return {};
}

Gacha* GachaManager::searchGachaForWorker(const std::string& workerName) const {
    GX_NOT_BUILT();
    return {};
}

void GachaManager::setGachaUse(const std::string& name) {
    GX_NOT_BUILT();
}

bool GachaManager::canUseGacha(const std::string& name) const {
    GX_NOT_BUILT();
    return {};
}

void GachaManager::useGacha(Gacha* machine) {
    GX_NOT_BUILT();
}
