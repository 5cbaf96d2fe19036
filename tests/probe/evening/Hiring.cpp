// He hires, and sees to it that there are donuts.

#include "probe/evening/Ways.h"

#include "ext/RHArray.h"
#include "player/Player.h"
#include "store/CarShopLayer.h"
#include "store/ShopCardWorker.h"
#include "workers/WorkerManager.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenHires = 180;

/// Of those whom he can afford: a kind that he lacks, and the dearest.
std::optional<int> nextHire() {
    const WorkerManager& workers = *WorkerManager::get();
    const double budget = spareCoins();
    const auto appeal = [&](int model) {
        return std::pair(workers.getNumberOfWorkerSameCategory(model) == 0, priceOfWorker(model));
    };
    std::optional<int> best;
    for (int model = 0; model < workers.getNumberOfDifferentWorkerModel(); ++model) {
        if (priceOfWorker(model) > 0 && priceOfWorker(model) <= budget && (!best || appeal(model) > appeal(*best)))
            best = model;
    }
    return best;
}

/// The crew grows with the factory.
bool wantsToHire() {
    const unsigned crew = 3 + player().getGeneralPlayerLevel() / 2;
    return player().getWorkerPool()->count() < crew && nextHire();
}

const Errand hiring(
    "hiring", Errand::kOuting, wantsToHire, [] { hire(*nextHire()); }, kSecondsBetweenHires);
const Milestone hired("hired a worker");

} // namespace

int priceOfWorker(int model) {
    const WorkerManager& workers = *WorkerManager::get();
    const RHArray steps = RHDict(workers.getWorkerByIndex(model)).getArrayEx("Price");
    return steps.getDictionaryExAt(workers.getNumberOfWorkerSameCategory(model)).getInt("PriceInCoins");
}

void hire(int model) {
    openStore(kWorkersCategory);
    tap(browseFor<ShopCardWorker>([&](auto& card) { return card.getModelIndex() == model; }));
    expect("the new worker", [] { return !isOnTop<CarShopLayer>(); });
    note("hired a worker");
}

} // namespace evening
