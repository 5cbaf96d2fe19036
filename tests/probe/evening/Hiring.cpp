// He hires, and sees to it that there are donuts.

#include "probe/evening/Ways.h"

#include "ext/RHArray.h"
#include "player/Player.h"
#include "store/CarShopLayer.h"
#include "store/ShopCardWorker.h"
#include "workers/WorkerManager.h"

namespace evening {
namespace {

/// Of the next worker of that model; 0 when the store has none for coins.
int priceOf(int model) {
    const WorkerManager& workers = *WorkerManager::get();
    const RHArray steps = RHDict(workers.getWorkerByIndex(model)).getArrayEx("Price");
    return steps.getDictionaryExAt(workers.getNumberOfWorkerSameCategory(model)).getInt("PriceInCoins");
}

/// The dearest whom he can easily afford.
std::optional<int> nextHire() {
    const double budget = spareCoins() / 2;
    std::optional<int> best;
    for (int model = 0; model < WorkerManager::get()->getNumberOfDifferentWorkerModel(); ++model) {
        if (priceOf(model) > 0 && priceOf(model) <= budget && (!best || priceOf(model) > priceOf(*best)))
            best = model;
    }
    return best;
}

/// The crew grows with the factory.
bool wantsToHire() {
    const unsigned crew = 3 + player().getGeneralPlayerLevel() / 2;
    return player().getWorkerPool()->count() < crew && nextHire();
}

void hire() {
    const int model = *nextHire();
    openStore(kWorkersCategory);
    tap(browseFor<ShopCardWorker>([&](auto& card) { return card.getModelIndex() == model; }));
    expect("the new worker", [] { return !isOnTop<CarShopLayer>(); });
    note("hired a worker");
    note("worker " + RHDict(WorkerManager::get()->getWorkerByIndex(model)).getString("Name"));
}

const Errand hiring("hiring", Errand::kOuting, wantsToHire, hire, 30);
const Milestone hired("hired a worker");

} // namespace
} // namespace evening
