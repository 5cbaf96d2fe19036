// He rides every race that opens, a quest's too, and goes to the race track while he has fuel.

#include "probe/evening/Hubs.h"

#include "collection/CarSelectBar.h"
#include "dino/racing/DragRacingResult.h"
#include "dino/racing/RacingDino.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "racing/DragRacing.h"
#include "store/ShopCardCar.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenRaces = 900;
constexpr double kLongestRace = 90;
/// Between two looks at the gauge, and from seeing to tapping.
constexpr double kSecondsToReact = 0.15;
/// With a species as fast as this he dares the champion.
constexpr int kChampionsSpecies = 8;

const Milestone won("won a race");

DragRacing* race() {
    return first<DragRacing>([](const DragRacing&) { return true; });
}

int fastestInPicker() {
    const CarLockManager& catalogue = *CarLockManager::get();
    const auto speed = [&](int species) {
        return catalogue.getPerformanceForCarIndex(species, catalogue.getStageKitForCarIndex(species));
    };
    int fastest = 1;
    for (const ShopCardCar* card : all<ShopCardCar>()) {
        if (!card->isLocked() && speed(card->getCarIndex()) > speed(fastest))
            fastest = card->getCarIndex();
    }
    return fastest;
}

bool isTimeToShift() {
    const auto* mount = race() ? dynamic_cast<RacingDino*>(race()->getPlayerCar()) : nullptr;
    return mount && mount->getRunState() >= RacingDino::RunStatePerfectShift && sees("shift_up_btn.png");
}

void leaveRace() {
    if (sees("You win!"))
        note(won.name);
    tap("Quit");
}

void ride() {
    expectWindow<CarSelectBar>();
    wait(1);
    const int species = fastestInPicker();
    tap(browseFor<ShopCardCar>([&](const ShopCardCar& card) { return card.getCarIndex() == species; }));
    for (const double deadline = now() + kLongestRace; race() && !shown<DragRacingResult>() && now() < deadline;) {
        const bool shifts = isTimeToShift();
        wait(kSecondsToReact);
        if (shifts && sees("shift_up_btn.png"))
            tap("shift_up_btn.png");
    }
    wait(2);
    leaveRace();
}

void goToTrack() {
    openMission("Race track");
    tap(isUnlocked(kChampionsSpecies) && sees("Champion") ? "Champion" : "Rookie");
    ride();
}

const Errand errand(
    "racing", Errand::kOuting, [] { return isAmongMissions("raceTrack") && player().getGeneralFuelValue() > 0; },
    goToTrack, kSecondsBetweenRaces);
const Answer questRace([] { return race() && isOnTop<CarSelectBar>(); }, ride);
/// When a level-up has come between him and the result.
const Answer result([] { return shown<DragRacingResult>() && sees("Quit"); }, leaveRace);

} // namespace
} // namespace evening
