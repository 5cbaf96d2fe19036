#pragma once

#include "scene/GxLayer.h"

/// The dungeon battle.
class Battle : public GxLayer {
public:
    float getCurrentRandomNumber() const;
    int getRespawnCost() const;
    void payToReliveTeam();
    void drawYouLose();
};
