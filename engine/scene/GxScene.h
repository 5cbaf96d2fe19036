#pragma once

#include "scene/GxNode.h"

/// The root of what is on the screen.
class GxScene : public GxNode {
public:
    static GxScene* create();
    /// A scene with one child, usually its layer.
    static GxScene* createWithChild(GxNode* child);
    GxScene();
};
