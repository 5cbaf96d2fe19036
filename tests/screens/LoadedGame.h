#pragma once

#include "S3/GxCloud.h"
#include "app/AppDelegate.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"

/// What the launch and the start-up screen load before they make the factory.
inline void loadGameWithoutFactory() {
    GxCloud::init();
    AppDelegate::initSingletons();
    DiskDataManager::createInstance();
    Player::get()->init();
    Player::get()->loadGameData();
    for (const char* sheet : {"interface_default.plist", "new_offer_button.plist"})
        DiskDataManager::addSpriteFramesWithEncryptedFile(sheet);
}
