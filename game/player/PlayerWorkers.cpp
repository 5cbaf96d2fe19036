/*
 * Sends workers to a target, calls them off again and keeps the saved worker line in shape. A call
 * gathers those of the pool who can go, ranks them by effort and sends the best placed. The line
 * is an array of arrays with one inner array per worker model, which updateWorkerLine fills up and
 * repairs.
 */
#include "player/Player.h"

#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "factory/TreasureChest.h"
#include "products/Car.h"
#include "shops/CommercialEmptyLot.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <algorithm>

namespace {

/// Shared out among the workers who go, in whole numbers.
constexpr int kDelayShares = 4;

/// The lower, the better the worker is placed.
float effortToReach(const Worker& worker, GxNode* target) {
    if (auto* car = dynamic_cast<Car*>(target))
        return worker.calculateTimeToReachNode(car, worker.calculateSpeedFactorForCar(car));
    if (dynamic_cast<CommercialEmptyLot*>(target))
        return (target->getPosition() - worker.getPosition()).length();
    if (dynamic_cast<TreasureChest*>(target))
        return worker.calculateTimeToReachNode(target, worker.calculateSpeedFactorOfMovingToChest());
    // Any other target costs everybody the same, and the stable sort then keeps the order of the
    // pool. Lots are measured in distance and the rest in time, which is no conflict, since one
    // call compares workers for a single target only.
    return 0;
}

GxArray* workerModels() {
    return RHDict(WorkerManager::get()->getAllWorkerData()).getObject<GxArray>("WorkerModel");
}

} // namespace

int Player::callSomeWorker(int count, GxNode* target, float delay) {
    if (count <= 0)
        return 0;
    std::vector<std::pair<float, GxPointer<Worker>>> candidates;
    for (Worker* worker : GxForeach<Worker>(getWorkerPool())) {
        if (worker->canGoToCar(target))
            candidates.emplace_back(effortToReach(*worker, target), worker);
    }
    std::stable_sort(candidates.begin(), candidates.end(),
                     [](const auto& one, const auto& other) { return one.first < other.first; });

    const int sent = std::min(count, static_cast<int>(candidates.size()));
    // The share is a whole-number division, so more workers mean shorter delays. With a delay of
    // 0.5, one worker gets 2, two get 1 each, three or four get 0.5, and five or more get 0. With
    // nobody to send the loop doesn't run, so there is no division by 0.
    for (int index = 0; index < sent; ++index)
        candidates[index].second->goToCar(target, delay * (kDelayShares / sent));
    return sent;
}

GxArray* Player::getWorkerWorkingOnId(DisplayWorkingPointInterface* target) const {
    GxArray* workers = GxArray::create();
    for (Worker* worker : GxForeach<Worker>(getWorkerPool())) {
        if (target && worker->belongsToSender(target))
            workers->addObject(worker);
    }
    return workers;
}

void Player::makeWorkerFinishWorkingOnId(DisplayWorkingPointInterface* target) {
    // The loop runs over a list made for this call, so it doesn't depend on what stopWorking
    // changes in the pool.
    for (Worker* worker : GxForeach<Worker>(getWorkerWorkingOnId(target)))
        worker->stopWorking();
}

void Player::updateWorkerLine() {
    GxArray* line = getWorkerLine();
    const std::size_t modelCount = RHArray(workerModels()).count();
    // The bound includes entries beyond the last model, so that they are checked too. An entry is
    // replaced at its own index, because the position tells which model it belongs to.
    for (std::size_t model = 0; model < std::max(modelCount, line->count()); ++model) {
        if (dynamic_cast<GxArray*>(line->objectAtIndex(model)))
            continue;
        line->removeObjectAtIndex(model); // Something else, from a damaged file.
        line->insertObject(GxArray::create(), model);
    }
    setShallSaveWorkerData(true);
}

void Player::setWorkerLineReset() {
    // Without the list of models the old line is kept, as the new length wouldn't be known.
    if (workerModels())
        setWorkerLine(GxArray::create());
    updateWorkerLine();
}
