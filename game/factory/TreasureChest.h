#pragma once

#include "products/DisplayWorkingPointInterface.h"
#include "scene/GxNode.h"

/// A chest that workers have to open before its time runs out.
class TreasureChest : public GxNode, public DisplayWorkingPointInterface {
public:
    void openFail();
};
