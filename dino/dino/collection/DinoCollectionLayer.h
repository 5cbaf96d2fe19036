#pragma once

#include "scene/GxLayer.h"

class GxScene;

/// The album of the species.
class DinoCollectionLayer : public GxLayer {
public:
    static GxScene* scene();
};
