#include "Figure.h"
#include "RunningFactory.h"

#include "racing/DragRacing.h"
#include "racing/RacingManager.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"

namespace {

/// With the most spectators that a stake brings, its picker, and the player's dinosaur.
void openAndLeaveRace(benchmark::State& state) {
    const RunningFactory factory;
    stepFrames(2);
    for (auto _ : state) {
        RacingManager::get()->startRound1Between("me", "you", race::kExpertStake, true, "qv", "You");
        stepFrames(1);
        auto* race = static_cast<DragRacing*>(GxDirector::get()->getRunningScene()->getChildAt(0));
        race->selectPlayerCar(1);
        race->exitDragRacing();
        stepFrames(1);
    }
}

const Figure kOpenRace("opening and leaving a race", openAndLeaveRace, std::chrono::milliseconds(400));

} // namespace
