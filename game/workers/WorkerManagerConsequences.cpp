/*
 * Applies what items do to workers, and totals or displays such effects. applyItemConsequence
 * reads the consequence out of an item, picks the workers it reaches, and either adds to their
 * records for good or hangs a dated copy of the item on them; getCurrentGDValue is called on each
 * worker after his change. computeAllModificatorInOne adds up a list of effects, and the label
 * methods lay a consequence out as a row of texts and values.
 */
#include "workers/WorkerManager.h"

#include "base/GxNumbers.h"
#include "ext/GxAfter.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "ui/Layout.h"
#include "workers/WorkerRules.h"

namespace {

// These numbers are compared with target in the item data, so their order is fixed: 0 reaches the
// roster, 1 the worker passed in.
enum Target { kEverybody, kOneWorker };
enum SizeTrigger { kNormalSize, kGrow, kShrink };

// Only these keys are kept by a permanent change; others in the consequence, such as xpGainChange,
// are not carried into the record.
constexpr const char* kPermanentChanges[] = {"wfChange", "speedChange", "wpChange", "qualityChange", "staminaChange"};

/// The key in a consequence, and the key of its sum.
constexpr std::pair<const char*, const char*> kSums[] = {
    {"wfChange", "wfChange"},           {"wpChange", "wpChange"},          {"speedChange", "speedChange"},
    {"staminaChange", "staminaChange"}, {"xpGainChange", "xpGain"},        {"coinChange", "coinChange"},
    {"luckChange", "luckChange"},       {"qualityChange", "qualityChange"}};

constexpr std::pair<const char*, const char*> kShownChanges[] = {{"wpChange", "msg_working_point_upper"},
                                                                 {"speedChange", "msg_speed_upper"},
                                                                 {"qualityChange", "msg_quality_upper"},
                                                                 {"staminaChange", "msg_stamina_upper"},
                                                                 {"xpGainChange", "lbl_hud_expirience_upper"}};

void changeForGood(Worker& worker, const RHDict& change) {
    gxLog("ADD PERMANENT EFFECT");
    const RHDict record = worker.getWorkerData();
    for (const char* key : kPermanentChanges)
        record.setInt(key, gxSaturatedSum(record.getInt(key), change.getInt(key)));
}

void changeForAWhile(Worker& worker, const RHDict& item, const RHDict& change) {
    const double now = PlatformInterface::getCurrentTime();
    // Both dates must be on the item before it is copied, or the copy would lack them. Each worker
    // gets a copy of his own, so with a target of everybody they don't share one entry.
    item.setDouble("startDate", now);
    item.setDouble("expirationDate", now + change.getInt("duration"));
    worker.getWorkerModificator()->addObject(item.copy());

    if (const int percent = change.getInt("staminaRefill"); percent != 0) {
        worker.makeWorkerEat();
        // Widened before the multiplication, which could overflow an int, and divided as whole
        // numbers: 33 stamina at 50 percent gives 16.
        worker.setStamina(static_cast<float>(static_cast<long long>(worker.getCurStamina()) * percent / 100));
        worker.saveStamina();
    }
    if (const int trigger = change.getInt("specialTrigger"); trigger != 0)
        WorkerManager::get()->applySpecialTrigger(trigger, &worker);
    // On the body, since whatever he does next stops his own actions.
    gxAfter(worker.getWorkerSprite(), 0, [&worker, item] { worker.applyItemAnimation(item); });
}

} // namespace

void WorkerManager::applyItemConsequence(GxDictionary* item, Worker* worker) {
    const RHDict change = workerConsequenceOf(item);
    const auto apply = [&](Worker& target) {
        change.getInt("isPermanent") != 0 ? changeForGood(target, change) : changeForAWhile(target, item, change);
        target.getCurrentGDValue();
    };
    if (change.getInt("target") == kEverybody) {
        for (Worker* each : roster())
            apply(*each);
    } else if (change.getInt("target") == kOneWorker && worker) {
        apply(*worker);
    }
    Player::get()->setShallSaveWorkerData(true);
}

// The test keeps unknown triggers from reaching getTargetScaleForSpecialTrigger, which answers 1
// for them and would reset the worker's size.
void WorkerManager::applySpecialTrigger(int trigger, Worker* worker, int) {
    if (trigger == kNormalSize || trigger == kGrow || trigger == kShrink)
        worker->setTargetScale(getTargetScaleForSpecialTrigger(trigger));
}

float WorkerManager::getTargetScaleForSpecialTrigger(int trigger) {
    return trigger == kGrow ? 2.5f : trigger == kShrink ? 0.3f : 1;
}

// Each sum is present in the result even when it is 0. Two effects with speedChange 10 and -4 give
// 6.
GxDictionary* WorkerManager::computeAllModificatorInOne(GxArray* effects) {
    const RHDict sums = RHDict::create();
    for (const auto& [key, sumKey] : kSums) {
        int sum = 0;
        for (GxDictionary* effect : GxForeach<GxDictionary>(effects))
            sum = gxSaturatedSum(sum, workerConsequenceOf(effect).getInt(key));
        sums.setInt(sumKey, sum);
    }
    return sums;
}

GxNode* WorkerManager::getAllConsequenceLabel(GxDictionary* consequence) {
    const RHDict change = RHDict(consequence).getDictionary("workerConsequence");
    GxNode* row = GxNode::create();
    int x = 0;
    for (const auto& [key, text] : kShownChanges) {
        if (const int value = change.getInt(key); value != 0) {
            HDLabelTTF* label = makeConsequenceLabelForString(GxLocalize(text), value, change.getBool("isPermanent"));
            addAt(row, label, {x, 0});
            // The label is drawn at half scale, hence half its width, plus a gap of 20 for the
            // value hung past its right edge: a width of 100 moves the next label by 50 + 20 = 70.
            x += static_cast<int>(label->getContentSize().width / 2) + 20;
        }
    }
    return row;
}

HDLabelTTF* WorkerManager::makeConsequenceLabelForString(const std::string& text, int value, bool permanent) {
    Player* player = Player::get();
    HDLabelTTF* label = Placed(GxLabelTTFUtil::create(text, 8 * player->getFontSizeMultiplier("Consequence")))
                            .scale(0.5f)
                            .shadow()
                            .color({0, 199, 255})
                            .anchor(0, 0.5f);
    addAt(label, player->getVariationLabelForValue(value, permanent), ofParent(1, 0.5f) + GxPoint(2, 0))
        .scale(1)
        .anchor(0, 0.5f);
    return label;
}
