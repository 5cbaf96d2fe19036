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
    /// The pixels between the last line's baseline and its lower edge. They depend on the fonts that the text needs.
    static float measureDescent(const std::string& text, const GxTextStyle& style);
    /// The lines that the text makes at the box's width, by the rules of its script. The first one is shorter by
    /// `indent`, unless its first word wouldn't fit then.
    static std::vector<std::string> breakIntoLines(const std::string& text, const GxTextStyle& style, float indent);
};
