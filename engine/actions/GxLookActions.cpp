/*
 * Changes opacity, colour, visibility and the filling of progress bars over time. `start` notes
 * the present value and `update` computes each new one from the two ends, so no error builds up
 * from frame to frame. Actions with a fixed beginning leave out the noting.
 */
#include "actions/GxLookActions.h"

#include "actions/GxInterpolation.h"
#include "graphics/GxProgressTimer.h"

// The 0 is replaced by the node's opacity in `start`.
GxFadeTo* GxFadeTo::create(float duration, std::uint8_t opacity) {
    return gxAutorelease(new GxFadeTo(duration, 0, opacity));
}

void GxFadeTo::start() {
    from_ = getTarget()->getOpacity();
}

void GxFadeTo::update(float progress) {
    getTarget()->setOpacity(gxInterpolateByte(from_, to_, progress));
}

GxFadeIn* GxFadeIn::create(float duration) {
    return gxAutorelease(new GxFadeIn(duration, 0, 255));
}

// Both ends are fixed, so the opposite fade needs nothing but the duration.
GxAction* GxFadeIn::reverse() const {
    return GxFadeOut::create(getDuration());
}

GxFadeOut* GxFadeOut::create(float duration) {
    return gxAutorelease(new GxFadeOut(duration, 255, 0));
}

GxAction* GxFadeOut::reverse() const {
    return GxFadeIn::create(getDuration());
}

GxTintTo* GxTintTo::create(float duration, GxColor3B color) {
    return gxAutorelease(new GxTintTo(duration, color));
}

void GxTintTo::start() {
    from_ = getTarget()->getColor();
}

void GxTintTo::update(float progress) {
    getTarget()->setColor({gxInterpolateByte(from_.r, to_.r, progress), gxInterpolateByte(from_.g, to_.g, progress),
                           gxInterpolateByte(from_.b, to_.b, progress)});
}

GxBlink* GxBlink::create(float duration, int blinks) {
    return gxAutorelease(new GxBlink(duration, blinks));
}

void GxBlink::start() {
    wasVisible_ = getTarget()->isVisible();
}

void GxBlink::update(float progress) {
    // With 2 blinks, progress 0.2 gives 0.4 and hides the node, 0.4 gives 0.8 and shows it. At the
    // end, or without blinks, the node gets the visibility it had at the start.
    const bool isOver = progress >= 1 || blinks_ <= 0;
    getTarget()->setVisible(isOver ? wasVisible_ : std::fmod(progress * blinks_, 1.0f) > 0.5f);
}

GxBlink* GxBlink::reverse() const {
    return GxCopy(this);
}

GxProgressTo* GxProgressTo::create(float duration, float percentage) {
    return gxAutorelease(new GxProgressTo(duration, 0, percentage));
}

void GxProgressTo::start() {
    const auto* bar = dynamic_cast<GxProgressTimer*>(getTarget());
    GX_ASSERT(bar, "GxProgressTo: the node is no progress bar");
    // Where the assertion lets a wrong node pass, `from_` is 0 and `update` does nothing.
    from_ = bar ? bar->getPercentage() : 0;
}

void GxProgressTo::update(float progress) {
    if (auto* bar = dynamic_cast<GxProgressTimer*>(getTarget()))
        bar->setPercentage(gxInterpolate(from_, to_, progress));
}

GxProgressFromTo* GxProgressFromTo::create(float duration, float from, float to) {
    return gxAutorelease(new GxProgressFromTo(duration, from, to));
}

GxProgressFromTo* GxProgressFromTo::reverse() const {
    return create(getDuration(), to_, from_);
}
