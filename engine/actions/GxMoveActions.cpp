/*
 * Moves nodes along a line, with optional hops. `start` fixes both ends; each `update` works out
 * the place on that path and adds whatever others have moved the node meanwhile.
 */
#include "actions/GxMoveActions.h"

#include "actions/GxInterpolation.h"

void GxMovement::start() {
    from_ = last_ = getTarget()->getPosition();
    to_ = goal_ == Goal::Position ? point_ : gxSettle(from_, from_ + point_);
    drift_ = {};
}

void GxMovement::update(float progress) {
    GxPoint offset = (to_ - from_) * progress;
    if (jumps_ != 0) {
        // With 2 jumps, progress 0.25 gives 0.5 hops and thus the full height; whole hops touch
        // the line.
        const float hops = progress * jumps_;
        const float fraction = hops - std::floor(hops);
        offset.y += height_ * 4 * fraction * (1 - fraction);
    }

    GxNode* node = getTarget();
    // If something else has shifted the node by 5 since the last update, those 5 stay added from
    // now on.
    drift_ += node->getPosition() - last_;
    node->setPosition((progress == 1 ? to_ : from_ + GxPoint(gxOnGrid(offset.x), gxOnGrid(offset.y))) + drift_);
    last_ = node->getPosition();
}

GxMoveTo* GxMoveTo::create(float duration, GxPoint position) {
    return gxAutorelease(new GxMoveTo(duration, Goal::Position, position));
}

GxMoveBy* GxMoveBy::create(float duration, GxPoint offset) {
    return gxAutorelease(new GxMoveBy(duration, Goal::Offset, offset));
}

// `point_` holds an offset here, so negating it leads back.
GxMoveBy* GxMoveBy::reverse() const {
    return create(getDuration(), -point_);
}

GxJumpTo* GxJumpTo::create(float duration, GxPoint position, float height, int jumps) {
    return gxAutorelease(new GxJumpTo(duration, position, height, jumps));
}

GxJumpBy* GxJumpBy::create(float duration, GxPoint offset, float height, int jumps) {
    return gxAutorelease(new GxJumpBy(duration, Goal::Offset, offset, height, jumps));
}

GxJumpBy* GxJumpBy::reverse() const {
    return create(getDuration(), -point_, height_, jumps_);
}
