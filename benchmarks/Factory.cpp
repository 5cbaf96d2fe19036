#include "Figure.h"
#include "RunningFactory.h"

#include "factory/MainGameLayer.h"
#include "player/Player.h"

namespace {

constexpr int kRookie = 1;

template <std::size_t workers>
void runFactoryFrames(benchmark::State& state) {
    const RunningFactory factory;
    while (Player::get()->getWorkerPool()->count() < workers)
        Player::get()->getMainGameLayer()->addWorker(kRookie, false);
    stepFrames(kFramesUntilTheSkyIsFull);
    measureFrames(state);
}

const Figure kFactoryFrame("a frame of the factory", runFactoryFrames<3>, std::chrono::milliseconds(2));
const Figure kCrowdedFrame("a frame with 50 workers, who may add 1 ms", runFactoryFrames<50>,
                           std::chrono::milliseconds(3));

} // namespace
