#include "shops/CommercialEmptyLot.h"

#include "base/GxLog.h"

void CommercialEmptyLot::startConstructionBuilding(int buildingIndex) {
    GX_NOT_BUILT();
}

CommercialEmptyLot* CommercialEmptyLot::create() {
    GX_NOT_BUILT();
    return nullptr;
}
