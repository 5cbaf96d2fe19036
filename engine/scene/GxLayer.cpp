#include "scene/GxLayer.h"

#include "scene/GxDirector.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxTouchDispatcher.h"

GxLayer* GxLayer::create() {
    return gxCreate<GxLayer>();
}

GxLayer::GxLayer() {
    setAnchorPoint({0.5f, 0.5f});
    setIgnoresAnchorForPosition(true);
    GxNode::setContentSize(GxDirector::get()->getWinSize());
}

void GxLayer::setTouchEnabled(bool enabled) {
    if (std::exchange(touchEnabled_, enabled) != enabled && isRunning())
        listenToTouches(enabled);
}

void GxLayer::setTouchPriority(int priority, bool swallows) {
    touchPriority_ = priority;
    swallowsTouches_ = swallows;
    if (touchEnabled_ && isRunning())
        listenToTouches(true);
}

void GxLayer::setKeypadEnabled(bool enabled) {
    if (std::exchange(keypadEnabled_, enabled) != enabled && isRunning())
        listenToKeys(enabled);
}

void GxLayer::onEnter() {
    // Before the children, who are thereby newer and come first among equal priorities.
    if (touchEnabled_)
        listenToTouches(true);
    if (keypadEnabled_)
        listenToKeys(true);
    GxNode::onEnter();
}

void GxLayer::onExit() {
    listenToTouches(false);
    listenToKeys(false);
    GxNode::onExit();
}

void GxLayer::listenToTouches(bool listens) {
    if (listens)
        GxTouchDispatcher::get()->addDelegate(this, touchPriority_, swallowsTouches_);
    else
        GxTouchDispatcher::get()->removeDelegate(this);
}

void GxLayer::listenToKeys(bool listens) {
    if (listens)
        GxKeyDispatcher::get()->addDelegate(this);
    else
        GxKeyDispatcher::get()->removeDelegate(this);
}
