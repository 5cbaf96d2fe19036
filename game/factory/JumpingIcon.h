#pragma once

#include "scene/GxNode.h"

/// A reward that pops out of the scene and waits to be picked up.
class JumpingIcon : public GxNode {
public:
    static constexpr int kCoins = 1;

    static JumpingIcon* create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset,
                               bool deferWhilePopup);

    void collectNow();
};
