// He looks after his workers: fuses namesakes, and gives the best one his items and spare donuts.

#include "probe/evening/Hubs.h"

#include "player/Player.h"
#include "ui/RHButton.h"
#include "ui/ScrollingList.h"
#include "workers/EmployeeCard.h"
#include "workers/EmployeesMenu.h"
#include "workers/FuseWorkerWindow.h"
#include "workers/Fusion.h"
#include "workers/ItemCard.h"
#include "workers/Worker.h"
#include "workers/WorkerDetails.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenFusions = 900;
constexpr double kSecondsBetweenTreats = 420;
constexpr int kDonutsKeptForLine = 25;
constexpr int kMostFeedings = 6;
constexpr int kRanger = 3;

const Milestone fused("fused two workers");

// The list, and a worker's window

void followRestRoomTutorial() {
    tap("restroomButtonIn.png");
    tap("restroomButtonOut.png");
    expect("the tutorial's end", [] { return !isBeingTaught("restRoom"); });
}

// Feeding comes first, then the item list that the orange button opens. The lesson must have ended
// before he goes back from that list.
void followDetailsTutorial() {
    tap("Feed");
    wait(3);
    expectWindow<WorkerDetails>();
    tap("orangeButton.png");
    expect("the tutorial's end", [] { return !isBeingTaught("workerDetails"); });
    expectWindow<ScrollingList>();
    back();
}

// Leads from the menu to the window of one particular worker. Lessons that start on the way are
// followed at once, as they would stand between him and the next tap.
void openDetails(const GxWeakRef<Worker>& worker) {
    openMenu(HUDLayer::kEmployees);
    wait(1);
    expectWindow<EmployeesMenu>();
    if (isBeingTaught("restRoom"))
        followRestRoomTutorial();
    // The card is matched by the worker object itself, not by name, since namesakes would be
    // confused.
    const GxWeakRef<GxNode> card =
        first<EmployeeCard>([&](const EmployeeCard& one) { return one.getWorker() == worker.data(); });
    scrollTo(card);
    tap(card);
    wait(1);
    expectWindow<WorkerDetails>();
    if (isBeingTaught("workerDetails"))
        followDetailsTutorial();
}

// Fusion

Worker* workerWithNamesake() {
    // Temporary workers are left out, and so is a fusion dearer than the spare coins. The null for
    // no match lets this function serve as the condition of the fusing errand too.
    return first<Worker>(player().getWorkerPool(), [](Worker& worker) {
        return !worker.isTempWorker() && WorkerManager::get()->hasDuplicate(recordOf(&worker)) &&
               Fusion(&worker).price <= spareCoins();
    });
}

void fuse() {
    openDetails(workerWithNamesake());
    // Taken before the tap, because the fusion is recognised by the pool having become smaller.
    const std::size_t crew = player().getWorkerPool()->count();
    tap("upgradeWorkersButton.png");
    wait(1);
    expectWindow<FuseWorkerWindow>();
    tap(shown<RHButton>());
    expect("the fusion", [&] { return player().getWorkerPool()->count() < crew; });
    note(fused.name);
    waitUntil([] { return !player().isRunningTutorial(); }, 5);
}

/// When luck has brought him no namesakes, his curiosity does.
bool wantsNamesake() {
    // Ends for good once a fusion is noted. A price of 0 means that the store has none for coins;
    // otherwise it may take a quarter of the spare coins, so a worker at 500 needs 2000 of them.
    return !isNoted(fused.name) && player().isTutorialFinished("workerCrafting") && !workerWithNamesake() &&
           priceOfWorker(kRanger) > 0 && priceOfWorker(kRanger) <= spareCoins() / 4;
}

// Treats

Worker* bestWorker() {
    // Stays null for an empty roster; of equals, the first one is kept.
    Worker* best = nullptr;
    for (Worker* worker : roster()) {
        if (!best || WorkerManager::computeWfForWorker(worker) > WorkerManager::computeWfForWorker(best))
            best = worker;
    }
    return best;
}

// The comparison is strict: at 26 donuts he still feeds, at 25 he stops.
bool hasSpareDonuts() {
    return player().getGeneralDonutValue() > kDonutsKeptForLine;
}

bool hasItemToGive() {
    return !WorkerManager::get()->getItemPool()->isEmpty() && hasFreeItemSlot(bestWorker());
}

void treatBestWorker() {
    openDetails(bestWorker());
    // Each round looks at the donuts and the button afresh, since a feeding changes both. The loop
    // may also run zero times, when the errand came for an item alone.
    for (int feedings = 0; feedings < kMostFeedings && hasSpareDonuts() && sees("Feed"); ++feedings) {
        tap("Feed");
        note("trained a worker");
    }
    if (!hasItemToGive())
        return;
    tap("orangeButton.png");
    expectWindow<ScrollingList>();
    tap(shown<ItemCard>());
    expectWindow<WorkerDetails>();
    note("used an item");
}

const Errand errands[] = {
    {"fusing workers", Errand::kOuting, workerWithNamesake, fuse, kSecondsBetweenFusions},
    {"hiring a namesake", Errand::kOuting, wantsNamesake, [] { hire(kRanger); }},
    {"treating a worker", Errand::kOuting, [] { return hasSpareDonuts() || hasItemToGive(); }, treatBestWorker,
     kSecondsBetweenTreats},
};

// These catch the same lessons when the window is already on top and openDetails() isn't the one
// that meets them.
const Answer answers[] = {
    {[] { return isOnTop<WorkerDetails>() && isBeingTaught("workerDetails"); }, followDetailsTutorial},
    {[] { return isOnTop<EmployeesMenu>() && isBeingTaught("restRoom"); }, followRestRoomTutorial},
};

} // namespace
} // namespace evening
