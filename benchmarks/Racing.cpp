#include "Figure.h"
#include "RunningFactory.h"

#include "racing/DragRacing.h"
#include "racing/RacingManager.h"
#include "scene/GxDirector.h"

#include <GLES2/gl2.h>

#include <algorithm>

namespace {

/// With the most spectators that a stake brings, its picker, and the player's dinosaur.
DragRacing* openRace() {
    RacingManager::get()->startRound1Between("me", "you", race::kExpertStake, true, "qv", "You");
    stepFrames(1);
    auto* race = static_cast<DragRacing*>(GxDirector::get()->getRunningScene()->getChildAt(0));
    race->selectPlayerCar(1);
    return race;
}

void leave(DragRacing* race) {
    race->exitDragRacing();
    stepFrames(1);
}

void openAndLeaveRace(benchmark::State& state) {
    const RunningFactory factory;
    stepFrames(2);
    for (auto _ : state)
        leave(openRace());
}

/// Drawing uploads the pictures.
double megabytesAfterASecond() {
    stepFrames(60);
    GxDirector::get()->drawScreen();
    glFinish();
    return Figure::residentMemory().count;
}

/// The most that a first race takes, from the countdown to well down the road.
Figure::Megabytes weighRace() {
    constexpr int kSeconds = 25;
    const RunningFactory factory;
    const double before = megabytesAfterASecond();
    DragRacing* race = openRace();
    double most = before;
    for (int second = 0; second < kSeconds; ++second)
        most = std::max(most, megabytesAfterASecond());
    leave(race);
    return {most - before};
}

const Figure kOpenRace("opening and leaving a race", openAndLeaveRace, std::chrono::milliseconds(400));
const Figure kRaceMemory("memory that a race adds", weighRace, Figure::Megabytes{50});

} // namespace
