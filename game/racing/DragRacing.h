#pragma once

#include "scene/GxLayer.h"

class GxScene;

/// The race screen.
class DragRacing : public GxLayer {
public:
    static GxScene* scene();
};
