/*
 * Shows a bar by drawing a part of a sprite. The percentage and the change rate give the part's
 * size, the midpoint its place, both worked out anew at each `draw`.
 */
#include "graphics/GxProgressTimer.h"

#include <algorithm>

GxProgressTimer* GxProgressTimer::create(GxSprite* sprite) {
    return gxCreate<GxProgressTimer>(sprite);
}

bool GxProgressTimer::init(GxSprite* sprite) {
    setAnchorPoint({0.5f, 0.5f});
    setSprite(sprite);
    return true;
}

void GxProgressTimer::setSprite(GxSprite* sprite) {
    sprite_ = sprite;
    setContentSize(sprite ? sprite->getContentSize() : GxSize());
    if (!sprite)
        return;
    // The base's setters are called, as the overridden ones would write the values back to the
    // sprite.
    GxNode::setColor(sprite->getColor());
    GxNode::setOpacity(sprite->getOpacity());
}

void GxProgressTimer::setPercentage(float percentage) {
    percentage_ = percentage > 0 ? std::min(percentage, 100.0f) : 0;
}

void GxProgressTimer::setColor(GxColor3B color) {
    GxNode::setColor(color);
    if (sprite_)
        sprite_->setColor(color);
}

void GxProgressTimer::setOpacity(std::uint8_t opacity) {
    GxNode::setOpacity(opacity);
    if (sprite_)
        sprite_->setOpacity(opacity);
}

void GxProgressTimer::draw(const GxTransform& nodeToTarget) {
    if (!sprite_)
        return;
    // At 25 percent, rate 1 shows 0.25 of the axis, rate 0.5 shows 0.625 and rate 0 all of it.
    auto shown = [this](float rate) { return std::clamp(1 - rate * (1 - percentage_ / 100), 0.0f, 1.0f); };
    // A length of 0.25 starts at 0.375 for midpoint 0.5, and at 0.75 for midpoint 1.
    auto start = [](float midpoint, float length) { return std::clamp(midpoint - length / 2, 0.0f, 1 - length); };
    const GxSize size(shown(changeRate_.x), shown(changeRate_.y));
    sprite_->drawPart(nodeToTarget, {{start(midpoint_.x, size.width), start(midpoint_.y, size.height)}, size});
}
