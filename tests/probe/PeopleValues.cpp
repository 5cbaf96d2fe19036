// Chests, reward icons, and the customers whom the player can hunt.

#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "customers/Customer.h"
#include "customers/CustomerFindMeBox.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "factory/JumpingIcon.h"
#include "factory/TreasureChest.h"
#include "player/Player.h"
#include "shops/CommercialShop.h"
#include "storage/DiskDataManager.h"

#include <sstream>

namespace {

/// In sight of a new game's camera.
constexpr GxPoint kFloor{50, -10};

CommercialShop& firstShop() {
    return existing(player().getCommercialShopLine()->at<CommercialShop>(0));
}

Customer& spawnCustomer() {
    Customer& customer = existing(Customer::createWithModel(Customer::kOrdinary, &firstShop(), 0));
    firstShop().getCustomerLine()->addObject(&customer);
    return customer;
}

/// `give chest`, or `give chest 5000` for the same one with that many working points.
void giveChest(int points) {
    const RHArray kinds = DiskDataManager::get()->getTreasureData().getArray("ChestPool");
    const RHDict chest = kinds.getDictionaryExAt(0).copy();
    if (points > 0)
        chest.getDictionaryEx("chestData").setInt("wp", points);
    TreasureChest::create(chest, player().getRavo(), kFloor);
}

/// `give loot KIND AMOUNT [X]`
void giveLoot(const std::string& words) {
    int kind = 0, amount = 0;
    float x = kFloor.x;
    std::istringstream(words) >> kind >> amount >> x;
    existing(JumpingIcon::create(player().getRavo(), {x, kFloor.y + 30}, kind, amount));
}

/// `give wanted cash` or `donut`
void giveWanted(const std::string& reward) {
    Customer& customer = spawnCustomer();
    customer.setAsFindMeCustomer(reward == "cash");
    player().addPopupWindow(CustomerFindMeBox::create(&customer, reward == "cash"), 0);
}

const PlayGift gifts[] = {
    {"chest", std::function<void(int)>(giveChest)},
    {"loot", PlayGift::Giver(giveLoot)},
    {"wanted", PlayGift::Giver(giveWanted)},
    {"customerDetails", [] { spawnCustomer().validateDisplayDetails(); }},
};

const PlayValue values[] = {
    {"chests", [] { return player().getAllChestToSave()->count(); }},
    {"icons", [] { return player().getAllJumpIconPool()->count(); }},
};

} // namespace
