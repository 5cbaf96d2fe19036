/*
 * Reads stats, work factors and permissions out of worker records and models, and holds the small
 * random helpers. Stats come from StatValue, which interpolates a model's range by level and adds
 * the changes by effects and items. Work factors come from a text list search shared by products
 * and chests, which differ only in how they match a target. Nothing here keeps state; the player,
 * the managers and the running scene are asked anew at each call.
 */
#include "workers/WorkerRules.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "factory/MainGameLayer.h"
#include "factory/TreasureChest.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/Car.h"
#include "research/WorkerCraftingManager.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "workers/WorkerManager.h"

namespace {

constexpr double kLevelsFromMinToMax = 10;

int statWithEffects(const RHDict& record, const std::string& stat, int level) {
    // The percentages come from the record's own list of running effects, so this works without a
    // Worker object.
    const RHDict percentages = WorkerManager::computeAllModificatorInOne(record.getArray("workerModificator"));
    return StatValue(record, percentages, stat, level).total;
}

// Takes the first entry that has enough fields and matches, and leaves the factors untouched if
// there is none.
template <class Matches>
bool takeFirstMatch(const RHArray& entries, std::size_t minFields, Matches matches, TargetFactors& factors) {
    for (int index = 0; index < entries.count(); ++index) {
        std::vector<std::string> fields = StringUtils::split(entries.getStringAt(index)->getText(), ':');
        if (fields.size() < minFields || !matches(fields[0]))
            continue;
        // Gives each entry exactly five fields, so that reading fields 1 to 4 stays in bounds even
        // for a shorter text.
        fields.resize(TargetFactors::kAllFields);
        const auto factor = [&fields](int field) {
            return static_cast<float>(StringUtils::parseDouble(fields[field]));
        };
        factors = {factor(1), factor(2), factor(3), factor(4)};
        return true;
    }
    return false;
}

template <class Matches>
TargetFactors lookUp(const RHDict& model, std::size_t minFields, Matches matches) {
    TargetFactors factors;
    // The strong list is searched only if the weak one has no match. If neither matches, all
    // factors stay 1.
    if (!takeFirstMatch(model.getObject<GxArray>("weak"), minFields, matches, factors))
        factors.isStrong = takeFirstMatch(model.getObject<GxArray>("strong"), minFields, matches, factors);
    return factors;
}

} // namespace

GxForeach<Worker> roster() {
    // Before there is a player, the loop simply runs over nothing.
    return GxForeach<Worker>(Player::get() ? Player::get()->getWorkerPool() : nullptr);
}

bool isOfCommonModel(const RHDict& record) {
    const std::string model = record.getString("WorkerModel");
    return model == "Human" || model == "Red";
}

bool hasFreeItemSlot(const Worker* worker) {
    return worker->getWorkerModificator()->count() < kItemSlots;
}

bool canOpenCraftingMenu() {
    const GxScene* scene = GxDirector::get()->getRunningScene();
    // The factory must be the first child of the running scene, so any other scene on top rules
    // crafting out.
    return scene && dynamic_cast<MainGameLayer*>(scene->getChildAt(0)) &&
           WorkerCraftingManager::get()->isWorkerCraftingEnabled() && PlatformInterface::isConnectedToNet();
}

RHDict workerConsequenceOf(const RHDict& item) {
    return item.getDictionaryEx("consequence").getDictionaryEx("workerConsequence");
}

// With a Min of 10, a Max of 30 and level 5, the base is 20. Effects of 50 percent give a bonus of
// 10, and a permanent change of 3 makes the total 33. The percentage applies to the base alone,
// not to the permanent change. Levels above 10 go on past Max.
StatValue::StatValue(const RHDict& record, const RHDict& percentages, const std::string& stat, int level) {
    const RHDict model = record.getDictionary("workerModelData");
    const double range = model.getInt(stat + "Max") - model.getDouble(stat + "Min");
    const int base = gxSaturatedInt(model.getInt(stat + "Min") + range * level / kLevelsFromMinToMax);
    const auto percent = static_cast<float>(percentages.getDouble(stat + "Change"));
    bonus = gxSaturatedInt(static_cast<float>(base) * (percent / 100));
    total = gxSaturatedSum(gxSaturatedSum(base, bonus), record.getInt(stat + "Change"));
}

int getStaminaForWorker(const RHDict& record, int level) {
    return statWithEffects(record, "stamina", level);
}

int getWorkingPointsForWorker(const RHDict& record, int level) {
    return statWithEffects(record, "wp", level);
}

TargetFactors TargetFactors::forProduct(const RHDict& model, int carIndex, std::size_t minFields) {
    return lookUp(model, minFields,
                  [carIndex](const std::string& target) { return StringUtils::parseInt(target) == carIndex; });
}

TargetFactors TargetFactors::forChest(const RHDict& model, std::size_t minFields) {
    // Every chest is the same to a worker: the prefix decides, and the rest of the target is
    // ignored.
    return lookUp(model, minFields, [](const std::string& target) { return StringUtils::hasPrefix(target, "chest"); });
}

TargetFactors TargetFactors::forTarget(const RHDict& model, const GxNode* target, int carIndex) {
    if (dynamic_cast<const Car*>(target))
        return forProduct(model, carIndex);
    return dynamic_cast<const TreasureChest*>(target) ? forChest(model) : TargetFactors();
}

float randomBetween(float low, float high) {
    return low + (high - low) * gxRandomFraction();
}

bool withChance(int percent) {
    // The draw is one of 0 to 99, so 30 succeeds for 0 to 29, 0 never does and 100 always does.
    return static_cast<int>(gxRandomBelow(100)) < percent;
}

int randomTake(int count) {
    return 1 + static_cast<int>(gxRandomBelow(count));
}
