/*
 * Rasterizes text in pixels and shows it through a child sprite, while the label's own texture
 * rectangle carries the size in points for layouts. The factories end in init, which stores the
 * settings and makes the child before show or render can use it. From then on a changed setting
 * goes through render, which asks the rasterizer for a texture in the style from getStyleInPixels.
 * Both the cached and the rendered texture pass through show, which hands it to the child and
 * converts its size back to points.
 */
#include "ext/HDLabelTTF.h"

#include "base/GxText.h"
#include "scene/GxView.h"

#include <cmath>

HDLabelTTF* HDLabelTTF::create() {
    return create("", "Helvetica", 12);
}

HDLabelTTF* HDLabelTTF::create(const std::string& text, const std::string& fontName, float fontSize, GxSize box,
                               GxTextAlignment alignment, GxVerticalTextAlignment verticalAlignment) {
    return createUpscaled(text, {fontName, fontSize, box, alignment, verticalAlignment}, 1);
}

HDLabelTTF* HDLabelTTF::createUpscaled(const std::string& text, const GxTextStyle& style, float upscale) {
    return gxCreate<HDLabelTTF>(text, style, upscale);
}

HDLabelTTF* HDLabelTTF::createCached(GxTexture* texture, const std::string& text, const GxTextStyle& style,
                                     float upscale) {
    return gxCreate<HDLabelTTF>(text, style, upscale, texture);
}

bool HDLabelTTF::init(const std::string& text, const GxTextStyle& style, float upscale, GxTexture* cached) {
    // The negated comparisons also turn away NaN, which `<= 0` would let through.
    if (!(style.fontSize > 0) || !(upscale > 0))
        return false;
    text_ = text;
    style_ = style;
    upscale_ = upscale;
    screenScale_ = GxView::get()->getScale();

    realSizeSprite_ = GxSprite::create();
    realSizeSprite_->setAnchorPoint({0, 0});
    // Undoes the density of the texture: at screen scale 2 and upscale 1.5 the child is scaled by
    // 1/3, so 90 pixels cover 30 points.
    realSizeSprite_->setScale(static_cast<float>(1.0 / upscale_ / screenScale_));
    addChild(realSizeSprite_);

    if (cached)
        setTextureRect({{}, show(cached)});
    else
        render();
    return true;
}

void HDLabelTTF::setString(const std::string& text) {
    change(text_, text);
}

float HDLabelTTF::getBaselineRise() const {
    // Equal counts mean that each character takes a single byte, so nothing needs measuring.
    if (gxCountCharacters(text_) == text_.size())
        return 0; // Every font has ASCII.
    const GxTextStyle style = getStyleInPixels();
    // Both descents are in pixels: 14 against 8 at a density of 2 gives a rise of 3 points.
    return (GxTextRasterizer::measureDescent(text_, style) - GxTextRasterizer::measureDescent("x", style)) /
           getDensity();
}

std::vector<std::string> HDLabelTTF::breakIntoLines(float width, float indent) const {
    GxTextStyle style = getStyleInPixels();
    // Rounded down, so that no line is laid out for more than the width asked for: 100.4 points at
    // density 2 become 200 pixels.
    style.box = {std::floor(width * getDensity()), 0};
    return GxTextRasterizer::breakIntoLines(text_, style, indent * getDensity());
}

GxTexture* HDLabelTTF::getTexture() const {
    return realSizeSprite_ ? realSizeSprite_->getTexture() : nullptr;
}

void HDLabelTTF::setColor(GxColor3B color) {
    GxSprite::setColor(color);
    // The label's own draw is empty, so the colour shows only if it reaches the child.
    realSizeSprite_->setColor(color);
}

void HDLabelTTF::setOpacity(std::uint8_t opacity) {
    GxSprite::setOpacity(opacity);
    realSizeSprite_->setOpacity(opacity);
}

GxTextStyle HDLabelTTF::getStyleInPixels() const {
    GxTextStyle inPixels = style_;
    // The font is rounded down and the box up, so rounding alone can't make the text outgrow its
    // box. At density 3, a font size of 12.5 gives 37 pixels and a box width of 33.4 gives 101. A
    // box side of 0 stays 0.
    inPixels.fontSize = std::floor(style_.fontSize * upscale_ * screenScale_);
    inPixels.box = {std::ceil(getDensity() * style_.box.width), std::ceil(getDensity() * style_.box.height)};
    return inPixels;
}

void HDLabelTTF::render() {
    const GxSize size = show(GxTextRasterizer::createTexture(text_, getStyleInPixels()));
    // Only the layout size is rounded to whole points; the child keeps its exact pixel rectangle.
    setTextureRect({0, 0, std::round(size.width), std::round(size.height)});
}

GxSize HDLabelTTF::show(GxTexture* texture) {
    // A null texture gives a zero size, and the child's rectangle is emptied with it.
    const GxSize pixels = texture ? texture->getContentSize() : GxSize();
    realSizeSprite_->setTexture(texture);
    realSizeSprite_->setTextureRect({{}, pixels});
    return {pixels.width / screenScale_ / upscale_, pixels.height / screenScale_ / upscale_};
}
