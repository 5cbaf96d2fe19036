#include "factory/HUDLayer.h"

#include "base/GxLog.h"

HUDLayer* HUDLayer::create(GxLayer*, const std::string&) {
    GX_NOT_BUILT();
    return nullptr;
}

void HUDLayer::flashCoins() {
    GX_NOT_BUILT();
}

void HUDLayer::flashCash() {
    GX_NOT_BUILT();
}

void HUDLayer::flashDonuts() {
    GX_NOT_BUILT();
}

void HUDLayer::flashFuel() {
    GX_NOT_BUILT();
}

void HUDLayer::flashXp() {
    GX_NOT_BUILT();
}

LaboratoryMenu* HUDLayer::validateLab() {
    GX_NOT_BUILT();
    return nullptr;
}
