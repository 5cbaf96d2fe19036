/*
 * Shows a value by cutting the fill picture's texture rectangle, after `initWithArgs` has created
 * the pictures.
 */
#include "ui/ProgressBar.h"

ProgressBar* ProgressBar::create() {
    return gxCreate<ProgressBar>();
}

void ProgressBar::initWithArgs(const ProgressBarParams& params) {
    if (!params.backgroundImage.empty())
        addPicture(params.backgroundImage, params.anchor);
    fill_ = addPicture(params.fillImage, params.anchor);
    // Kept because `update` overwrites the rectangle; each cut starts from the full size.
    fillSize_ = fill_->getTextureRect().size;
    direction_ = params.direction;
    inverted_ = params.inverted;
}

GxSprite* ProgressBar::addPicture(const std::string& name, GxPoint anchor) {
    GxSprite* picture = GxSprite::createOrEmpty(name);
    picture->setAnchorPoint(anchor);
    addChild(picture);
    return picture;
}

void ProgressBar::update(float value) {
    // With a fill 120 wide, the value 0.25 shows 30 of it, or 90 when inverted.
    const float share = inverted_ ? 1 - value : value;
    fill_->setTextureRect({0, 0, fillSize_.width * (direction_ == ProgressBarParams::kHorizontal ? share : 1),
                           fillSize_.height * (direction_ == ProgressBarParams::kVertical ? share : 1)});
}
