#pragma once

#include "scene/GxLayer.h"

class Gacha;
class GxDictionary;
class GxScene;

/// Reveals the prize of a draw and grants it.
class GachaResult : public GxLayer {
public:
    /// The scene keeps the machine alive.
    static GxScene* scene(Gacha* machine, GxDictionary* prize);
};
