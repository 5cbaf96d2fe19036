/*
 * Drives the director by hand, so that scenes, frames and touches come when a test asks for them.
 */
#include "support/Frames.h"

#include "scene/GxDirector.h"
#include "scene/GxTouchDispatcher.h"

#include <cmath>
#include <thread>

GxScene* showScene(GxNode* node) {
    GxScene* scene = GxScene::createWithChild(node);
    GxDirector::get()->replaceScene(scene);
    // A frame of no length makes the new scene the running one without any time passing in it.
    GxDirector::get()->stepFrame(0);
    return scene;
}

void stepFrames(int count) {
    while (count-- > 0)
        GxDirector::get()->stepFrame();
}

void stepSeconds(double seconds) {
    // Rounded to the nearest frame, so an inexact quotient such as 11.999 doesn't lose one.
    stepFrames(static_cast<int>(std::lround(seconds / GxDirector::kFrameSeconds)));
}

bool stepUntil(const std::function<bool()>& condition) {
    using namespace std::chrono_literals;
    const auto deadline = std::chrono::steady_clock::now() + 10s;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > deadline)
            return false;
        std::this_thread::sleep_for(1ms);
        stepFrames(1);
    }
    return true;
}

void tapAt(GxPoint location) {
    GxTouchDispatcher::get()->touchBegan(location);
    GxTouchDispatcher::get()->touchEnded(location);
}
