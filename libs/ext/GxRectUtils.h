#pragma once

#include "base/GxGeometry.h"

/// Points on the edges are inside.
bool GxRectContainsPoint(const GxRect& rect, GxPoint point);
/// Rectangles that touch intersect. Sizes may be negative.
bool GxRectIntersectsRect(const GxRect& first, const GxRect& second);
/// Equal to within a thousandth of a point.
bool GxRectIsEqualToRect(const GxRect& first, const GxRect& second);
