#pragma once

#include "graphics/GxSprite.h"
#include "graphics/GxTextProvider.h"
#include "graphics/GxTextRasterizer.h"

/// A sprite that shows a text, as sharp as the screen is. Sizes are in points. An empty text has no texture.
class GxLabel : public GxSprite, public GxTextProvider {
public:
    /// Null for a font size that isn't positive.
    static GxLabel* create(const std::string& text, const std::string& fontName, float fontSize, GxSize box = {},
                           GxTextAlignment alignment = GxTextAlignment::Center,
                           GxVerticalTextAlignment verticalAlignment = GxVerticalTextAlignment::Top);
    using GxSprite::init;
    bool init(const std::string& text, const GxTextStyle& style);

    virtual void setString(const std::string& text);
    const std::string& getString() const override { return text_; }
    void setStyle(const GxTextStyle& style);
    void setFontSize(float size);
    float getFontSize() const { return style_.fontSize; }

private:
    void render();

    std::string text_;
    GxTextStyle style_;
};
