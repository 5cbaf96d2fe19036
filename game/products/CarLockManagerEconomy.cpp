// The formulas are in single precision and in this order on purpose: prices are cut to whole numbers, and any other
// way of rounding moves some of them by one.

#include "products/CarLockManager.h"

#include "base/GxNumbers.h"
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "customers/DemandManager.h"
#include "player/Player.h"

namespace {

// Reputation beyond this adds no more demand, because the share taken from it stops at 1.
constexpr double kFullReputation = 60'000'000;
// What counts towards a quicker sale
constexpr float kMostQuality = 30;
// This cap and the one on quality hold for the selling time alone; getFinalPriceForCarIndex takes
// both values uncapped.
constexpr float kMostBonus = 70;
constexpr double kTutorialSalingTime = 1.5;
constexpr double kSecondsPerSalingTime = 5;

/// Each step's share of the model's working points, for "wpModel" 0 and 1. A dinosaur's steps have theirs in the
/// catalogue's "buildWaitTimes".
constexpr struct {
    // The key of the step in the finished table. In both share columns the rows add up to 1, so a
    // change to one share has to be balanced by another, or a model's steps no longer add up to
    // its working points.
    const char* step;
    float share[2];
} kStepShares[] = {
    {"Engine", {0.05f, 0.2f}},     {"Interior1", {0.02f, 0.01f}}, {"Interior2", {0.02f, 0.01f}},
    {"Interior3", {0.02f, 0.01f}}, {"Chassis", {0.2f, 0.2f}},     {"Panel1", {0.04f, 0.04f}},
    {"Panel2", {0.05f, 0.05f}},    {"Panel3", {0.05f, 0.05f}},    {"Door1", {0.05f, 0.05f}},
    {"Door2", {0.05f, 0.05f}},     {"Arm1", {0.05f, 0.02f}},      {"Arm2", {0.05f, 0.02f}},
    {"Roue1", {0.05f, 0.02f}},     {"Roue2", {0.05f, 0.02f}},     {"Exhaust1", {0.02f, 0.01f}},
    {"Paint", {0.23f, 0.24f}},
};
// The shares of both doors together, 0.05 + 0.05, so that a body with a single door still uses up
// the whole total.
constexpr float kOnlyDoorShare = 0.1f;
constexpr double kDropPoints = 0.5;

// Comes out negative for an entry whose sale value lies below its price, and the callers then
// subtract it.
int marginOf(const RHDict& entry) {
    return gxSaturatedDifference(entry.getInt("SaleValue"), entry.getInt("PriceInCoins"));
}

} // namespace

// The stage kit's bonus raises only the margin, not the price below it. With a price of 100, a
// sale value of 150 and a bonus of 0.5 this gives 100 + 50 * 1.5 = 175.
int CarLockManager::getSalePriceForCarIndex(int carIndex) const {
    const float bonus = getProfitForStageKit(getStageKitForCarIndex(carIndex));
    return gxSaturatedInt(getCoinsPriceForCarIndex(carIndex) + marginOf(getEntry(carIndex)) * (bonus + 1));
}

double CarLockManager::getCarFinalDemandForCarIndex(int carIndex, float quality, float priceDiscount,
                                                    float priceBonus) const {
    const auto ofModel = static_cast<float>(DemandManager::get()->getDemandForCarIndex(carIndex));
    // Squaring loses the sign, so it is put back by hand. A positive priceDiscount is a dearer
    // price, as getFinalPriceForCarIndex adds it to 100. With a sign of -1, a value of -20 gives
    // -400 / -10 = 40 points more demand.
    const float ofPrice = Player::getSign(gxSaturatedInt(priceDiscount)) * priceDiscount * priceDiscount / -10;
    // A share of full reputation, worth up to 20 points below: 30,000,000 gives 0.5 and so 10
    // points.
    const auto reputation = static_cast<float>(
        std::min(ReputationManager::get()->getGeneralReputation(), kFullReputation) / kFullReputation);
    const float image =
        BrandManager::get()->getImageBoostForImage(RHDict(getConsequenceDic(carIndex)).getDictionary("image"));
    const float general = DemandManager::get()->getCurrentDemand();
    return ofModel + priceBonus + ofPrice + reputation * 20 + quality / 4 + image * 20 + general;
}

// All changes are added up as percents before the one multiplication. A sale price of 200 with a
// discount of -20 and a quality of 10 is taken at 90 percent and gives 180. General demand
// strengthens only the bonus: at a demand of 50, a bonus of 10 counts as 15.
int CarLockManager::getFinalPriceForCarIndex(int carIndex, float quality, float priceDiscount, float priceBonus) const {
    const float general = DemandManager::get()->getCurrentDemand();
    const float percent = priceDiscount + 100 + priceBonus * (general / 100 + 1) + quality;
    return gxSaturatedInt(getSalePriceForCarIndex(carIndex) * percent / 100);
}

double CarLockManager::getCarSalingTimeForCarIndex(int carIndex, float quality, float priceDiscount,
                                                   float priceBonus) const {
    // Demand plays no part for the very first product or until this tutorial step is finished: the
    // sale then takes 1.5 * 5 = 7.5 seconds.
    if (getTotalNumberOfCarBuilt() == 1 || !Player::get()->isTutorialFinished("carIsReadyToSale"))
        return kTutorialSalingTime * kSecondsPerSalingTime;
    const auto demand = static_cast<float>(getCarFinalDemandForCarIndex(
        carIndex, std::min(quality, kMostQuality), priceDiscount, std::min(priceBonus, kMostBonus)));
    // Both branches give 1 at a demand of 0, so the time doesn't jump there. Unwanted models slow
    // down much faster than wanted ones speed up: -20 doubles the time, while it takes 119 to
    // halve it.
    const float factor = demand > 0 ? demand / -357 * 1.5f + 1 : demand / -20 + 1;
    return getEntry(carIndex).getDouble("SalingTime") * factor * kSecondsPerSalingTime;
}

int CarLockManager::getMinSalingTime(int carIndex) const {
    return RHDict(getCarData(carIndex)).getInt("minSalingTime");
}

int CarLockManager::getCoinsPriceForCarIndex(int carIndex) const {
    return getEntry(carIndex).getInt("PriceInCoins");
}

// Reads "PriceCoins", another key than the "PriceInCoins" that the sale price and the margin are
// built on, so the two getters can't stand in for each other.
int CarLockManager::getCarPriceInCoins(int carIndex) const {
    return getEntry(carIndex).getInt("PriceCoins");
}

// Level 1 gives the minimum, and each further level adds 0.33 of the span. From 100 to 200, level
// 2 gives 133 and level 4 gives 199, just short of the maximum. Level 0, a model not yet built,
// counts as level 1.
int CarLockManager::getPerformanceForCarIndex(int carIndex, int level) const {
    const RHDict performance = getEntry(carIndex).getDictionaryEx("Performance");
    const int low = performance.getInt("min");
    const int span = gxSaturatedDifference(performance.getInt("max"), low);
    return gxSaturatedInt(span * 0.33f * (std::max(level, 1) - 1) + low);
}

// Each level takes off a tenth of the base value: 200 becomes 160 at level 2. Level 0 isn't raised
// to 1 here, so it keeps the full value.
int CarLockManager::getCo2ForCarIndex(int carIndex, int level) const {
    return gxSaturatedInt(getEntry(carIndex).getDictionaryEx("Performance").getInt("co2") * (level * -0.1f + 1));
}

// A margin of 100, a price of 200, 50 working points and a performance of 100 give 30 + 20 + 15 +
// 10 = 75. Performance is taken at the present stage kit, so the reward grows with upgrades.
int CarLockManager::getXpReward(int carIndex) const {
    gxLog("%s : Car %i", __func__, carIndex);
    const RHDict entry = getEntry(carIndex);
    const int performance = getPerformanceForCarIndex(carIndex, getStageKitForCarIndex(carIndex));
    return gxSaturatedInt(marginOf(entry) * 0.3f + getCoinsPriceForCarIndex(carIndex) * 0.1f +
                          entry.getInt("totalWp") * 0.3f + performance * 0.1f);
}

GxDictionary* CarLockManager::getConsequenceDic(int carIndex) const {
    return getEntry(carIndex).getDictionary("consequence");
}

int CarLockManager::getTotalWpForCar(int carIndex) const {
    return RHDict(getCarData(carIndex)).getInt("totalWp");
}

GxDictionary* CarLockManager::getCarBuildWaitTimeTableForIndex(int carIndex) const {
    const RHDict entry = getCarData(carIndex);
    const RHDict table = RHDict::create();
    const int column = entry.getInt("wpModel");
    // The shares have two columns, so any other value must not get as far as the index below. The
    // caller receives an empty table instead.
    if (column != 0 && column != 1)
        return table;

    // As long as nothing has been built, the tutorial's own points replace the model's.
    const int total = getTotalNumberOfCarBuilt() == 0 ? getTutorialWp() : entry.getInt("totalWp");
    for (const auto& row : kStepShares)
        table.setDouble(row.step, total * row.share[column]);
    table.setDouble("DropOnGround", kDropPoints);
    // Door1 is overwritten after the loop has filled it, and takes over the points of the door
    // that is removed.
    if (!entry.getDictionaryEx("PositionEnd").hasObject("door2")) {
        table.setDouble("Door1", total * kOnlyDoorShare);
        table.removeKeys({"Door2"});
    }
    return table;
}
