#include "ui/RHMenuLayer.h"

#include "platform/AdsService.h"
#include "scene/GxDirector.h"

RHMenuLayer::RHMenuLayer() {
    AdsService::get()->showBanner(false);
}

void RHMenuLayer::onEnter() {
    GxLayer::onEnter();
    setKeypadEnabled(true);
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
