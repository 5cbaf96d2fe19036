/*
 * Adapts the player to dinosaurs: init clears the wind layers once the base has succeeded, and
 * update then advances the wind alone, without calling the base update.
 */
#include "dino/DinoPlayer.h"

#include "dino/growth/Dino.h"
#include "graphics/GxSpriteFrameCache.h"

bool DinoPlayer::init() {
    if (!Player::init())
        return false;
    setUseVertexZ(false);
    windAnimator_.clearLayers();
    return true;
}

void DinoPlayer::update(float seconds) {
    windAnimator_.update(seconds);
}

void DinoPlayer::initFactory() {
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("dino/factory/factory.plist");
}

Car* DinoPlayer::createCar(int slot, bool restored) {
    return Dino::create(getRavo(), slot, restored);
}
