/*
 * Works out what becomes of a worker and his duplicates when they are fused, and applies it. The
 * constructor picks the strongest as survivor, adds part of the others' force to his and derives
 * the gain in stats and the price, without changing any worker. The caller then runs
 * eraseDuplicates() and improveSurvivor(), which use those stored results.
 */
#include "workers/Fusion.h"

#include "base/GxNumbers.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

constexpr int kUsualCashPrice = 10;

/// Those of the level at which the model reaches that WF.
Stats getStatsAtWf(const RHDict& model, float modelWf, float wf) {
    // Force equal to the model's gives level 1, and four times as much gives (400 - 100) * 22 /
    // 300 + 1 = 23. A model without force stays at 1, which avoids dividing by zero.
    const float level = modelWf != 0 ? (wf * 100 / modelWf - 100) * 22 / 300 + 1 : 1;
    const auto stat = [&](const std::string& name) {
        const int min = model.getInt(name + "Min");
        // Five levels add half the range: from 10 to 30, level 6 gives 20. Higher levels may pass
        // the maximum.
        const int halfRange = gxSaturatedDifference(model.getInt(name + "Max"), min) / 2;
        return gxSaturatedInt(static_cast<float>(min) + static_cast<float>(halfRange) * (level - 1) / 5);
    };
    return {stat("quality"), stat("speed"), stat("wp"), stat("stamina")};
}

int getPrice(const RHDict& record, float modelWf, float wf) {
    const int cash = record.getArrayEx("Price").getDictionaryExAt(0).getInt("PriceInCash", kUsualCashPrice);
    // A double, so that squaring it can't overflow an int. With a base of 10, a model force of 100
    // and a new force of 200, the price is 100 + 100 * 0.5 = 150.
    const double base = gxSaturatedInt(static_cast<float>(cash) * Player::get()->getFusePriceFactor());
    const float aboveModel = wf != 0 ? (wf - modelWf) / wf : 0;
    return std::max(0, gxSaturatedInt(base * base + base * base * aboveModel));
}

} // namespace

Fusion::Fusion(Worker* worker) : survivor(worker), duplicates(WorkerManager::get()->findDuplicates(recordOf(worker))) {
    int bestWf = 0, totalWf = 0;
    for (Worker* each : duplicates) {
        const int wf = WorkerManager::computeWfForWorker(each);
        totalWf = gxSaturatedSum(totalWf, wf);
        // Of equals the first found stays. If none has a force above 0, the given worker remains
        // the survivor.
        if (wf > bestWf) {
            bestWf = wf;
            survivor = each;
        }
    }
    // He must leave the list, or eraseDuplicates() would erase him too.
    duplicates.erase(std::remove(duplicates.begin(), duplicates.end(), survivor), duplicates.end());

    const RHDict model = recordOf(worker).getDictionary("workerModelData");
    const auto modelWf = static_cast<float>(WorkerManager::computeWfForData(model));
    // Forces of 100, 80 and 60 leave 140 for the others; at a factor of 0.5 the new force is 170.
    const auto othersWf = static_cast<float>(gxSaturatedDifference(totalWf, bestWf));
    const int newWf = gxSaturatedSum(bestWf, gxSaturatedInt(othersWf * Player::get()->getFuseXPFactor()));
    // His crystals have no part in his WF, and stay on top.
    gain = getStatsAtWf(model, modelWf, static_cast<float>(newWf)) -
           getStatsAtWf(model, modelWf, static_cast<float>(bestWf));
    wfGain = gxSaturatedDifference(newWf, WorkerManager::computeWfForWorker(survivor));
    price = getPrice(recordOf(worker), modelWf, static_cast<float>(newWf));
}

void Fusion::eraseDuplicates() const {
    for (Worker* duplicate : duplicates)
        WorkerManager::get()->eraseWorker(duplicate);
}

void Fusion::improveSurvivor() const {
    // The gain is wrapped as an item's consequence, so that WorkerManager applies it the way it
    // applies items.
    const RHDict change = RHDict::create(), consequence = RHDict::create(), item = RHDict::create();
    change.setInt("isPermanent", 1);
    change.setInt("target", 1);
    change.setInt("staminaChange", gain.stamina);
    change.setInt("qualityChange", gain.quality);
    change.setInt("wpChange", gain.wp);
    change.setInt("speedChange", gain.speed);
    change.setInt("wfChange", wfGain);
    consequence.setDictionary("workerConsequence", change);
    item.setDictionary("consequence", consequence);
    WorkerManager::get()->applyItemConsequence(item, survivor);
    survivor->makeWorkerEat();
}
