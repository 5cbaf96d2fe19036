/*
 * Keeps count of what the player has built and derives each model's stage kit from it.
 * addCarToBuildData is the way in: it raises the counters, stores them with the player and then
 * lets updateStageKiftForCarIndex compare the new count with the kits' requirements. The counters
 * and the reached level live in the player's built data, while the requirements, bonuses and
 * prices come from stageKitData_. The prices and rewards of a model build on the level kept here.
 */
#include "products/CarLockManager.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"

namespace {

constexpr int kTopStageKit = 4;
constexpr const char* kBuilt = "numberOfCarBuilt";
constexpr const char* kBuiltThisYear = "numberOfCarBuiltYearly";
constexpr const char* kStageKit = "stageKit";

/// A loose, empty one for a model that was never built.
RHDict builtDataOf(int carIndex) {
    return RHDict(Player::get()->getCarBuiltData()).getCarDictionary(carIndex);
}

// Level 2 gives "stageKit2", the key of a kit in stageKitData_. Without a number the same word is
// the key of the reached level in the built data.
std::string stageKitKey(int level) {
    return kStageKit + std::to_string(level);
}

} // namespace

std::string CarLockManager::getBuiltAchievement(int carIndex) {
    return gxFormat("carBuilt%i_id", carIndex);
}

void CarLockManager::addCarToBuildData(int carIndex) {
    Player* player = Player::get();
    const RHDict data = builtDataOf(carIndex);
    // First product of the model: it earns the achievement, enters the collection and starts at
    // stage kit 1, so reaching level 1 isn't reported as an upgrade.
    if (data.getInt(kBuilt) == 0) {
        RHGameCenterManager::postAchievement(getBuiltAchievement(carIndex), 100);
        player->getCarCollectionPool()->addObject(GxString::create(std::to_string(carIndex)));
        data.setInt(kStageKit, 1);
    }
    for (const char* counter : {kBuilt, kBuiltThisYear})
        data.setInt(counter, gxSaturatedSum(data.getInt(counter), 1));
    // For a new model the data is still loose and would be lost without this. It has to come
    // before the stage kit update, which reads the count from the player again.
    player->getCarBuiltData()->setObject(RHDict::getCarKey(carIndex), data);
    player->setLastCarBuilt(carIndex);

    updateStageKiftForCarIndex(carIndex);
    GameManager::get()->updateCarBuiltScore();
}

void CarLockManager::buildOneOfAll() {
    for (int model = 1; model <= getModelCount(); ++model)
        addCarToBuildData(model);
}

int CarLockManager::getNumberOfCarBuilt(int carIndex) const {
    return builtDataOf(carIndex).getInt(kBuilt);
}

int CarLockManager::getNumberOfCarBuiltThisYear(int carIndex) const {
    return builtDataOf(carIndex).getInt(kBuiltThisYear);
}

int CarLockManager::getTotalNumberOfCarBuilt() const {
    int total = 0;
    // The sum stops at the largest int instead of overflowing.
    for (int model = 1; model <= getModelCount(); ++model)
        total = gxSaturatedSum(total, getNumberOfCarBuilt(model));
    return total;
}

void CarLockManager::resetNumberOfCarBuiltThisYear() {
    for (int model = 1; model <= getModelCount(); ++model)
        builtDataOf(model).setInt(kBuiltThisYear, 0);
    Player::get()->setShallSaveCarLockData(true);
}

int CarLockManager::getStageKitForCarIndex(int carIndex) const {
    return builtDataOf(carIndex).getInt(kStageKit);
}

void CarLockManager::updateStageKiftForCarIndex(int carIndex) {
    const int built = getNumberOfCarBuilt(carIndex);
    int reached = 0;
    for (int level = 1; level <= kTopStageKit; ++level) {
        const auto* kit = RHDict(stageKitData_).getObject<GxDictionary>(stageKitKey(level));
        const int needed = kit ? kit->valueForKey("carToBuild")->intValue() : 0;
        gxLog("car to build %i", needed);
        gxLog("numberOfCarBuilt %i", built);
        // Keeps the highest level whose requirement is met. With requirements of 1, 10, 50 and
        // 100, a count of 60 reaches level 3. A level without a kit is passed over.
        if (kit && built >= needed)
            reached = level;
    }
    Player::get()->setShallSaveCarLockData(true);
    // A level is never lowered, even if the requirements have since been raised.
    if (reached <= getStageKitForCarIndex(carIndex))
        return;

    GameManager::get()->logGameEvent("CAR_UPGRADED",
                                     {{"CAR_MODEL", RHDict::getCarKey(carIndex)}, {"STAGE_KIT", stageKitKey(reached)}});
    EventManager::get()->makeStageKitUnlock(carIndex);
    // Written last, so the old level is still stored while the event manager is told.
    builtDataOf(carIndex).setInt(kStageKit, reached);
}

// A fraction and not a percent: getSalePriceForCarIndex adds 1 to it and multiplies the margin by
// the sum.
float CarLockManager::getProfitForStageKit(int level) const {
    return static_cast<float>(RHDict(stageKitData_).getDictionaryEx(stageKitKey(level)).getDouble("profitBonus"));
}

int CarLockManager::getPriceOfStageKitUpgrade(int level) const {
    return RHDict(stageKitData_).getDictionaryEx(stageKitKey(level)).getInt("priceInCash");
}

void CarLockManager::setLastCarBuilt(int carIndex) {
    lastCarBuilt_ = carIndex;
    // Kept next to the models' own entries in the built data, so it is saved along with them.
    RHDict(Player::get()->getCarBuiltData()).setInt("lastCarBuilt", carIndex);
    Player::get()->setShallSaveCarLockData(true);
}
