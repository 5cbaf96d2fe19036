/*
 * Sells coin packs from the player's coin pool. init fails for a pack that can't be read;
 * otherwise it fixes the discounted price that each tap charges. A tap pays first, then logs,
 * animates and rests, so the card can sell again later.
 */
#include "store/ShopCardCoins.h"

#include "base/GxText.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "services/GameManager.h"

#include <algorithm>

namespace {

constexpr int kCoinsShownPerPack = 500;
constexpr int kMostCoinsShown = 750;

} // namespace

ShopCardCoins* ShopCardCoins::create(int packNumber) {
    return gxCreate<ShopCardCoins>(packNumber);
}

bool ShopCardCoins::init(int packNumber) {
    if (!readPack(Player::get()->getAllCoinPool(), packNumber))
        return false;
    price_ = price_.discountedInWholeSteps(getDiscount("coins"));
    // Five zeros in a row, as in 100000 but not 20000, mark a long title, and addFace then gets 10
    // instead of 0.
    const bool hasLongNumber = title_.find("00000") != std::string::npos;
    addFace(0.8f, hasLongNumber ? 10 : 0);
    drawBuyButton();
    addDiscountMarks("right");
    return true;
}

bool ShopCardCoins::hasBeenSelected(RHMenuInterface* menu) {
    const auto deliver = [this] { Player::get()->addCoins(quantity_); };
    if (isResting(this) || !price_.buy("buy coins", gxFormat("Coins:%d", packIndex_), deliver))
        return false;
    GameManager::get()->logGameEvent(gxFormat("COINS_PACK_%i_BOUGHT", packIndex_));
    reportPack("COINS_PACK_BOUGHT", "pack");

    playPurchaseSound();
    press(buyButton_);
    press(cardSprite_);
    floatQuantity("coinSymbol.png");
    // Index 1 shows 500 coins; index 2 would give 1000 and is held at 750. The amount delivered is
    // quantity_, whatever is shown.
    addChild(GxParticleCoins::create(std::min(packIndex_ * kCoinsShownPerPack, kMostCoinsShown)), 1);
    rest(menu);
    return true;
}
