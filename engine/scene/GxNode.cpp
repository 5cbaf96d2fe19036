#include "scene/GxNode.h"

#include "actions/GxAction.h"
#include "actions/GxActionManager.h"
#include "graphics/GxGrid.h"
#include "scene/GxScheduler.h"
#include "scene/GxTouch.h"

#include <algorithm>
#include <cmath>

namespace {

std::uint64_t arrivals = 0;
int visitsUnderWay = 0;

} // namespace

GxNode* GxNode::create() {
    return gxCreate<GxNode>();
}

GxNode::~GxNode() {
    for (GxNode* child : std::exchange(children_, {})) {
        child->parent_ = nullptr;
        // What waits for an entry that can no longer come would keep the child alive for ever.
        child->stopAllActions();
        child->unscheduleAllSelectors();
        child->release();
    }
}

bool GxNode::init() {
    return true;
}

void GxNode::setPosition(GxPoint position) {
    position_ = position;
}

void GxNode::setAnchorPoint(GxPoint anchor) {
    anchor_ = anchor;
    shapeChanged_ = true;
}

void GxNode::setIgnoresAnchorForPosition(bool ignores) {
    ignoresAnchor_ = ignores;
    shapeChanged_ = true;
}

void GxNode::setContentSize(GxSize size) {
    contentSize_ = size;
    shapeChanged_ = true;
}

void GxNode::setScale(float x, float y) {
    scaleX_ = x;
    scaleY_ = y;
    shapeChanged_ = true;
}

void GxNode::setRotation(float degrees) {
    rotation_ = degrees;
    shapeChanged_ = true;
}

void GxNode::setSkewX(float degrees) {
    skewX_ = degrees;
    shapeChanged_ = true;
}

void GxNode::setSkewY(float degrees) {
    skewY_ = degrees;
    shapeChanged_ = true;
}

void GxNode::setOrbitAngle(float degrees) {
    orbitAngle_ = degrees;
}

bool GxNode::isShown() const {
    return visible_ && scaleX_ != 0 && scaleY_ != 0 && (!parent_ || parent_->isShown());
}

void GxNode::addChild(GxNode* child) {
    if (child)
        addChild(child, child->zOrder_, child->tag_);
}

void GxNode::addChild(GxNode* child, int zOrder) {
    if (child)
        addChild(child, zOrder, child->tag_);
}

void GxNode::addChild(GxNode* child, int zOrder, int tag) {
    if (!child)
        return;
    const bool isFree = !child->parent_ && child != this;
    GX_ASSERT(isFree, "GxNode: the child has a parent already");
    if (!isFree)
        return;
    child->retain();
    child->parent_ = this;
    child->zOrder_ = zOrder;
    child->tag_ = tag;
    child->arrival_ = ++arrivals;
    childrenUnsorted_ |= !children_.empty() && zOrder < children_.back()->zOrder_;
    children_.push_back(child);
    if (!running_)
        return;

    const GxPointer<GxNode> self = this, kept = child;
    enterChild(child);
    if (entranceFinished_ && child->parent_ == this && !child->entranceFinished_)
        child->onEnterTransitionDidFinish();
}

void GxNode::removeChild(GxNode* child, bool cleanup) {
    const auto place = std::find(children_.begin(), children_.end(), child);
    if (place == children_.end())
        return;
    if (place - children_.begin() < nextToVisit_)
        --nextToVisit_;
    children_.erase(place);

    const GxPointer<GxNode> self = this;
    exitChild(child);
    if (cleanup)
        child->cleanup();
    child->parent_ = nullptr;
    // Drawing holds no references, and may be inside the child.
    if (visitsUnderWay > 0)
        child->autorelease();
    else
        child->release();
}

void GxNode::removeChildByTag(int tag, bool cleanup) {
    removeChild(getChildByTag(tag), cleanup);
}

void GxNode::removeAllChildren(bool cleanup) {
    const GxPointer<GxNode> self = this;
    for (GxNode* child : getChildren())
        removeChild(child, cleanup);
}

void GxNode::removeFromParentAndCleanup(bool cleanup) {
    if (parent_)
        parent_->removeChild(this, cleanup);
    else if (cleanup) // Taken out without clean-up earlier, or never added: its actions and timers would keep it alive.
        GxPointer<GxNode>(this)->cleanup();
}

void GxNode::setZOrder(int zOrder) {
    if (zOrder == zOrder_)
        return;
    zOrder_ = zOrder;
    if (parent_)
        parent_->childrenUnsorted_ = true;
}

std::vector<GxPointer<GxNode>> GxNode::getChildren() const {
    sortChildren();
    return {children_.begin(), children_.end()};
}

GxNode* GxNode::getChildAt(std::size_t index) const {
    sortChildren();
    return index < children_.size() ? children_[index] : nullptr;
}

GxNode* GxNode::getChildByTag(int tag) const {
    sortChildren();
    const auto found =
        std::find_if(children_.begin(), children_.end(), [&](GxNode* child) { return child->tag_ == tag; });
    return found == children_.end() ? nullptr : *found;
}

GxTransform GxNode::getNodeToParentTransform() const {
    if (shapeChanged_)
        updateShape();
    return {shape_.a, shape_.b, shape_.c, shape_.d, shape_.tx + position_.x, shape_.ty + position_.y};
}

GxTransform GxNode::getNodeToWorldTransform() const {
    GxTransform transform = getNodeToParentTransform();
    for (const GxNode* ancestor = parent_; ancestor; ancestor = ancestor->parent_)
        transform = transform.then(ancestor->getNodeToParentTransform());
    return transform;
}

GxRect GxNode::getBoundingBox() const {
    return getNodeToParentTransform().apply(GxRect({}, contentSize_));
}

GxPoint GxNode::convertToWorldSpace(GxPoint point) const {
    return getNodeToWorldTransform().apply(point);
}

GxPoint GxNode::convertToNodeSpace(GxPoint worldPoint) const {
    return getNodeToWorldTransform().inverted().apply(worldPoint);
}

GxPoint GxNode::convertTouchToNodeSpace(const GxTouch& touch) const {
    return convertToNodeSpace(touch.location);
}

void GxNode::onEnter() {
    running_ = true;
    resumeSchedulerAndActions();
    for (GxNode* child : getChildren())
        if (running_ && child->parent_ == this)
            enterChild(child);
}

void GxNode::onEnterTransitionDidFinish() {
    entranceFinished_ = true;
    for (GxNode* child : getChildren())
        if (child->parent_ == this && child->enteredByParent_ && !child->entranceFinished_)
            child->onEnterTransitionDidFinish();
}

void GxNode::onExit() {
    running_ = false;
    entranceFinished_ = false;
    pauseSchedulerAndActions();
    for (GxNode* child : getChildren())
        if (child->parent_ == this)
            exitChild(child);
}

void GxNode::cleanup() {
    const GxPointer<GxNode> self = this;
    stopAllActions();
    unscheduleAllSelectors();
    for (GxNode* child : getChildren())
        if (child->parent_ == this)
            child->cleanup();
}

GxAction* GxNode::runAction(GxAction* action) {
    if (action)
        GxActionManager::get()->addAction(action, this, !running_);
    return action;
}

GxAction* GxNode::runAction(GxAction* action, int tag) {
    if (action)
        action->setTag(tag);
    return runAction(action);
}

void GxNode::stopAction(GxAction* action) {
    GxActionManager::get()->removeAction(action);
}

void GxNode::stopActionByTag(int tag) {
    GxActionManager::get()->removeActionByTag(tag, this);
}

void GxNode::stopAllActions() {
    GxActionManager::get()->removeAllActionsFromTarget(this);
}

GxAction* GxNode::getActionByTag(int tag) const {
    return GxActionManager::get()->getActionByTag(tag, this);
}

std::size_t GxNode::numberOfRunningActions() const {
    return GxActionManager::get()->numberOfRunningActionsInTarget(this);
}

void GxNode::schedule(GxSelector selector, float interval, unsigned repeat, float delay) {
    GxScheduler::get()->schedule(this, selector, interval, repeat, delay, !running_);
}

void GxNode::unschedule(GxSelector selector) {
    GxScheduler::get()->unschedule(this, selector);
}

bool GxNode::isScheduled(GxSelector selector) const {
    return GxScheduler::get()->isScheduled(this, selector);
}

void GxNode::unscheduleAllSelectors() {
    GxScheduler::get()->unscheduleAllForTarget(this);
}

void GxNode::pauseSchedulerAndActions() {
    GxScheduler::get()->pauseTarget(this);
    GxActionManager::get()->pauseTarget(this);
}

void GxNode::resumeSchedulerAndActions() {
    GxScheduler::get()->resumeTarget(this);
    GxActionManager::get()->resumeTarget(this);
}

void GxNode::visit(const GxTransform& parentToTarget) {
    if (!visible_)
        return;
    GxTransform nodeToTarget = getNodeToParentTransform().then(parentToTarget);
    // The turn is only for the eye: layout and hit tests don't see it.
    if (orbitAngle_ != 0) {
        const float squeeze = std::cos(gxRadians(orbitAngle_));
        nodeToTarget =
            GxTransform{squeeze, 0, 0, 1, anchor_.x * contentSize_.width * (1 - squeeze), 0}.then(nodeToTarget);
    }
    ++visitsUnderWay;
    if (grid_)
        GxGrid::of(this)->draw(*this, nodeToTarget);
    else if (children_.empty())
        draw(nodeToTarget);
    else
        visitWithChildren(nodeToTarget);
    --visitsUnderWay;
}

void GxNode::visitWithChildren(const GxTransform& nodeToTarget) {
    sortChildren();
    const int outerVisit = std::exchange(nextToVisit_, 0);
    const auto hasNext = [this] { return nextToVisit_ < static_cast<int>(children_.size()); };
    while (hasNext() && children_[nextToVisit_]->zOrder_ < 0)
        children_[nextToVisit_++]->visit(nodeToTarget);
    draw(nodeToTarget);
    while (hasNext())
        children_[nextToVisit_++]->visit(nodeToTarget);
    nextToVisit_ = outerVisit;
}

void GxNode::enterChild(GxNode* child) {
    if (!std::exchange(child->enteredByParent_, true))
        child->onEnter();
}

void GxNode::exitChild(GxNode* child) {
    if (std::exchange(child->enteredByParent_, false))
        child->onExit();
}

void GxNode::sortChildren() const {
    if (!childrenUnsorted_ || nextToVisit_ >= 0)
        return;
    childrenUnsorted_ = false;
    std::sort(children_.begin(), children_.end(), [](const GxNode* first, const GxNode* second) {
        return std::pair(first->zOrder_, first->arrival_) < std::pair(second->zOrder_, second->arrival_);
    });
}

void GxNode::updateShape() const {
    shapeChanged_ = false;
    const float cosine = rotation_ == 0 ? 1 : std::cos(gxRadians(rotation_));
    const float sine = rotation_ == 0 ? 0 : -std::sin(gxRadians(rotation_));
    shape_ = {cosine * scaleX_, sine * scaleX_, -sine * scaleY_, cosine * scaleY_, 0, 0};
    if (skewX_ != 0 || skewY_ != 0)
        shape_ = GxTransform{1, std::tan(gxRadians(skewY_)), std::tan(gxRadians(skewX_)), 1, 0, 0}.then(shape_);

    const GxPoint pivot(anchor_.x * contentSize_.width, anchor_.y * contentSize_.height);
    const GxPoint origin = (ignoresAnchor_ ? pivot : GxPoint()) - shape_.apply(pivot);
    shape_.tx = origin.x;
    shape_.ty = origin.y;
}
