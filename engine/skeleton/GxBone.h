#pragma once

#include "base/GxGeometry.h"

/// Where a bone stands in its parent.
struct GxBonePose {
    GxPoint position;
    float rotation = 0; // Degrees, counter-clockwise: the other way round than a node's.
    GxPoint scale{1, 1};

    GxTransform toTransform() const;
};

/// A bone of one skeleton; it lives as long as that skeleton.
struct GxBone {
    static constexpr int kNoParent = -1;

    /// In the skeleton node's coordinates, as of its last `update`.
    GxPoint getWorldPosition() const { return {world.tx, world.ty}; }

    std::string name;
    int parent = kNoParent;
    /// The skeleton's own copy: a change shows from the next `update` on, under every animation.
    GxBonePose setup;
    /// What the animation adds to the setup; its scale multiplies.
    GxBonePose animated;
    GxTransform world;
};
