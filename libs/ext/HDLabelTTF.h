#pragma once

#include "graphics/GxSprite.h"
#include "graphics/GxTextProvider.h"
#include "graphics/GxTextRasterizer.h"

/// The game's text label; `GxLabelTTFUtil` makes them. The text is rendered at the screen's own density, times the
/// upscale factor, and shown by a child sprite that is scaled back down. The label itself keeps the size in points
/// that layouts work with. An empty text has no texture and no size.
class HDLabelTTF : public GxSprite, public GxTextProvider {
public:
    // Sizes are in points. Null for a font size that isn't positive.
    static HDLabelTTF* create();
    static HDLabelTTF* create(const std::string& text, const std::string& fontName, float fontSize, GxSize box = {},
                              GxTextAlignment alignment = GxTextAlignment::Center,
                              GxVerticalTextAlignment verticalAlignment = GxVerticalTextAlignment::Top);
    static HDLabelTTF* createUpscaled(const std::string& text, const GxTextStyle& style, float upscale);
    /// Shows a texture that was rendered for an equal label.
    static HDLabelTTF* createCached(GxTexture* texture, const std::string& text, const GxTextStyle& style,
                                    float upscale);
    using GxSprite::init;
    bool init(const std::string& text, const GxTextStyle& style, float upscale, GxTexture* cached = nullptr);

    // Each change renders a new texture; setting what is there does nothing.
    void setString(const std::string& text);
    const std::string& getString() const override { return text_; }
    const std::string& getFontName() const { return style_.fontName; }
    void setFontSize(float size) { change(style_.fontSize, size); }
    float getFontSize() const { return style_.fontSize; }
    GxSize getDimensions() const { return style_.box; }

    GxSprite* getRealSizeSprite() const { return realSizeSprite_; }
    /// Pixels a point of the screen, when the label was made.
    GxSize getRealSizeFontScale() const { return {screenScale_, screenScale_}; }
    float getUpscaleFactor() const { return upscale_; }

    /// How much higher above its lower edge the letters stand than those of the label's own font: the fonts that fill
    /// in for other scripts leave more room below.
    float getBaselineRise() const;
    /// The text cut into lines of at most `width`. The first one begins at `indent` if its first word fits there.
    std::vector<std::string> breakIntoLines(float width, float indent) const;

    GxTexture* getTexture() const override;
    void setColor(GxColor3B color) override;
    void setOpacity(std::uint8_t opacity) override;
    void draw(const GxTransform& nodeToTarget) override {}

private:
    template <class T>
    void change(T& setting, const T& value) {
        if (setting == value)
            return;
        setting = value;
        render();
    }
    float getDensity() const { return upscale_ * screenScale_; }
    GxTextStyle getStyleInPixels() const;
    void render();
    /// Returns the texture's size in points.
    GxSize show(GxTexture* texture);

    std::string text_;
    GxTextStyle style_;
    float screenScale_ = 1;
    float upscale_ = 1;
    GxPointer<GxSprite> realSizeSprite_;
};
