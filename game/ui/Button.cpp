/*
 * Shows a picture with a text and turns a touch on the picture into a callback. initWithParams
 * comes first, since the press and the recovery from it are both worked out from params_.scale. A
 * touch then runs through onTouchBegan, which shrinks the picture, and ends in onTouchEnded, which
 * calls back, or in onTouchCancelled, which only restores the size.
 */
#include "ui/Button.h"

#include "actions/GxActions.h"
#include "ui/Layout.h"

namespace {

constexpr int kTouchPriority = -1;
constexpr float kPressDepth = 0.2f;
constexpr float kPressSeconds = 0.1f;

} // namespace

Button* Button::create() {
    return gxCreate<Button>();
}

Button* Button::create(const ButtonParams& params) {
    Button* button = create();
    button->initWithParams(params);
    return button;
}

void Button::initWithParams(const ButtonParams& params) {
    params_ = params;
    enabled_ = true;
    if (!params.image.empty()) {
        setBg(GxSprite::createOrEmpty(params.image));
        size_ = background_->getContentSize();
        setTouchPriority(kTouchPriority);
        setTouchEnabled(true);
    }
    if (!params.text.empty())
        label_ = addLabel(this, params.text, 16, {0, 0}).scale(params.scale).z(1).get();
}

void Button::setBg(GxSprite* picture) {
    if (background_) {
        for (const GxPointer<GxNode>& child : background_->getChildren()) {
            child->removeFromParentAndCleanup(false);
            picture->addChild(child);
        }
    }
    discard(background_);
    background_ = addAt(this, picture, {0, 0}).scale(params_.scale);
}

void Button::runAction(GxAction* action) {
    // The text runs a copy, so that each part has an action of its own.
    if (label_)
        label_->runAction(GxCopy(action));
    if (background_)
        background_->runAction(action);
}

// An action stopped halfway would leave a part at an in-between size, so both go back to the
// initial scale.
void Button::stopActions() {
    for (GxSprite* part : {background_.data(), label_.data()}) {
        if (part) {
            part->stopAllActions();
            part->setScale(params_.scale);
        }
    }
}

bool Button::isHit(const GxTouch& touch) const {
    if (!enabled_ || !background_)
        return false;
    // Measured at rest: a finger on the rim must not miss the button because its own press has shrunk it.
    const float scale = background_->getScale();
    // The larger scale counts: at an initial scale of 1, a picture pressed down to 0.8 is measured
    // at 1, and one still swollen to 1.2 after a release at 1.2.
    background_->setScale(std::max(scale, params_.scale));
    const bool isInside = GxSpriteExt::doStandardCheck(background_, touch);
    background_->setScale(scale);
    return isInside;
}

bool Button::onTouchBegan(const GxTouch& touch) {
    if (!isHit(touch))
        return false;
    background_->runAction(GxScaleTo::create(kPressSeconds, params_.scale - kPressDepth));
    return true;
}

void Button::onTouchEnded(const GxTouch& touch) {
    // A finger that has slid off, or a button disabled during the press, ends here without the
    // callback.
    if (!isHit(touch))
        return onTouchCancelled(touch);
    background_->runAction(GxSequence::create({GxScaleTo::create(kPressSeconds, params_.scale + kPressDepth),
                                               GxScaleTo::create(kPressSeconds, params_.scale)}));
    if (params_.callback)
        params_.callback();
}

void Button::onTouchCancelled(const GxTouch&) {
    if (background_)
        background_->runAction(GxScaleTo::create(kPressSeconds, params_.scale));
}
