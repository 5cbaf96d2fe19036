/*
 * Shows a dungeon world as open or locked and leads the player there. Whether it is locked is
 * decided once, in init(), from the player's level and the progress through the worlds, and it
 * settles both the picture and what a tap does.
 */
#include "store/ShopCardWorld.h"

#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "ui/RHMenuInterface.h"

namespace {

bool mayEnterDungeons() {
    return Player::get()->getGeneralPlayerLevel() >= Player::get()->getMinDungeonLevel();
}

// World 1 needs no progress. World 3, for example, asks for the condition
// "eventVariable:dungeonMenu:accessDungeonW3:equ1".
bool hasReached(int world) {
    return world == 1 ||
           Player::get()->mustBeGroups(gxFormat("eventVariable:dungeonMenu:accessDungeonW%i:equ1", world));
}

} // namespace

ShopCardWorld* ShopCardWorld::createForWorld(int worldIndex) {
    return gxCreate<ShopCardWorld>(worldIndex);
}

bool ShopCardWorld::init(int worldIndex) {
    worldIndex_ = worldIndex;
    locked_ = !mayEnterDungeons() || !hasReached(worldIndex);
    const Place foot = ofParent(0.5f, 0.13f);
    if (locked_) {
        addFrame(gxFormat("worldCardLocked%i.png", worldIndex));
        addLabel(cardSprite_, GxLocalize("msg_locked"), 10, foot).shadow().z(1);
    } else {
        addFrame(gxFormat("worldCard%i.png", worldIndex));
        addLabel(addBuyButton(foot), GxLocalize("btn_crafting_card_world"), 8, centered()).scale(0.5f).z(2);
    }
    return true;
}

// Only an open world gets the usual confirmation button. If it is locked by progress alone the
// menu of worlds appears; below the minimum level nothing happens.
void ShopCardWorld::displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) {
    if (!locked_)
        ShopCard::displayConfirmationButtonWithSender(sender, selector);
    else if (mayEnterDungeons())
        EventManager::get()->displayCustomOffer("dungeonMenu");
}

bool ShopCardWorld::hasBeenSelected(RHMenuInterface* menu) {
    // World 2 opens the offer "menuDungeonW2".
    EventManager::get()->displayCustomOffer(gxFormat("menuDungeonW%i", worldIndex_));
    menu->exitMenu();
    return true;
}
