/*
 * Times the drawing of the world map at its fullest. The reputation is raised first, and the run
 * stops with an error unless that gave exactly 100 spots, so a time is never reported for a
 * sparser map.
 */
#include "Figure.h"
#include "RunningFactory.h"

#include "brand/ReputationManager.h"

#include <GLES2/gl2.h>

namespace {

/// What a frame of the spread adds to an ordinary one.
void drawFullMap(benchmark::State& state) {
    constexpr int kFansOfAFullMap = 100'000'000;
    const RunningFactory factory;
    const GxPointer<ReputationManager> fame = gxCreate<ReputationManager>();
    fame->setGeneralReputation(kFansOfAFullMap);
    fame->increaseReputationForWorldMap(kFansOfAFullMap);
    if (fame->getAllSpot().size() != 100)
        return state.SkipWithError("the map isn't full");
    for (auto _ : state) {
        fame->getWorldMap();
        glFinish();
        GxAutoreleasePool::drain();
    }
}

const Figure kMapFrame("the world map with 100 blots", drawFullMap, std::chrono::milliseconds(16));

} // namespace
