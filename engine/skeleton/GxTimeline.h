#pragma once

#include "skeleton/GxBone.h"

#include <vector>

/// How one property of one bone changes during an animation.
struct GxTimeline {
    enum class Property { Rotation, Position, Scale };
    enum class Curve { Linear, Stepped, Bezier };

    struct Key {
        float time = 0;
        GxPoint value;               // A rotation is in x.
        Curve curve = Curve::Linear; // On the way to the next key.
        GxPoint firstHandle;         // Of a Bézier curve from (0, 0) to (1, 1).
        GxPoint secondHandle;
    };

    /// Before its first key a timeline leaves the bone in its setup; after the last one it holds that.
    void apply(float time, GxBonePose& animated) const;

    std::size_t bone = 0;
    Property property = Property::Rotation;
    std::vector<Key> keys; // By time.
};
