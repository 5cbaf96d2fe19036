/*
 * Scrolls a container node inside a clipped view by touch. A drag moves the container directly and
 * notes its velocity; when the finger lifts, `glide` is scheduled to carry the fling on and to
 * spring back from beyond an end, until it stops itself at rest. Touching the view or setting the
 * offset stops it as well. Offsets are the container's position, and changes go through
 * `moveContainer`, which tells the delegate.
 */
#include "graphics/GxScrollView.h"

#include "graphics/GxRenderer.h"
#include "scene/GxDirector.h"
#include "scene/GxTouchDispatcher.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kDragBeyondEnd = 0.5f; // Of the finger's way.
constexpr float kFriction = 3;         // Each of these two: the rate of an exponential decay, a second.
constexpr float kSpringBack = 15;
constexpr float kRestingSpeed = 10;       // Points a second.
constexpr float kRestingDistance = 0.25f; // Points.
constexpr std::uint64_t kFlingFrames = 4; // A finger that stood still for longer flings nothing.

} // namespace

GxScrollView* GxScrollView::create(GxSize viewSize) {
    return gxCreate<GxScrollView>(viewSize);
}

bool GxScrollView::init(GxSize viewSize) {
    setContentSize(viewSize);
    container_ = GxNode::create();
    container_->setContentSize(viewSize);
    addChild(container_);
    setTouchPriority(0, false);
    setTouchEnabled(true);
    return true;
}

void GxScrollView::setContentOffset(GxPoint offset) {
    unschedule(&GxScrollView::glide);
    moveContainer(offset);
}

void GxScrollView::moveContainer(GxPoint offset) {
    // An offset that stays the same isn't reported to the delegate.
    if (offset == getContentOffset())
        return;
    container_->setPosition(offset);
    if (delegate_)
        delegate_->scrollViewDidScroll(this);
}

GxPoint GxScrollView::alongDirection(GxPoint step) const {
    return {direction_ == Direction::Vertical ? 0 : step.x, direction_ == Direction::Horizontal ? 0 : step.y};
}

/// A container smaller than the view rests at the top left.
GxPoint GxScrollView::nearestRestingOffset() const {
    const GxPoint offset = getContentOffset();
    const GxSize content = container_->getContentSize();
    const GxPoint spare(getViewSize().width - content.width, getViewSize().height - content.height);
    // Content 500 wide in a view of 300 may lie from -200 to 0, and content 200 wide stays at 0.
    // Upwards, content 200 high in a view of 300 stays at 100, so that its top meets the view's.
    const GxPoint inside(std::clamp(offset.x, std::min(spare.x, 0.0f), 0.0f),
                         std::clamp(offset.y, spare.y, std::max(spare.y, 0.0f)));
    // Only the axes that scroll are corrected.
    return offset + alongDirection(inside - offset);
}

bool GxScrollView::onTouchBegan(const GxTouch& touch) {
    if (!isShown() || !GxRect({}, getViewSize()).containsPoint(convertTouchToNodeSpace(touch)))
        return false;
    unschedule(&GxScrollView::glide);
    velocity_ = {};
    dragging_ = true;
    return true;
}

void GxScrollView::onTouchMoved(const GxTouch& touch) {
    GxPoint step = alongDirection(convertToNodeSpace(touch.location) - convertToNodeSpace(touch.previousLocation));
    // Tested before the move, so the step that first crosses an end still counts in full.
    if (nearestRestingOffset() != getContentOffset())
        step = step * kDragBeyondEnd;

    lastMoveFrame_ = GxDirector::get()->getTotalFrames();
    velocity_ = step / GxDirector::kFrameSeconds;
    moveContainer(getContentOffset() + step);
}

void GxScrollView::onTouchEnded(const GxTouch& touch) {
    dragging_ = false;
    if (GxDirector::get()->getTotalFrames() - lastMoveFrame_ > kFlingFrames)
        velocity_ = {};
    // Scheduled even without a fling, as the container may have been left beyond an end.
    schedule(&GxScrollView::glide);
    if (delegate_ && !GxTouchDispatcher::get()->isDrag())
        delegate_->scrollViewWasTapped(this, touch);
}

void GxScrollView::onTouchCancelled(const GxTouch& touch) {
    dragging_ = false;
    velocity_ = {};
    schedule(&GxScrollView::glide);
}

void GxScrollView::glide(float seconds) {
    const GxPoint wayBack = nearestRestingOffset() - getContentOffset();
    // Both have to be small: a fast container may just be passing a resting place, and a slow one
    // may still be beyond an end.
    if (wayBack.length() < kRestingDistance && velocity_.length() < kRestingSpeed) {
        setContentOffset(nearestRestingOffset());
        return;
    }
    // The part of the way back that remains after this step. In 1/60 of a second it is about 0.78,
    // so 22 percent is covered; beyond an end the velocity falls to 0.61 in that time, inside to
    // 0.95.
    const float spring = std::exp(-kSpringBack * seconds);
    velocity_ = velocity_ * (wayBack == GxPoint() ? std::exp(-kFriction * seconds) : spring * spring);
    moveContainer(getContentOffset() + velocity_ * seconds + wayBack * (1 - spring));
}

void GxScrollView::onExit() {
    // Otherwise only a touch that ends or is cancelled clears the flag.
    dragging_ = false;
    GxLayer::onExit();
}

void GxScrollView::visit(const GxTransform& parentToTarget) {
    if (!isVisible())
        return;
    // In points of the target, and in force until this function returns, so the children are
    // clipped too.
    const GxScissor scissor(getNodeToParentTransform().then(parentToTarget).apply(GxRect({}, getViewSize())));
    GxLayer::visit(parentToTarget);
}
