/*
 * Clips the drawing of its children to a rectangle worked out anew at each visit, so the window
 * follows the sprite's position and this node's scale.
 */
#include "ext/PartialSprite.h"

#include "graphics/GxRenderer.h"

PartialSprite* PartialSprite::create(GxSprite* sprite) {
    return gxCreate<PartialSprite>(sprite);
}

bool PartialSprite::init(GxSprite* sprite) {
    sprite_ = sprite;
    addChild(sprite);
    return true;
}

void PartialSprite::visit(const GxTransform& parentToTarget) {
    if (!sprite_)
        return;
    const GxPoint corner = sprite_->convertToWorldSpace(visibleRect_.origin) - sprite_->getBoundingBox().size.center();
    const GxSize size{visibleRect_.size.width * getScaleX(), visibleRect_.size.height * getScaleY()};
    // A named object, so that it lives until the children have been drawn.
    const GxScissor scissor({corner, size});
    GxNode::visit(parentToTarget);
}
