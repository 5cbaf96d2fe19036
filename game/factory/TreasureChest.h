#pragma once

#include "products/DisplayWorkingPointInterface.h"
#include "scene/GxNode.h"

class GxDictionary;

/// A chest that workers have to open before its time runs out.
class TreasureChest : public GxNode, public DisplayWorkingPointInterface {
public:
    void openFail();
    static TreasureChest* create(GxDictionary* chest, GxNode* parent, GxPoint position);
};
