#pragma once

#include "scene/GxNode.h"

class GxSprite;

/// Somebody who walks the street.
class Customer : public GxNode {
public:
    /// A new picture of him with legs, anchored at his feet.
    GxSprite* getAFullCopyOfVisual();
};
