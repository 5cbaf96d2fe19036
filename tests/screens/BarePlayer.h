#pragma once

#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"

/// What buttons, texts and downloads need of the game: the texts, the interface's pictures, and a player object whose
/// actions run, without a game in it.
inline void setUpBarePlayer() {
    Player::initInstance<Player>();
    Player::get()->onEnter();
    DiskDataManager::createInstance();
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("interface_default.plist");
}
