#include "Figure.h"
#include "RunningFactory.h"

#include "factory/MainGameLayer.h"
#include "player/Player.h"

namespace {

constexpr int kRookie = 1;

void runFactoryFrames(benchmark::State& state) {
    const RunningFactory factory;
    stepFrames(kFramesUntilTheSkyIsFull);
    measureFrames(state);
}

/// A stepped frame walks the whole tree but leaves out the driver, to which each worker's own textures are dear.
void runCrowdedFrames(benchmark::State& state) {
    const RunningFactory factory;
    while (Player::get()->getWorkerPool()->count() < 50)
        Player::get()->getMainGameLayer()->addWorker(kRookie, false);
    stepFrames(kFramesUntilTheSkyIsFull);
    for (auto _ : state)
        stepFrames(1);
}

const Figure kFactoryFrame("a frame of the factory", runFactoryFrames, std::chrono::milliseconds(2));
const Figure kCrowdedFrame("a frame with 50 workers, outside the driver", runCrowdedFrames,
                           std::chrono::milliseconds(1));

} // namespace
