#pragma once

#include "products/DisplayWorkingPointInterface.h"
#include "scene/GxNode.h"

/// The plot on which the next shop is built.
class CommercialEmptyLot : public GxNode, public DisplayWorkingPointInterface {
public:
    static CommercialEmptyLot* create();
    void startConstructionBuilding(int buildingIndex);
};
