#pragma once

#include "scene/GxLayer.h"

/// The dungeon battle.
class Battle : public GxLayer {
public:
    float getCurrentRandomNumber() const;
};
