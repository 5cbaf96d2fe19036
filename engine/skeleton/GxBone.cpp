/*
 * Builds a bone's matrix, which scales first, then turns counter-clockwise, then moves to the
 * position.
 */
#include "skeleton/GxBone.h"

#include <cmath>

GxTransform GxBonePose::toTransform() const {
    const float cosine = std::cos(gxRadians(rotation));
    const float sine = std::sin(gxRadians(rotation));
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}
