/*
 * Works out what a card costs, with or without a discount, and carries out the purchase. A
 * discount returns a new price and leaves the old one as it was, handing beforeDiscount on
 * unchanged.
 */
#include "store/CardPrice.h"

#include "base/GxNumbers.h"
#include "ext/RHDict.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "services/CashReport.h"

#include <algorithm>
#include <cmath>

namespace {

/// No data and no discount may pay the player for buying.
int neverNegative(double price) {
    return std::max(gxSaturatedInt(price), 0);
}

} // namespace

CardPrice CardPrice::of(int coins, int cash) {
    return {neverNegative(coins), neverNegative(cash), 0, cash != 0 ? cash : coins};
}

CardPrice CardPrice::read(const RHDict& entry) {
    return of(entry.getInt("PriceInCoins"), entry.getInt("PriceInCash"));
}

CardPrice CardPrice::discounted(float percent) const {
    const int least = percent > -100 ? 1 : 0; // Or 70% off a cheap pack would give it away, again and again.
    const auto apply = [percent, least](int price) {
        return percent == 0 || price == 0 ? price : std::max(gxSaturatedInt(price + price * percent / 100), least);
    };
    return {apply(coins), apply(cash), percent, beforeDiscount};
}

CardPrice CardPrice::discountedInWholeSteps(float percent) const {
    // In long long, the price times the percentage can't overflow before the division. A
    // percentage of -29.9 counts as -29.
    const long long whole = gxSaturatedInt(percent);
    const auto apply = [whole](int price) { return neverNegative(static_cast<double>(price + price * whole / 100)); };
    return {apply(coins), apply(cash), std::trunc(percent), beforeDiscount};
}

// Payment comes first, so a failed one delivers and saves nothing. Coins take precedence over
// cash, and a free card goes straight to delivery.
bool CardPrice::buy(const std::string& use, const std::string& item, const std::function<void()>& deliver) const {
    Player& player = *Player::get();
    if (coins != 0) {
        if (!player.substractCoins(coins))
            return false;
    } else if (cash != 0 && !payCash(cash, use, item)) {
        return false;
    }
    deliver();
    saveAfterThisAction();
    return true;
}
