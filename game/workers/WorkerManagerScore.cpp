/*
 * Turns a worker model's stat ranges into one score, scales it by level and builds the labels that
 * show it. The model score comes from the mean of the Min/Max pairs; scoreAtLevel then applies the
 * growth and adds the stored wfChange. Data with a level, single workers and the whole pool go
 * through the same two steps, so their figures agree. Each label carries its unit as a tagged
 * child, which lets createBattleForceLabel swap the unit text and keep the rest.
 */
#include "workers/WorkerManager.h"

#include "base/GxNumbers.h"
#include "brand/ReputationManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "workers/BattleForce.h"
#include "workers/WorkerRules.h"

namespace {

constexpr int kScoreStep = 5;
// A score grows by this many percent over that many levels.
constexpr float kGrowthPercent = 300;
constexpr float kGrowthLevels = 22;
constexpr int kUnitTag = 1;

float averageOf(const RHDict& model, const std::string& stat) {
    // The sum is halved as a whole number before the cast: 3 and 6 give 4, not 4.5.
    return static_cast<float>(gxSaturatedSum(model.getInt(stat + "Min"), model.getInt(stat + "Max")) / 2);
}

int scoreAtLevel(int modelScore, int level, int change) {
    // Level 1 gives 100 percent, level 12 gives 11 / 22 * 300 + 100 = 250 and level 23 gives 400.
    // A model score of 40 with a change of 5 is thus 105 at level 12.
    const float percent = (static_cast<float>(level) - 1) / kGrowthLevels * kGrowthPercent + 100;
    return gxSaturatedInt(static_cast<float>(modelScore) * percent / 100 + static_cast<float>(change));
}

void addSolidShadow(HDLabelTTF* label) {
    addColoredShadow(label, {64, 80, 80});
}

} // namespace

int WorkerManager::computeWfForData(const RHDict& model) {
    const float stamina = averageOf(model, "stamina");
    // Stamina is a divisor below, so a model without any scores 0.
    if (stamina == 0)
        return 0;
    const float wp = averageOf(model, "wp");
    const float strength = (wp - 2 * (wp / stamina)) + averageOf(model, "speed") * 1.5f;
    const float quality = static_cast<float>(model.getInt("qualityMin")) / 10;
    // Integer division cuts the score down to a multiple of kScoreStep. Averages of stamina 10, wp
    // 50 and speed 20 give a strength of 50 - 10 + 30 = 70; with qualityMin 21 that is 2.1 * 70 /
    // 4 = 36.75, which ends as 35.
    return gxSaturatedInt(quality * strength / 4) / kScoreStep * kScoreStep;
}

int WorkerManager::computeWfForData(const RHDict& data, int level) {
    return scoreAtLevel(computeWfForData(data), level, data.getInt("wfChange"));
}

int WorkerManager::computeWfForWorker(const Worker* worker) {
    const RHDict record = worker->getWorkerData();
    // The worker's wfChange lies in his record, beside the model data and not inside it.
    return scoreAtLevel(computeWfForData(record.getDictionary("workerModelData")), worker->getCurLevel(),
                        record.getInt("wfChange"));
}

int WorkerManager::computeWfForWorkerPool() const {
    int total = 0;
    for (const Worker* worker : roster())
        total = gxSaturatedSum(total, computeWfForWorker(worker));
    return total;
}

HDLabelTTF* WorkerManager::getWfLabelForValue(int score) {
    GxLabelOptions options;
    options.fontSize = 12;
    return getWfLabelForValue(score, options);
}

HDLabelTTF* WorkerManager::getWfLabelForValue(int score, GxLabelOptions options) {
    // Any text the caller put into the options is replaced by the score.
    options.text = ReputationManager::returnAmericanString(std::to_string(score));
    HDLabelTTF* number = Placed(GxLabelTTFUtil::create(options)).color(kBrightGreen).anchor(1, 0.5f);
    addSolidShadow(number);
    // The unit hangs on the number's right edge as its child, so it follows when the number is
    // moved.
    addSolidShadow(addLabel(number, GxLocalize("msg_wf"), 8, ofParent(1, 0) + GxPoint(1, 1))
                       .anchor(0, 0)
                       .tag(kUnitTag)
                       .color({142, 213, 239}));
    return number;
}

HDLabelTTF* createBattleForceLabel(const Worker& fighter, GxLabelOptions look) {
    HDLabelTTF* label = WorkerManager::getWfLabelForValue(fighter.getBattleForce(), std::move(look));
    // The cast relies on getWfLabelForValue having tagged the unit label with kUnitTag.
    GxSpriteExt::updateShadowedLabelText(static_cast<HDLabelTTF*>(label->getChildByTag(kUnitTag)),
                                         GxLocalize(kBattleForceUnit));
    return label;
}
