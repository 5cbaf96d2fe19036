#pragma once

#include "base/GxGeometry.h"

/// Blend factors by their GL numbers.
enum GxBlendFactor : unsigned {
    kGxZero = 0,
    kGxOne = 1,
    kGxSrcColor = 768,
    kGxOneMinusSrcColor = 769,
    kGxSrcAlpha = 770,
    kGxOneMinusSrcAlpha = 771,
    kGxDstAlpha = 772,
    kGxOneMinusDstAlpha = 773,
    kGxDstColor = 774,
    kGxOneMinusDstColor = 775,
};

/// Named as for straight alpha or for premultiplied, with the same result: the renderer translates.
struct GxBlendFunc {
    unsigned source = kGxSrcAlpha;
    unsigned destination = kGxOneMinusSrcAlpha;

    constexpr bool operator==(GxBlendFunc other) const {
        return source == other.source && destination == other.destination;
    }
    constexpr bool operator!=(GxBlendFunc other) const { return !(*this == other); }
};

constexpr GxBlendFunc kGxBlendNormal{kGxSrcAlpha, kGxOneMinusSrcAlpha};
constexpr GxBlendFunc kGxBlendAdditive{kGxSrcAlpha, kGxOne};
/// Darkens by the picture's shape: shadows and silhouettes.
constexpr GxBlendFunc kGxBlendShadow{kGxZero, kGxOneMinusSrcAlpha};

struct GxVertex {
    GxPoint position;  // In points of the target.
    GxPoint texCoords; // From 0 to 1, from the top left; beyond that the edge repeats.
    GxColor4B color;   // Premultiplied.
};

struct GxQuad {
    GxVertex bottomLeft, bottomRight, topLeft, topRight;
};

constexpr GxColor4B gxPremultiplied(GxColor3B color, std::uint8_t opacity) {
    auto scaled = [opacity](unsigned part) { return static_cast<std::uint8_t>((part * opacity + 127) / 255); };
    return {scaled(color.r), scaled(color.g), scaled(color.b), opacity};
}

/// Parts outside 0 to 1 are clamped.
GxColor4B gxPremultiplied(GxColor4F color);

/// The rectangle `area` under the transform. `texCoords` begins at its top left; a negative size mirrors.
constexpr GxQuad gxMakeQuad(const GxTransform& transform, const GxRect& area, const GxRect& texCoords,
                            GxColor4B color) {
    const GxPoint corner = transform.apply(area.origin);
    const GxPoint across{transform.a * area.size.width, transform.b * area.size.width};
    const GxPoint up{transform.c * area.size.height, transform.d * area.size.height};
    return {{corner, {texCoords.minX(), texCoords.maxY()}, color},
            {corner + across, {texCoords.maxX(), texCoords.maxY()}, color},
            {corner + up, {texCoords.minX(), texCoords.minY()}, color},
            {corner + across + up, {texCoords.maxX(), texCoords.minY()}, color}};
}
