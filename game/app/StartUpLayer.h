#pragma once

#include "scene/GxLayer.h"

/// The screen that is shown while the game loads.
class StartUpLayer : public GxLayer {
public:
};
