/*
 * Bends the time that a wrapped action gets to see. The factories pick a curve and its parameter;
 * `seek` turns the time into progress, sends it through the curve and seeks the inner action to
 * that share of the duration. Mirroring a curve turns an "out" into an "in", and also serves to
 * reverse an ease.
 */
#include "actions/GxEase.h"

#include <cmath>

namespace {

float power(float progress, float exponent) {
    return std::pow(progress, exponent);
}

// The halves meet at 0.5. With exponent 2, progress 0.25 gives 0.125 and 0.75 gives 0.875.
float powerInOut(float progress, float exponent) {
    return progress < 0.5f ? std::pow(2 * progress, exponent) / 2 : 1 - std::pow(2 - 2 * progress, exponent) / 2;
}

// Gives 0.96875 halfway but stops just short of 1 at the end, which `seek` makes up for by not
// using the curve there.
float exponential(float progress, float) {
    return 1 - std::exp2(-10 * progress);
}

// `period` must not be 0. With 0.3, progress 0.15 gives about 1.35, beyond the goal.
float elastic(float progress, float period) {
    return 1 - std::exp2(-10 * progress) * std::cos(progress * 2 * kGxPi / period);
}

// A fall and three ever smaller rebounds, all arcs of one parabola.
float bounce(float progress, float) {
    // `height` has to be the square of the distance from `apex` to `end`, or the arcs would not
    // meet at 1.
    struct Arc {
        float end, apex, height;
    };
    constexpr float kLength = 2.75f;
    constexpr Arc kArcs[] = {{1, 0, 1}, {2, 1.5f, 1 / 4.0f}, {2.5f, 2.25f, 1 / 16.0f}, {kLength, 2.625f, 1 / 64.0f}};
    // Progress 0.5 gives 1.375, which lies in the second arc and yields about 0.77.
    const float x = progress * kLength;
    for (const Arc& arc : kArcs)
        if (x < arc.end)
            return 1 - arc.height + (x - arc.apex) * (x - arc.apex);
    return 1;
}

// Also turns a NaN into the fallback, as it compares false.
float positiveOr(float value, float fallback) {
    return value > 0 ? value : fallback;
}

} // namespace

GxEase* GxEase::create(GxAction* action, Curve curve, float parameter, bool mirrored) {
    auto* ease = gxAutorelease(new GxEase(action));
    ease->curve_ = curve;
    ease->parameter_ = parameter;
    ease->mirrored_ = mirrored;
    return ease;
}

GxEase* GxEase::in(GxAction* action, float rate) {
    return create(action, power, positiveOr(rate, 1));
}

GxEase* GxEase::out(GxAction* action, float rate) {
    return create(action, power, 1 / positiveOr(rate, 1));
}

GxEase* GxEase::inOut(GxAction* action, float rate) {
    return create(action, powerInOut, positiveOr(rate, 1));
}

GxEase* GxEase::exponentialIn(GxAction* action) {
    return create(action, exponential, 0, true);
}

GxEase* GxEase::exponentialOut(GxAction* action) {
    return create(action, exponential);
}

GxEase* GxEase::elasticOut(GxAction* action, float period) {
    return create(action, elastic, positiveOr(period, kDefaultPeriod));
}

GxEase* GxEase::bounceOut(GxAction* action) {
    return create(action, bounce);
}

// The ends bypass the curve, so the action starts and finishes exactly. This also keeps a duration
// of 0 out of the division.
void GxEase::seek(double time) {
    const double duration = getDuration();
    if (time <= 0 || time >= duration || std::isinf(duration))
        return seekPart(*inner_, time);
    const auto progress = static_cast<float>(time / duration);
    seekPart(*inner_, duration * (mirrored_ ? 1 - curve_(1 - progress, parameter_) : curve_(progress, parameter_)));
}

// With rate 2, the reverse at progress 0.25 is at 1 - 0.75^2 = 0.4375 of the reversed action, just
// where the forward one was at 0.75.
GxEase* GxEase::reverse() const {
    return create(inner_->reverse(), curve_, parameter_, !mirrored_);
}
