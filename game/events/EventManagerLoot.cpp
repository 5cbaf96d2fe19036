/*
 * Turns a loot dictionary into a jumping icon, either for an item or for a consequence with its
 * resource texts attached. The random variants let the campaign manager draw one entry from an
 * array and pass it on to makeLootAppear, which returns the reward object, or null if the loot has
 * neither part.
 */
#include "events/EventManager.h"

#include "campaigns/CampaignManager.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "ui/Layout.h"

RewardObjectInterface* EventManager::makeLootAppear(const RHDict& loot, GxPoint point, GxNode* parent) {
    if (!parent)
        parent = Player::get()->getRavo();
    RewardObjectInterface* reward = nullptr;
    if (loot.hasObject("lootItem")) {
        reward =
            JumpingIcon::create(parent, point, loot.getInt("lootItem"), loot.getInt("rewardValue"),
                                /*heightOffset*/ 0, loot.getObject<GxDictionary>("payLoad"), loot.getBool("silent"));
    }
    // Loot with both parts makes both icons, and the caller gets this later one.
    if (GxDictionary* consequence = loot.getObject<GxDictionary>("consequence")) {
        reward = JumpingIcon::create(parent, point, loot.getString("gfx"), loot.getDouble("scale", 0.5), consequence,
                                     loot.getLocalizedString("lootText"));
        if (reward)
            addAt(reward, getAllLabelForRessourcesConsequence(consequence), {20, 0}).scale(1);
    }
    return reward;
}

RewardObjectInterface* EventManager::makeRandomLootsAppear(GxArray* loots, GxPoint point, GxNode* parent) {
    return makeRandomLootsAppearForCar(loots, point, 0, parent);
}

RewardObjectInterface* EventManager::makeRandomLootsAppearForCar(GxArray* loots, GxPoint point, int carIndex,
                                                                 GxNode* parent) {
    return makeLootAppear(CampaignManager::get()->getRandomLootFromArray(loots, carIndex), point, parent);
}
