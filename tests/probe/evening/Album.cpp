// He looks into the album when a species has come or gone up a stage, and collects what its rows pay.

#include "base/GxNumbers.h"
#include "probe/evening/Ways.h"

#include "collection/CollectionLayer.h"
#include "products/CarLockManager.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenVisits = 300;
constexpr double kSecondsOfCelebration = 6;

const Milestone rowCompleted("completed an album row");

int stagesAtLastVisit = 0;

int countStages() {
    const CarLockManager& catalogue = *CarLockManager::get();
    int stages = 0;
    for (int species = 1; species <= static_cast<int>(catalogue.getTotalNumberOfCar()); ++species)
        stages = gxSaturatedSum(stages, catalogue.getStageKitForCarIndex(species));
    return stages;
}

/// The album scrolls from one completed row to the next by itself.
void visitAlbum() {
    constexpr const char* kReward = "Collect your reward!";
    stagesAtLastVisit = countStages();
    openMenu(HUDLayer::kCollection);
    expectWindow<CollectionLayer>();
    const CollectionRows rows;
    for (int row = 1; row <= rows.getCount(); ++row) {
        if (!rows.isRewardWaiting(row))
            continue;
        expect(
            "a row's reward", [] { return sees(kReward); }, kSecondsOfCelebration);
        tap(kReward);
        note(rowCompleted.name);
    }
}

const Errand errand(
    "visiting the album", Errand::kOuting, [] { return countStages() > stagesAtLastVisit + 1; }, visitAlbum,
    kSecondsBetweenVisits);

} // namespace
} // namespace evening
