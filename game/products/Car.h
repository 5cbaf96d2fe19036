#pragma once

#include "products/DisplayWorkingPointInterface.h"
#include "scene/GxNode.h"
#include "storage/CarDataRecord.h"

/// A slot of the production line, with the product that grows in it.
class Car : public GxNode, public DisplayWorkingPointInterface, public CarDataRecord {
public:
    static Car* create(GxNode* parent, int slot, bool restoring);

    /// A free slot starts on the next queued model.
    void checkIfNeedToBuildCar();
    void updateRobotDisplayFrame();
};
