#pragma once

#include "scene/GxLayer.h"

class RHDict;
class GxScene;

/// The dungeon battle.
class Battle : public GxLayer {
public:
    float getCurrentRandomNumber() const;
    int getRespawnCost() const;
    void payToReliveTeam();
    void drawYouLose();
    static GxScene* scene(const RHDict& battle);
};
