#pragma once

#include "base/GxWeakRef.h"
#include "graphics/GxSprite.h"

/// Shows a rectangular window of a sprite and its children.
class PartialSprite : public GxNode {
public:
    /// The sprite becomes a child. Nothing shows until a visible rectangle is set.
    static PartialSprite* create(GxSprite* sprite);
    using GxNode::init;
    bool init(GxSprite* sprite);

    /// In the sprite's coordinates, but the window lies half the sprite's bounding box further left and down.
    void setVisibleRect(const GxRect& rect) { visibleRect_ = rect; }
    GxRect getVisibleRect() const { return visibleRect_; }
    /// The new sprite isn't added as a child.
    void setOriginalSprite(GxSprite* sprite) { sprite_ = sprite; }
    GxSprite* getOriginalSprite() const { return sprite_; }

    void visit(const GxTransform& parentToTarget) override;

private:
    GxRect visibleRect_;
    GxWeakRef<GxSprite> sprite_;
};
