#pragma once

#include "ext/HDLabelTTF.h"

#include <list>

/// A rendered text, and everything that its picture depends on.
struct CachedLabelInfo {
    GxPointer<GxTexture> texture;
    std::string text;
    GxTextStyle style;
    float upscale = 1;
    float screenScale = 1;

    /// A label on this texture when the request asks for the same picture, else null.
    HDLabelTTF* createCached(const CachedLabelInfo& request) const;
};

/// Keeps the textures of the last short texts, so that numbers and captions that recur are rendered once.
class LabelsCache {
public:
    static LabelsCache* get();

    /// The label comes out 1.2 times the font size. The empty font name means the default font.
    HDLabelTTF* create(const std::string& text, GxSize box, const std::string& fontName, float fontSize,
                       GxTextAlignment alignment, GxVerticalTextAlignment verticalAlignment, float upscale);
    HDLabelTTF* create(const std::string& text, GxSize box, float fontSize, GxTextAlignment alignment,
                       GxVerticalTextAlignment verticalAlignment, float upscale);
    static void optimizeRendering(HDLabelTTF* label);

private:
    HDLabelTTF* reuse(const CachedLabelInfo& request);
    HDLabelTTF* render(CachedLabelInfo request);

    std::list<CachedLabelInfo> entries_; // The most recently used one first.
};
