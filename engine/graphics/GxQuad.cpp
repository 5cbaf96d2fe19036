/*
 * Turns a float colour into premultiplied bytes: red 1 at alpha 0.5 becomes 128, and a NaN part
 * becomes 0.
 */
#include "graphics/GxQuad.h"

#include <algorithm>

GxColor4B gxPremultiplied(GxColor4F color) {
    auto clamped = [](float part) { return part > 0 ? std::min(part, 1.0f) : 0.0f; };
    const float alpha = clamped(color.a) * 255;
    auto scaled = [&](float part) { return static_cast<std::uint8_t>(clamped(part) * alpha + 0.5f); };
    return {scaled(color.r), scaled(color.g), scaled(color.b), scaled(1)};
}
