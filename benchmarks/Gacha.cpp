/*
 * Times drawn frames of a ball machine pushed over the running factory. Thirty frames pass before
 * measuring, and the machine's scene is popped before the factory is torn down.
 */
#include "Figure.h"
#include "RunningFactory.h"

#include "ext/GxJSONConverter.h"
#include "gacha/PhysicGatcha.h"
#include "scene/GxDirector.h"

namespace {

void rollFiftyBalls(benchmark::State& state) {
    const RunningFactory factory;
    stepFrames(2);
    GxDirector::get()->pushScene(
        PhysicGatcha::scene(GxJSONConverter::getDictionary(R"({"gachaLoot": [{"quantity": 50}]})")));
    stepFrames(30);
    measureFrames(state);
    GxDirector::get()->popScene();
    stepFrames(1);
}

const Figure kBalls("a frame of the machine with 50 balls", rollFiftyBalls, std::chrono::milliseconds(2));

} // namespace
