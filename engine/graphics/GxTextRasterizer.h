#pragma once

#include "graphics/GxTexture.h"

constexpr const char* kGxDefaultFont = "Russo_One.ttf";

/// Sizes are in pixels of the texture.
struct GxTextStyle {
    /// A font file among the resources. The empty name, a family name and a missing file give the default font.
    std::string fontName;
    float fontSize = 0;
    /// Lines wrap at the width; a side of 0 is as large as the text. A text too tall for the box is set smaller.
    GxSize box{};
    GxTextAlignment alignment = GxTextAlignment::Left;
    GxVerticalTextAlignment verticalAlignment = GxVerticalTextAlignment::Top;
};

/// Turns UTF-8 text into white pictures, using only the fonts among the resources, so that widths are the same
/// everywhere. A text is measured at once and rasterised when it is first drawn; recent texts are remembered.
class GxTextRasterizer {
public:
    /// A new texture. Null for an empty text, a font size that isn't positive, or a giant picture.
    static GxTexture* createTexture(const std::string& text, const GxTextStyle& style, float density = 1);
    /// The size in pixels that the texture would have.
    static GxSize measure(const std::string& text, const GxTextStyle& style);
};
