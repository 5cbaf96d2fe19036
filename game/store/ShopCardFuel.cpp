/*
 * Supplies what is particular to fuel, while ShopCardEnergy lays out the card and runs the
 * purchase. Packs come from the fuel data on disk, and init passes on a failure to read one.
 */
#include "store/ShopCardFuel.h"

#include "base/GxText.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

ShopCardFuel* ShopCardFuel::create(int packNumber) {
    return gxCreate<ShopCardFuel>(packNumber);
}

RHArray ShopCardFuel::getPool() {
    return RHDict(DiskDataManager::get()->getFuelData()).getArray("FuelPool");
}

// The first string selects the discount, the second is the floating symbol, and the last two label
// the purchase for analytics.
ShopCardFuel::ShopCardFuel() : ShopCardEnergy({"fuel", "fuelSymbol.png", "buy fuel", "Fuel:"}) {}

bool ShopCardFuel::init(int packNumber) {
    return initPack(getPool(), packNumber);
}

// Called from the payment's callback, so the fuel is credited before the burst is made.
void ShopCardFuel::deliver() {
    Player::get()->addPayingFuel(quantity_);
    GameManager::get()->logGameEvent(gxFormat("FUEL_PACK_%i_BOUGHT", packIndex_));
}

GxNode* ShopCardFuel::createBurst() const {
    return GxParticleFuel::create(quantity_);
}
