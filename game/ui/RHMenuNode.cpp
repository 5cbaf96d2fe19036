#include "ui/RHMenuNode.h"

#include "platform/AdsService.h"
#include "scene/GxKeyDispatcher.h"

RHMenuNode::RHMenuNode(bool lockNow) : locker_(lockNow) {
    AdsService::get()->showBanner(false);
}

void RHMenuNode::setKeypadEnabled(bool enabled) {
    if (!isRunning())
        return;
    if (enabled)
        GxKeyDispatcher::get()->addDelegate(this);
    else
        GxKeyDispatcher::get()->removeDelegate(this);
}

void RHMenuNode::onEnter() {
    // Before the children: asked after a popup of its own has closed, the menu would close with the same press.
    GxKeyDispatcher::get()->addDelegate(this);
    GxNode::onEnter();
}

void RHMenuNode::onExit() {
    setKeypadEnabled(false);
    GxNode::onExit();
}

void RHMenuNode::keyBackClicked() {
    if (!locker_.acceptsTouches() || !canExit())
        return;
    setKeypadEnabled(false);
    exitMenu();
}
