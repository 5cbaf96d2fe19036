/*
 * Supplies what is particular to donuts, while ShopCardEnergy lays out the card and runs the
 * purchase. The base class calls deliver from the payment's callback and createBurst after a
 * successful purchase.
 */
#include "store/ShopCardDonuts.h"

#include "base/GxText.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "services/GameManager.h"

ShopCardDonuts* ShopCardDonuts::create(int packNumber) {
    return gxCreate<ShopCardDonuts>(packNumber);
}

RHArray ShopCardDonuts::getPool() {
    return RHDict(Player::get()->getDonutsData()).getArray("DonutsPool");
}

// In the order of Goods: item type for discounts, symbol, then the use and the item prefix for
// analytics.
ShopCardDonuts::ShopCardDonuts() : ShopCardEnergy({"donuts", "donutSymbol.png", "buy donuts", "Donuts:"}) {}

bool ShopCardDonuts::init(int packNumber) {
    return initPack(getPool(), packNumber);
}

void ShopCardDonuts::deliver() {
    Player::get()->addPayingDonuts(quantity_);
    reportPack("DONUTS_PACK_BOUGHT", "pack");
    GameManager::get()->logGameEvent(gxFormat("DONUTS_PACK_%i_BOUGHT", packIndex_));
}

GxNode* ShopCardDonuts::createBurst() const {
    // The effect gets the same quantity that deliver credits.
    return GxParticleDonuts::create(quantity_);
}
