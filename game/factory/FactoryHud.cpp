/*
 * Looks the HUD up through the player on each call instead of keeping a pointer, so hiding and
 * restoring simply do nothing without a factory.
 */
#include "factory/FactoryHud.h"

#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"

HUDLayer* factoryHud() {
    const MainGameLayer* factory = Player::get()->getMainGameLayer();
    return factory ? factory->getMainHud() : nullptr;
}

void hideHudButDonuts() {
    if (HUDLayer* hud = factoryHud())
        hud->hideAllButDonuts();
}

void restoreHud() {
    if (HUDLayer* hud = factoryHud())
        hud->restoreAllBar();
}
