#include "shops/CommercialShop.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxLog.h"

bool CommercialShop::isGetCommercialShopDictionnary(int buildingIndex) {
    GX_NOT_BUILT();
    return false;
}

int CommercialShop::getLocalModelIndex() const {
    GX_NOT_BUILT();
    return 0;
}

GxArray* CommercialShop::getEmployeeData() const {
    GX_NOT_BUILT();
    return GxArray::create();
}

void CommercialShop::setEmployeeData(GxArray* data) {
    GX_NOT_BUILT();
}

GxDictionary* CommercialShop::getLocalParkingSpotData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

void CommercialShop::setLocalParkingSpotData(GxDictionary* data) {
    GX_NOT_BUILT();
}

GxDictionary* CommercialShop::getCollectData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

void CommercialShop::setCollectData(GxDictionary* data) {
    GX_NOT_BUILT();
}

void CommercialShop::restoreAllCars() {
    GX_NOT_BUILT();
}

void CommercialShop::resetTimer() {
    GX_NOT_BUILT();
}

GxPoint CommercialShop::getMovePosition() const {
    GX_NOT_BUILT();
    return {};
}

bool CommercialShop::isCollectable() const {
    GX_NOT_BUILT();
    return false;
}

double CommercialShop::getTimeForLastCarToBeSold() const {
    GX_NOT_BUILT();
    return 0;
}

CommercialShop* CommercialShop::create(int modelIndex, bool flag) {
    GX_NOT_BUILT();
    return nullptr;
}
