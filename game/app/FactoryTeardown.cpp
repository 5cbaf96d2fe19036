/*
 * Closes the event window, resets the shared state, then cuts off touches and actions before the
 * factory's layer leaves its parent.
 */
#include "app/FactoryTeardown.h"

#include "actions/GxActionManager.h"
#include "campaigns/CampaignManager.h"
#include "customers/CustomerManager.h"
#include "events/OnlineEventWindow.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "scene/GxTouchDispatcher.h"

void tearDownFactory() {
    Player* player = Player::get();
    // The window closes while the player's data is still in place.
    if (const GxPointer<OnlineEventWindow> window = player->getCurrentOnlineEventWindow())
        window->exitMenu();
    player->resetData();
    CampaignManager::get()->reset();
    CustomerManager::get()->setZombieMode(false); // The end of an attack goes with the old factory.
    GxTouchDispatcher::get()->removeAllDelegates();
    GxActionManager::get()->removeAllActions();
    // Null when no factory is up.
    if (MainGameLayer* factory = player->getMainGameLayer())
        factory->removeFromParent();
}
