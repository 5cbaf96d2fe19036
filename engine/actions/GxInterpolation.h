#pragma once

#include "base/GxGeometry.h"

#include <algorithm>
#include <cmath>

/// Exactly `to` at progress 1.
template <class T>
T gxInterpolate(T from, T to, float progress) {
    return progress == 1 ? to : from + (to - from) * progress;
}

/// For colour parts and opacities: an overshooting easing stops at the limits.
inline std::uint8_t gxInterpolateByte(std::uint8_t from, std::uint8_t to, float progress) {
    return std::clamp(static_cast<int>(from + (to - from) * progress + 0.5f), 0, 255);
}

/// Rounds to 1/256. Such numbers add without error, so moves that run together don't make a node creep.
inline float gxOnGrid(float value) {
    constexpr float kShift = 49152; // 1.5 * 2^15: a float of this size has eight binary places.
    return (value + kShift) - kShift;
}

/// The end value of a "by" action, without the rounding error of its sum or product. A change followed by its reverse
/// then gives the very number it started from, however often it is repeated.
inline float gxSettle(float from, float to) {
    constexpr double kSteps = 1e4;
    constexpr double kRoundingError = 2.5e-7;
    if (gxOnGrid(to) == to) // Has no error: it comes from a move that is under way.
        return to;
    const double round = std::rint(to * kSteps) / kSteps;
    const bool isClose = std::abs(round - to) <= kRoundingError * std::max(std::abs(from), std::abs(to));
    return isClose ? static_cast<float>(round) : to;
}

inline GxPoint gxSettle(GxPoint from, GxPoint to) {
    return {gxSettle(from.x, to.x), gxSettle(from.y, to.y)};
}
