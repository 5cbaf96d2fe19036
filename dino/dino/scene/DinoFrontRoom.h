#pragma once

#include "factory/FrontRoom.h"

/// Rooms 0 to 4 each add a slot to the production line; the one after them is the way out.
class DinoFrontRoom : public FrontRoom {
public:
    static DinoFrontRoom* create(GxNode* parent, GxPoint position, int index);
    bool init(GxNode* parent, GxPoint position, int index) override;

private:
    void buildProductionRoom(int index);
    void buildExitWall();
};
