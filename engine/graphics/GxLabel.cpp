/*
 * Draws a text into a texture at the screen's scale and shows it as a sprite; a change of text or
 * style goes through `render`, which makes the texture anew.
 */
#include "graphics/GxLabel.h"

#include "scene/GxView.h"

GxLabel* GxLabel::create(const std::string& text, const std::string& fontName, float fontSize, GxSize box,
                         GxTextAlignment alignment, GxVerticalTextAlignment verticalAlignment) {
    return gxCreate<GxLabel>(text, GxTextStyle{fontName, fontSize, box, alignment, verticalAlignment});
}

bool GxLabel::init(const std::string& text, const GxTextStyle& style) {
    text_ = text;
    setStyle(style);
    return style.fontSize > 0;
}

void GxLabel::setString(const std::string& text) {
    if (text == text_)
        return;
    text_ = text;
    render();
}

void GxLabel::setStyle(const GxTextStyle& style) {
    style_ = style;
    render();
}

void GxLabel::setFontSize(float size) {
    style_.fontSize = size;
    render();
}

void GxLabel::render() {
    const float density = GxView::get()->getScale();
    // A copy, so that `style_` stays in points: at a scale of 3, a font size of 20 is rasterised
    // at 60.
    GxTextStyle inPixels = style_;
    inPixels.fontSize *= density;
    inPixels.box = style_.box * density;
    initWithTexture(GxTextRasterizer::createTexture(text_, inPixels, density));
}
