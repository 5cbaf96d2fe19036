#pragma once

#include "graphics/GxSprite.h"

/// A bar: shows a growing part of a sprite, which isn't its child. Anchored at its centre, as large as the sprite.
class GxProgressTimer : public GxNode {
public:
    /// A null sprite shows nothing.
    static GxProgressTimer* create(GxSprite* sprite);
    using GxNode::init;
    bool init(GxSprite* sprite);

    void setSprite(GxSprite* sprite);
    GxSprite* getSprite() const { return sprite_; }
    /// Kept between 0 and 100.
    void setPercentage(float percentage);
    float getPercentage() const { return percentage_; }
    /// Where the bar grows from, in fractions of the picture: (0, 0) is its lower left corner.
    void setMidpoint(GxPoint midpoint) { midpoint_ = midpoint; }
    /// How much of each axis follows the percentage: (1, 0) grows sideways at full height.
    void setBarChangeRate(GxPoint rate) { changeRate_ = rate; }

    // Both reach the sprite.
    void setColor(GxColor3B color) override;
    void setOpacity(std::uint8_t opacity) override;

    void draw(const GxTransform& nodeToTarget) override;

private:
    GxPointer<GxSprite> sprite_;
    float percentage_ = 0;
    GxPoint midpoint_{0.5f, 0.5f};
    GxPoint changeRate_{1, 1};
};
