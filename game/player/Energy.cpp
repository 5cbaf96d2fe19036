/*
 * Takes a snapshot of the player's donuts or fuel and computes its limit and refill from that copy
 * alone.
 */
#include "player/Energy.h"

#include "base/GxNumbers.h"
#include "player/Player.h"

#include <algorithm>

Energy Energy::donutsOf(const Player& player) {
    return {player.getGeneralDonutValue(), player.getPayingDonuts(), player.getMaxDonut(),
            player.getSecondsForFreeDonuts()};
}

Energy Energy::fuelOf(const Player& player) {
    return {player.getGeneralFuelValue(), player.getPayingFuel(), player.getMaxFuel(), player.getSecondForFreeFuel()};
}

int Energy::limit() const {
    return gxSaturatedSum(maximum, bought);
}

int Energy::refilled(double seconds, int cap) const {
    // With total 10 and 300 seconds per unit, 900 seconds give 13, or 12 under a cap of 12.
    return std::min(gxSaturatedSum(total, std::max(0.0, seconds) / secondsPerUnit), cap);
}
