/*
 * Builds sprites, labels and buttons and hands them to addAt, which turns a Place into a point
 * inside the parent and adds the node. The result is a Placed, so that callers can go on setting
 * looks. Shares are worked out once, when the node is added; a parent that changes its size later
 * does not move its children.
 */
#include "ui/Layout.h"

#include "ext/GxLabelTTFUtil.h"
#include "ext/GxUtils.h"
#include "scene/GxDirector.h"

GxSize screenSize() {
    return GxDirector::get()->getWinSize();
}

// In a parent of 200 by 100, ofParent(0.5f, 1) + GxPoint(0, -12) gives (100, 88).
GxPoint Place::within(const GxNode& parent) const {
    const GxSize size = parent.getContentSize();
    return points_ + GxPoint{size.width * shareOfParent_.x, size.height * shareOfParent_.y};
}

Place ofParent(float x, float y) {
    return Place(GxPoint{}, GxPoint{x, y});
}

Place centered() {
    return ofParent(0.5f, 0.5f);
}

GxPoint ofScreen(float x, float y) {
    return {screenSize().width * x, screenSize().height * y};
}

Placed<GxSprite> addSprite(GxNode* parent, const std::string& picture, Place place) {
    return addAt(parent, GxSprite::createOrEmpty(picture), place);
}

Placed<GxSprite> addBackdrop(GxNode* parent, const std::string& picture) {
    // Anchored at its lower left corner, so that it grows from the parent's origin. It is fitted
    // to the screen, not to the parent, which should therefore start at the screen's corner.
    const Placed<GxSprite> backdrop = addSprite(parent, picture, {0, 0}).anchor(0, 0);
    gxScaleNodeToFitSize(backdrop, screenSize());
    return backdrop;
}

Placed<GxSprite> addBand(GxNode* parent, GxSize size, GxColor3B color, Place place) {
    // The size is that of the texture rectangle, so the band needs no scale; the white picture
    // takes on the colour.
    return addAt(parent, GxSprite::createOrEmpty("whiteSquare.png", {{}, size}), place).color(color);
}

Placed<GxSprite> addFrameButton(GxNode* parent, const std::string& frame, const std::string& caption, float fontSize,
                                Place place) {
    return addAt(parent, GxSpriteExt::makeButtonWithFrameSprite(caption, fontSize, frame), place);
}

Placed<GxSprite> addButton(GxNode* parent, const std::string& picture, const std::string& caption, float fontSize,
                           Place place) {
    return addAt(parent, GxSpriteExt::makeButton(caption, fontSize, picture), place);
}

Placed<HDLabelTTF> addLabel(GxNode* parent, const std::string& text, float fontSize, Place place) {
    return addAt(parent, GxLabelTTFUtil::create(text, fontSize), place);
}

Placed<HDLabelTTF> addLabel(GxNode* parent, const std::string& text, float fontSize, Place place, GxSize box,
                            GxTextAlignment alignment) {
    return addAt(parent, GxLabelTTFUtil::create(text, box, alignment, fontSize), place);
}

Placed<GxNode> addColoredText(GxNode* parent, const std::string& text, float fontSize, Place place, float width,
                              const TextLook& look) {
    // The width limits the lines, while a height of 0 leaves the text's height open.
    GxNode* words = GxSpriteExt::makeColoredLabel(text, {width, 0}, look.alignment, fontSize, look.color, look.shadow,
                                                  look.shadowColor);
    return addAt(parent, words, place);
}
