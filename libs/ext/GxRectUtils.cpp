/*
 * Tests whether a rectangle holds a point, overlaps another or equals it, where equality allows
 * for small rounding errors.
 */
#include "ext/GxRectUtils.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kTolerance = 0.001;

// Both intervals may have their ends in either order, and touching counts: 0 to 5 overlaps 5 to 8.
bool intervalsOverlap(float a, float b, float c, float d) {
    return std::min(a, b) <= std::max(c, d) && std::min(c, d) <= std::max(a, b);
}

// Rounding errors below the tolerance are ignored: 2 and 2.0005 count as equal, 2 and 2.002 don't.
bool isNear(float first, float second) {
    return std::fabs(first - second) < kTolerance;
}

} // namespace

bool GxRectContainsPoint(const GxRect& rect, GxPoint point) {
    return rect.intersectsRect({point, {}}); // Unlike `containsPoint`, also for a rectangle without area.
}

bool GxRectIntersectsRect(const GxRect& first, const GxRect& second) {
    return intervalsOverlap(first.minX(), first.maxX(), second.minX(), second.maxX()) &&
           intervalsOverlap(first.minY(), first.maxY(), second.minY(), second.maxY());
}

bool GxRectIsEqualToRect(const GxRect& first, const GxRect& second) {
    return isNear(first.size.width, second.size.width) && isNear(first.size.height, second.size.height) &&
           isNear(first.origin.x, second.origin.x) && isNear(first.origin.y, second.origin.y);
}
