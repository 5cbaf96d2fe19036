#pragma once

#include "scene/GxNode.h"

/// The backdrop of the factory.
class Sky : public GxNode {
public:
    void moveScrolling(float distance);
};
