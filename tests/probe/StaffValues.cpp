/*
 * Hires workers with known figures for scripts, and reads back the last one in the player's pool.
 * Both hiring functions work on the record of that last worker: `hireTwin` adds a worker and then
 * changes its record, while `hireForAMinute` copies the record of one who must be there already.
 */
#include "PlayGift.h"
#include "PlayValue.h"

#include "ext/RHArray.h"
#include "player/Player.h"
#include "ui/ScrollingList.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

namespace {

Worker* lastWorker() {
    return static_cast<Worker*>(Player::get()->getWorkerPool()->lastObject());
}

/// Of a model with a WF of 500.
void hireTwin(int wf) {
    constexpr int kCaveman = 7;
    WorkerManager::get()->addWorkerByIndex(kCaveman, /*reveal*/ false);
    const RHDict record = recordOf(lastWorker());
    const RHDict model = record.getDictionaryEx("workerModelData").copy();
    // With the same number as lower and upper end, no range is left for these figures.
    for (const std::string end : {"Min", "Max"}) {
        model.setInt("wp" + end, 200);
        model.setInt("stamina" + end, 400);
        model.setInt("speed" + end, 1);
        model.setInt("quality" + end, 100);
    }
    record.setDictionary("workerModelData", model);
    // Only the difference from the model's 500 is stored: a `wf` of 620 gives 120, and one of 450
    // gives -50.
    record.setInt("wfChange", wf - 500);
}

void hireForAMinute(int cashToKeep) {
    const RHDict record = recordOf(lastWorker()).copy(), price = RHDict::create();
    price.setInt("PriceInCash", cashToKeep);
    price.setInt("PriceInCoins", 300);
    record.setArray("Price", GxArray::create({price.data()}));
    // 0.02 hours are 72 seconds.
    record.setDouble("lengthInHours", 0.02);
    WorkerManager::get()->addWorkerByData(record, /*reveal*/ false);
}

const PlayGift gifts[] = {
    {"twin", hireTwin},
    {"temporaryWorker", hireForAMinute},
    {"revealedWorker", [](int model) { WorkerManager::get()->addWorkerByIndex(model, /*reveal*/ true); }},
    {"list", [](const std::string& mode) { Player::get()->addPopupWindow(ScrollingList::create(mode), 0); }},
};

const PlayValue values[] = {
    {"lastWorkerWf", [] { return WorkerManager::computeWfForWorker(lastWorker()); }},
    {"lastWorkerIsTemporary", [] { return lastWorker()->isTempWorker(); }},
};

} // namespace
