/*
 * Defines the small values in which positions, boxes, transforms and colours are passed around. A
 * rectangle is an origin and a size, and its far edges and centre are worked out from these on
 * each call. A transform maps points and rectangles; transforms are chained with then, and
 * inverted leads back from mapped points to the original ones. The text readers at the end build
 * points and rectangles from their written form.
 */
#pragma once

#include <cstdint>
#include <string>

constexpr float kGxPi = 3.14159265358979323846f;
constexpr float gxRadians(float degrees) {
    return degrees * (kGxPi / 180);
}

// Serves both as a position and as a distance: the difference of two points is again a point, and
// length measures it from (0, 0).
struct GxPoint {
    float x = 0;
    float y = 0;

    // Must be asked for, because the template constructor below keeps the compiler from supplying
    // one.
    constexpr GxPoint() = default;
    /// Takes any kind of number, since layouts mix them freely.
    template <class X, class Y>
    constexpr GxPoint(X x, Y y) : x(static_cast<float>(x)), y(static_cast<float>(y)) {}

    constexpr GxPoint operator+(GxPoint other) const { return {x + other.x, y + other.y}; }
    constexpr GxPoint operator-(GxPoint other) const { return {x - other.x, y - other.y}; }
    constexpr GxPoint operator-() const { return {-x, -y}; }
    constexpr GxPoint operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr GxPoint operator/(float divisor) const { return {x / divisor, y / divisor}; }
    GxPoint& operator+=(GxPoint other) { return *this = *this + other; }
    GxPoint& operator-=(GxPoint other) { return *this = *this - other; }
    // Compares exactly, without a tolerance, so two results that differ only by rounding are
    // unequal.
    constexpr bool operator==(GxPoint other) const { return x == other.x && y == other.y; }
    constexpr bool operator!=(GxPoint other) const { return !(*this == other); }
    float length() const;
};

struct GxSize {
    float width = 0;
    float height = 0;

    constexpr GxSize() = default;
    template <class Width, class Height>
    constexpr GxSize(Width width, Height height)
        : width(static_cast<float>(width)), height(static_cast<float>(height)) {}

    constexpr GxSize operator*(float factor) const { return {width * factor, height * factor}; }
    constexpr bool operator==(GxSize other) const { return width == other.width && height == other.height; }
    constexpr bool operator!=(GxSize other) const { return !(*this == other); }
    // Relative to the corner of the area, not to any parent. GxRect::center adds the origin:
    // {10,20,100,50} has its centre at (10 + 50, 20 + 25) = (60, 45).
    constexpr GxPoint center() const { return {width / 2, height / 2}; }
};

struct GxRect {
    GxPoint origin;
    GxSize size;

    constexpr GxRect() = default;
    constexpr GxRect(GxPoint origin, GxSize size) : origin(origin), size(size) {}
    // Each number may have a type of its own, so GxRect(0, 0, 12.5, 40) needs no casts.
    template <class X, class Y, class Width, class Height>
    constexpr GxRect(X x, Y y, Width width, Height height) : origin(x, y), size(width, height) {}

    constexpr float minX() const { return origin.x; }
    constexpr float minY() const { return origin.y; }
    // Derived, so changing the origin moves this edge along and the size stays as it is. With a
    // negative width it lies to the left of minX.
    constexpr float maxX() const { return origin.x + size.width; }
    constexpr float maxY() const { return origin.y + size.height; }
    constexpr GxPoint center() const { return origin + size.center(); }
    // One side of 0 or less is enough: a line of 0 by 50 is empty, although intersectsRect can
    // still find it.
    constexpr bool isEmpty() const { return size.width <= 0 || size.height <= 0; }
    constexpr bool operator==(const GxRect& other) const { return origin == other.origin && size == other.size; }
    constexpr bool operator!=(const GxRect& other) const { return !(*this == other); }

    // Edges belong to the rectangle.
    bool containsPoint(GxPoint point) const;
    bool intersectsRect(const GxRect& other) const;
    // An empty rectangle isn't skipped but stretches the result to its origin: a default one
    // joined with {5,5,10,10} gives {0,0,15,15}. Code that gathers a box should start from the
    // first real rectangle.
    GxRect unionWith(const GxRect& other) const;
    GxRect intersectionWith(const GxRect& other) const;
};

/// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct GxTransform {
    // The defaults leave points where they are. A step of 1 along x becomes (a, b) and one along y
    // becomes (c, d); (tx, ty) is added last.
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr GxPoint apply(GxPoint point) const {
        return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty};
    }
    /// The smallest upright rectangle around the mapped one.
    GxRect apply(const GxRect& rect) const;
    /// First this one, then `outer`.
    constexpr GxTransform then(const GxTransform& outer) const {
        // The shift of this transform goes through the outer one too, so order matters. Moving by
        // 10 and then doubling gives tx = 20 and takes 3 to 26; doubling first and then moving
        // gives tx = 10 and takes 3 to 16.
        const GxPoint origin = outer.apply(GxPoint(tx, ty));
        return {a * outer.a + b * outer.c,
                a * outer.b + b * outer.d,
                c * outer.a + d * outer.c,
                c * outer.b + d * outer.d,
                origin.x,
                origin.y};
    }
    /// True when everything lands on a line or a point, as with a scale of 0.
    constexpr bool isFlat() const { return a * d - b * c == 0; }
    /// A flat transform has no inverse: it gives one that sends every point far away, where nothing is hit.
    GxTransform inverted() const;
};

struct GxColor3B {
    std::uint8_t r = 0, g = 0, b = 0;

    constexpr bool operator==(GxColor3B other) const { return r == other.r && g == other.g && b == other.b; }
    constexpr bool operator!=(GxColor3B other) const { return !(*this == other); }
};

// All four values start at 0, so one built from three numbers has a = 0.
struct GxColor4B {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;

    constexpr GxColor3B rgb() const { return {r, g, b}; }
    constexpr bool operator==(GxColor4B other) const { return rgb() == other.rgb() && a == other.a; }
    constexpr bool operator!=(GxColor4B other) const { return !(*this == other); }
};

// Has no comparison operators, and its values aren't clamped to any range.
struct GxColor4F {
    float r = 0, g = 0, b = 0, a = 0;
};

constexpr GxColor3B kGxWhite{255, 255, 255};
constexpr GxColor3B kGxBlack{0, 0, 0};

enum class GxTextAlignment { Left, Center, Right };
enum class GxVerticalTextAlignment { Top, Center, Bottom };

/// "{x,y}"; any other form gives (0, 0).
GxPoint gxPointFromText(const std::string& text);
/// "{{x,y},{width,height}}"; any other form gives the empty rectangle.
GxRect gxRectFromText(const std::string& text);
