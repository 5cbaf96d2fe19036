/*
 * Turns a mystery card into a kind and a number, and pays it out. A record from the player's pool
 * leads to a definition, whose type text picks the kind; grant then acts on these. Level and
 * jackpot are settled when the reward is made, so a level gained before grant changes nothing.
 */
#include "events/MysteryReward.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "events/Rewards.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "services/CashReport.h"
#include "workers/WorkerManager.h"

#include <map>

namespace {

using Kind = MysteryReward::Kind;

constexpr int kFirstMultipliedLevel = 10;
constexpr int kLevelsPerMultiple = 5;
constexpr int kPartKinds = 4;
constexpr int kFirstPartObjective = 15;
constexpr float kStreetX = -1850;

// Two spellings of the donut card lead to one kind. A type that isn't listed becomes Kind::None,
// and grant then does nothing.
const std::map<std::string, Kind> kKinds = {
    {"freeCoin", Kind::Coins},     {"freeCash", Kind::Cash},
    {"freeXp", Kind::Xp},          {"freeDonut", Kind::Donuts},
    {"freeDonuts", Kind::Donuts},  {"freeFuel", Kind::Fuel},
    {"freeItems", Kind::Items},    {"freeSkill", Kind::Skill},
    {"freeWorker", Kind::Worker},  {"freeCar", Kind::Car},
    {"freePart", Kind::Part},      {"freeGoldenShower", Kind::GoldenShower},
    {"freeZombie", Kind::Zombies}, {"applyConsequence", Kind::Consequence},
};

int multipliedByLevel(int value) {
    const int level = Player::get()->getGeneralPlayerLevel();
    // The whole-number division makes steps of five levels: 1 up to level 9, 2 from 10 to 14, 3
    // from 15. A value of 100 gives 300 at level 17.
    const int multiplier = level < kFirstMultipliedLevel ? 1 : level / kLevelsPerMultiple;
    return gxSaturatedInt(static_cast<float>(value) * static_cast<float>(multiplier));
}

int objectiveOfPart(int part) {
    // Parts 1 to 4 become 15 to 18, any other number 0.
    return part >= 1 && part <= kPartKinds ? kFirstPartObjective + part - 1 : 0;
}

void unleashZombies() {
    EventManager::get()->oweZombieAttack();
    Rewards::showFactoryAt(kStreetX);
}

} // namespace

MysteryReward MysteryReward::ofDefinition(const RHDict& definition) {
    const auto known = kKinds.find(definition.getString("ModelType"));
    const Kind kind = known == kKinds.end() ? Kind::None : known->second;
    const int value = definition.getInt("Value");
    return {definition, kind, kind == Kind::Coins || kind == Kind::Xp ? multipliedByLevel(value) : value};
}

MysteryReward MysteryReward::ofRecord(const RHDict& record) {
    const RHArray shipped = Player::get()->getAllMysteryCardData();
    // Records count from 1 and the shipped array from 0. The saturated difference keeps the
    // smallest int from wrapping round to a large index.
    const int index = gxSaturatedDifference(record.getInt(kIndexKey), 1);
    MysteryReward reward = ofDefinition(record.hasObject(kIndexKey) ? shipped.getDictionaryExAt(index) : record);
    // Comes after the level's multiple, so the jackpot is paid as it was shown. A record without
    // an index is its own definition.
    reward.value = record.getInt(kJackpotKey, reward.value);
    return reward;
}

void MysteryReward::grant() const {
    Player& player = *Player::get();
    WorkerManager& workers = *WorkerManager::get();
    switch (kind) {
    case Kind::None:
        return;
    case Kind::Coins:
        player.addCoins(value);
        return;
    case Kind::Cash:
        player.addCash(value);
        return reportCashGain(value, "mystery gain");
    case Kind::Xp:
        return player.addXp(value);
    case Kind::Donuts:
        player.addPayingDonuts(value);
        return;
    case Kind::Fuel:
        player.addPayingFuel(value);
        return;
    case Kind::Items:
        return Rewards::repeat(value, [&] { workers.addRandomItem(); });
    case Kind::Skill:
        return workers.addSkillByIndex(value);
    case Kind::Worker:
        // A worker described in the card itself goes before the index.
        if (definition.hasDictionary("worker"))
            return workers.addWorkerByData(definition.getDictionary("worker"), /*reveal*/ true);
        return workers.addWorkerByIndex(value, /*reveal*/ true);
    case Kind::Car:
        // First, since an empty slot starts the product at once.
        player.setNextItemFree(true);
        return player.addCarToBuild(value);
    case Kind::Part:
        return CarLockManager::get()->incrementCollectedPart(objectiveOfPart(value), definition.getInt("carIndex"));
    case Kind::GoldenShower:
        Rewards::showFactoryAt(Rewards::kFactoryFloorX);
        return player.startCoinShower(value);
    case Kind::Zombies:
        return unleashZombies();
    case Kind::Consequence:
        // The two log lines enclose the consequence: a first one without the second shows that it
        // didn't run to its end.
        gxLog("MYSTERY CARD START TO COLLECT");
        EventManager::get()->applyConsequence(definition.getDictionary("consequence"));
        return gxLog("MYSTERY CARD WAS CORRECTLY COLLECTED");
    }
}
