#include "ui/RHMenuLayer.h"

#include "platform/AdsService.h"
#include "scene/GxDirector.h"

RHMenuLayer::RHMenuLayer() {
    AdsService::get()->showBanner(false);
}

void RHMenuLayer::onEnter() {
    // Before the children: asked after a popup of its own has closed, the menu would close with the same press.
    setKeypadEnabled(true);
    GxLayer::onEnter();
}

void RHMenuLayer::onExit() {
    setKeypadEnabled(false);
    GxLayer::onExit();
}

void RHMenuLayer::keyBackClicked() {
    if (!locker_.acceptsTouches() || !canExit() || GxDirector::get()->isTransitionRunning())
        return;
    setKeypadEnabled(false);
    exitMenu();
}
