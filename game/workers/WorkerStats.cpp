/*
 * Computes a worker's level, stats, experience and stamina, and keeps the matching fields of his
 * record up to date. getCurrentGDValue is the centre: it drops expired effects, derives the level
 * from experience and refills stats_ and bonus_, from which the getters read. Battle workers keep
 * the level they were given, and their experience isn't written to the record. A second group of
 * methods estimates stats for a level or score from the model alone, which the patch for older
 * saves uses to work out what a worker is owed.
 */
#include "workers/Worker.h"

#include "base/GxNumbers.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/Car.h"
#include "research/ResearchManager.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

namespace {

constexpr double kBrainWashSpeedFactor = 1.05;
constexpr double kFirstVersionWithFusedStats = 1.702;

// Pairs each stat's key in the records with its field. The loops below build "Min", "Max" and
// "Change" keys from these names, so a name must match the data exactly.
constexpr std::pair<const char*, int Stats::*> kStats[] = {
    {"stamina", &Stats::stamina}, {"speed", &Stats::speed}, {"wp", &Stats::wp}, {"quality", &Stats::quality}};

// Counts the thresholds reached, an exact hit included: with 0, 100 and 300, an xp of 150 gives
// level 2.
int levelFor(int xp, const RHArray& thresholds) {
    int level = 0;
    for (int index = 0; index < thresholds.count(); ++index)
        level += thresholds.getIntAt(index) <= xp;
    return level;
}

// Level 1 gives Min and level 11 gives Max, unlike StatValue, which counts from 0. With 10 to 30,
// level 6 gives 20; a divisor of 2 halves the range and gives 15.
int statAtLevel(const RHDict& model, const std::string& stat, float level, int rangeDivisor) {
    const int min = model.getInt(stat + "Min");
    const int range = gxSaturatedDifference(model.getInt(stat + "Max"), min) / rangeDivisor;
    return gxSaturatedInt(static_cast<float>(min) + static_cast<float>(range) * (level - 1) / 10);
}

Stats statsAtScore(const RHDict& model, int score, int rangeDivisor) {
    const auto modelScore = static_cast<float>(WorkerManager::computeWfForData(model));
    // A score equal to the model's own is level 1, and four times that score is 300 percent more,
    // hence level 23. A model that scores 0 can't be divided by and counts as level 1.
    const float level = modelScore != 0 ? (static_cast<float>(score * 100.0) / modelScore - 100) * 22 / 300 + 1 : 1;
    Stats stats;
    for (const auto& [name, field] : kStats)
        stats.*field = statAtLevel(model, name, level, rangeDivisor);
    return stats;
}

} // namespace

Stats operator-(const Stats& one, const Stats& other) {
    Stats difference;
    for (const auto& [name, field] : kStats)
        difference.*field = gxSaturatedDifference(one.*field, other.*field);
    return difference;
}

void Worker::getCurrentGDValue() {
    // Goes first, so that the percentages added up below come from effects that still run.
    dropExpiredEffects();
    if (!isBattleWorker_) {
        curLevel_ = levelFor(curXp_, workerLevelData_);
        // The record gets the capped level for display, while the stats below use the uncapped
        // curLevel_.
        record().setInt("level", getShownLevel());
    }
    // StatValue counts from 0, so an ordinary worker of level 1 has exactly the model's Min. A
    // battle worker's level is passed on as it is.
    const int levelsGained = isBattleWorker_ ? curLevel_ : curLevel_ - 1;
    const RHDict percentages = WorkerManager::computeAllModificatorInOne(workerModificator_);
    for (const auto& [name, field] : kStats) {
        const StatValue value(record(), percentages, name, levelsGained);
        stats_.*field = value.total;
        bonus_.*field = value.bonus;
    }
    // Applied after the loop, to the total only: a speed of 200 becomes 210, and bonus_ doesn't
    // show the difference.
    if (ResearchManager::get()->isTechnologyAcquired("brainWash", 1))
        stats_.speed = gxSaturatedInt(stats_.speed * kBrainWashSpeedFactor);
}

void Worker::updateCurrentModificator() {
    // The expiry check always runs; the stats are recomputed only if an effect has really ended.
    if (dropExpiredEffects() && !isBattleWorker_)
        getCurrentGDValue();
}

bool Worker::dropExpiredEffects() {
    const std::size_t before = workerModificator_->count();
    for (const RHDict effect : GxForeach<GxDictionary>(workerModificator_)) {
        if (effect.getDouble("expirationDate") < PlatformInterface::getCurrentTime()) {
            workerModificator_->removeObject(effect.data());
            resetEffect(effect);
        }
    }
    return workerModificator_->count() < before;
}

float Worker::getCurQuality() {
    if (!isBattleWorker_)
        getCurrentGDValue();
    const auto* product = dynamic_cast<Car*>(workingTarget_.data());
    const int carIndex = product ? product->getCarToBuild() : 0;
    // Only a product with a car to build brings in the model's strengths and weaknesses. With a
    // factor of 0.5, a quality of 40 counts as 20.
    const float factor = carIndex != 0 ? TargetFactors::forProduct(model(), carIndex).quality : 1;
    return static_cast<float>(stats_.quality) * factor;
}

float Worker::getCurentWp() {
    if (!isBattleWorker_)
        getCurrentGDValue();
    return static_cast<float>(stats_.wp);
}

int Worker::getShownLevel() const {
    const RHArray thresholds = workerLevelData_;
    // The last two thresholds are never shown as levels: with 12 of them the display stops at 10.
    // It also never falls below 1.
    return std::max(1, std::min(levelFor(curXp_, thresholds), thresholds.count() - 2));
}

void Worker::gainXp(int points) {
    const int percent = RHDict(WorkerManager::computeAllModificatorInOne(workerModificator_)).getInt("xpGain");
    // With a bonus of 50 percent, 10 points count as 15. The sum saturates instead of overflowing.
    // The level follows at the next getCurrentGDValue.
    curXp_ = gxSaturatedSum(curXp_, gxSaturatedInt(points * (100.0 + percent) / 100));
    if (!isBattleWorker_)
        record().setInt("curXp", curXp_);
}

void Worker::initStamina() {
    // Refreshes the stats first, because the full stamina is taken from them. The record then
    // holds the full value as "stamina" and the current one as "curStamina".
    getCurrentGDValue();
    stamina_ = static_cast<float>(stats_.stamina);
    record().setDouble("stamina", stamina_);
    saveStamina();
}

void Worker::saveStamina() {
    record().setDouble("curStamina", stamina_);
}

bool Worker::isTempWorker() const {
    return record().hasObject("lengthInHours");
}

int Worker::getBattleForce() const {
    return WorkerManager::computeBattleForce(record());
}

GxDictionary* Worker::customizeWorkerModelData(GxDictionary* model) {
    // Works on a copy, so the model passed in keeps its values. Each bound gets a factor of its
    // own, drawn separately.
    const RHDict custom = GxDictionary::createWithDictionary(model);
    const auto scale = [&custom](const std::string& key, float factor) {
        custom.setDouble(key, static_cast<float>(custom.getDouble(key)) * factor);
    };
    for (const std::string stat : {"quality", "speed"}) {
        scale(stat + "Min", randomBetween(0.3f, 1.3f));
        scale(stat + "Max", randomBetween(0.5f, 2.5f));
    }
    scale("wpMin", 1);
    scale("wpMax", 1);
    return custom;
}

int Worker::getStatForLevel(const std::string& stat, float level) const {
    return statAtLevel(model(), stat, level, 1);
}

// Like getStatForLevel, but with half the range between Min and Max.
int Worker::getFakeStatForLevel(const std::string& stat, float level) const {
    return statAtLevel(model(), stat, level, 2);
}

Stats Worker::getStatsForWF(int score) const {
    return statsAtScore(model(), score, 1);
}

Stats Worker::getFakeStatsForWF(int score) const {
    return statsAtScore(model(), score, 2);
}

void Worker::patchFor1701Modificator() {
    // Leaves alone newer saves and workers whose score was never changed.
    if (Player::get()->getSaveVersion() >= kFirstVersionWithFusedStats || record().getInt("wfChange") == 0)
        return;
    const int score = WorkerManager::computeWfForWorker(this);
    // The difference between the full and the halved range at his present score: for 10 to 30 at
    // level 6, that is 20 - 15 = 5.
    const Stats gain = getStatsForWF(score) - getFakeStatsForWF(score);

    // Nested in the way workerConsequenceOf reads an item, so that the gain goes through the same
    // path as an item's effect.
    const RHDict change = RHDict::create(), consequence = RHDict::create(), item = RHDict::create();
    change.setInt("isPermanent", 1);
    change.setInt("target", 1);
    for (const auto& [name, field] : kStats)
        change.setInt(std::string(name) + "Change", gain.*field);
    consequence.setDictionary("workerConsequence", change);
    item.setDictionary("consequence", consequence);
    WorkerManager::get()->applyItemConsequence(item, this);
    // The new stats must reach the disk together with the new version.
    Player::get()->shallSaveAllDataTurnOn();
}
