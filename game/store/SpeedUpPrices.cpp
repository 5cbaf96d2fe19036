/*
 * Turns what is left of a wait into a price in cash. Each kind of wait has its own rate and base
 * amount, and all go through one formula that keeps the result within an int.
 */
#include "store/SpeedUpPrices.h"

#include "base/GxNumbers.h"
#include "player/Player.h"

#include <algorithm>

namespace {

// The base is added, not used as a floor: 4200 seconds at 420 per cash and a base of 1 cost 11,
// and nothing left still costs 1.
int priceOf(double amount, double amountPerCash, int least) {
    return gxSaturatedInt(amount / amountPerCash + least);
}

} // namespace

int SpeedUpPrices::ofGrowth(double secondsLeft) {
    // A tuning value below 1 counts as 1, which rules out a division by zero.
    return priceOf(secondsLeft, std::max(1, Player::get()->getSecondPerCashToSpeedUpCar()), 1);
}

int SpeedUpPrices::ofBreeding(double secondsLeft) {
    return priceOf(secondsLeft, 3600, 5);
}

int SpeedUpPrices::ofResearch(double secondsLeft) {
    return priceOf(secondsLeft, 420, 1);
}

int SpeedUpPrices::ofCrafting(double secondsLeft) {
    return priceOf(secondsLeft, 420, 1);
}

int SpeedUpPrices::ofSales(double secondsLeft) {
    return priceOf(secondsLeft, 900, 1);
}

int SpeedUpPrices::ofTakings(double secondsLeft, int cashInDesk) {
    // 3600 seconds alone cost 3, but with 10 cash in the desk the price is 10.
    return std::max(priceOf(secondsLeft, 1800, 1), cashInDesk);
}

int SpeedUpPrices::ofBuilding(double missingPoints) {
    return priceOf(missingPoints, 600, 5);
}

int SpeedUpPrices::ofChest(double missingPoints, int pointsPerCash) {
    constexpr int kUsualPointsPerCash = 200;
    return priceOf(missingPoints, pointsPerCash > 0 ? pointsPerCash : kUsualPointsPerCash, 15);
}
