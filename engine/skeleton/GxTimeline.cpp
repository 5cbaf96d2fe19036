/*
 * Finds the keys around a moment, blends their values along the earlier key's curve and overwrites
 * one property of the pose.
 */
#include "skeleton/GxTimeline.h"

#include <algorithm>
#include <cmath>

namespace {

GxPoint pointOnCurve(const GxTimeline::Key& key, float along) {
    const float rest = 1 - along;
    return key.firstHandle * (3 * rest * rest * along) + key.secondHandle * (3 * rest * along * along) +
           GxPoint(1, 1) * (along * along * along);
}

float shape(const GxTimeline::Key& key, float progress) {
    if (key.curve != GxTimeline::Curve::Bezier)
        return key.curve == GxTimeline::Curve::Stepped ? 0 : progress;
    // Progress is the curve's x, so the parameter that belongs to it is searched for by halving;
    // 14 steps leave an interval of 1/16384. This relies on an x that never falls along the curve.
    constexpr int kHalvings = 14;
    float low = 0, high = 1;
    for (int halving = 0; halving < kHalvings; ++halving) {
        const float middle = (low + high) / 2;
        (pointOnCurve(key, middle).x <= progress ? low : high) = middle;
    }
    return pointOnCurve(key, low).y;
}

} // namespace

void GxTimeline::apply(float time, GxBonePose& animated) const {
    // Finds the first key later than `time`, so of several keys with equal times the last one
    // counts, and the division below never meets zero.
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& k) { return t < k.time; });
    GxPoint value = property == Property::Scale ? GxPoint(1, 1) : GxPoint();
    if (next != keys.begin()) {
        const Key& key = next[-1];
        value = key.value;
        if (next != keys.end()) {
            GxPoint change = next->value - key.value;
            // Turns the short way: from 350 to 10 degrees the change is 20, not -340.
            if (property == Property::Rotation)
                change.x = std::remainder(change.x, 360.0f);
            value += change * shape(key, (time - key.time) / (next->time - key.time));
        }
    }

    if (property == Property::Rotation)
        animated.rotation = value.x;
    else
        (property == Property::Position ? animated.position : animated.scale) = value;
}
