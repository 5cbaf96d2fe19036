/*
 * Does the longer arithmetic of points, rectangles and transforms, and reads points and rectangles
 * from text. Union and intersection pick among the edges of both rectangles, and a helper turns
 * the chosen edges back into an origin and a size. The text readers check braces and commas before
 * converting any number, and the rectangle reader hands each half to the point reader.
 */
#include "base/GxGeometry.h"

#include "base/GxText.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kFarAway = -1e9f;

GxRect rectBetween(float minX, float minY, float maxX, float maxY) {
    return {minX, minY, maxX - minX, maxY - minY};
}

} // namespace

float GxPoint::length() const {
    return std::hypot(x, y);
}

bool GxRect::containsPoint(GxPoint point) const {
    // The box of a node that is scaled to 0 is a point or a line, which a finger can still hit.
    return !isEmpty() && point.x >= minX() && point.x <= maxX() && point.y >= minY() && point.y <= maxY();
}

// Emptiness isn't asked about and touching counts: {0,0,10,10} and {10,0,5,5} intersect, since 10
// <= 10. Their intersection is then {10,0,0,5}, a line on the shared edge.
bool GxRect::intersectsRect(const GxRect& other) const {
    return other.minX() <= maxX() && minX() <= other.maxX() && other.minY() <= maxY() && minY() <= other.maxY();
}

GxRect GxRect::unionWith(const GxRect& other) const {
    return rectBetween(std::min(minX(), other.minX()), std::min(minY(), other.minY()), std::max(maxX(), other.maxX()),
                       std::max(maxY(), other.maxY()));
}

GxRect GxRect::intersectionWith(const GxRect& other) const {
    if (!intersectsRect(other))
        return {};
    return rectBetween(std::max(minX(), other.minX()), std::max(minY(), other.minY()), std::min(maxX(), other.maxX()),
                       std::min(maxY(), other.maxY()));
}

// Adds up the two mapped sides instead of mapping four corners; the negative parts of the sides
// move the origin. A quarter turn (a=0, b=1, c=-1, d=0) of {0,0,4,2} has the sides (0,4) and
// (-2,0), which gives {-2,0,2,4}.
GxRect GxTransform::apply(const GxRect& rect) const {
    const GxPoint corner = apply(rect.origin);
    const GxPoint along = GxPoint(a, b) * rect.size.width;
    const GxPoint up = GxPoint(c, d) * rect.size.height;
    return {corner.x + std::min(along.x, 0.0f) + std::min(up.x, 0.0f),
            corner.y + std::min(along.y, 0.0f) + std::min(up.y, 0.0f), std::abs(along.x) + std::abs(up.x),
            std::abs(along.y) + std::abs(up.y)};
}

GxTransform GxTransform::inverted() const {
    if (isFlat())
        return {0, 0, 0, 0, kFarAway, kFarAway};
    const float area = a * d - b * c;
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

GxPoint gxPointFromText(const std::string& text) {
    const std::size_t open = text.find('{');
    const std::size_t comma = text.find(',', open);
    const std::size_t close = text.find('}', open);
    // Each number needs at least one character, so "{,4}" fails. In the last two tests npos is
    // larger than any position, so they pass when no second brace or comma exists.
    const bool isPair = close != text.npos && open + 1 < comma && comma < close - 1 &&
                        text.find('{', open + 1) > close && text.find(',', comma + 1) > close;
    if (!isPair)
        return {};
    return {gxToDouble(&text[open + 1]), gxToDouble(&text[comma + 1])};
}

GxRect gxRectFromText(const std::string& text) {
    const std::size_t outer = text.find('{');
    const std::size_t firstClose = text.find('}', outer);
    // The second opening brace must come before the first closing one, which turns away a lone
    // "{1,2}".
    if (firstClose == text.npos || text.find('{', outer + 1) > firstClose)
        return {};
    const GxPoint size = gxPointFromText(text.substr(firstClose + 1));
    return {gxPointFromText(text.substr(outer + 1)), {size.x, size.y}};
}
