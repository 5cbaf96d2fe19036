#pragma once

#include "scene/GxNode.h"
#include "scene/GxTouch.h"

/// What can be collected on the scene: a reward icon or a treasure chest.
class RewardObjectInterface : public GxNode, public GxTouchDelegate {
public:
    /// Changes the size at which it settles.
    virtual void multiplyFinalScale(float factor) = 0;
};
