/*
 * Times one frame of the engine's action manager and scheduler against the same load run by plain
 * C++ loops. engineFrame fills the two engine singletons, updates them in the measured loop and
 * empties them afterwards. plainFrame keeps its steps in two local vectors and moves them on by
 * the same frame time, with progress or gathered seconds as the value passed to each step.
 */
#include "Figure.h"

#include "actions/GxActions.h"
#include "scene/GxDirector.h"
#include "scene/GxScheduler.h"

#include <memory>

namespace {

constexpr int kActions = 10000; // Moves, turns, scalings and fades in equal parts, each on a node of its own.
constexpr int kTimers = 1000;
constexpr float kDuration = 1e5f; // None ends during a run.
constexpr float kFrame = GxDirector::kFrameSeconds;

// Ten intervals from 0 to 0.9 seconds come round in turn: timer 13 gets 0.3. Timers with interval
// 0 run on each pass of the plain loop.
float intervalOf(int timer) {
    return (timer % 10) * 0.1f;
}

struct Counter : GxObject {
    void tick(float seconds) { total += seconds; }
    float total = 0;
};

GxAction* makeAction(int index) {
    switch (index % 4) {
    case 0:
        return GxMoveTo::create(kDuration, {100, 200});
    case 1:
        return GxRotateBy::create(kDuration, 360);
    case 2:
        return GxScaleTo::create(kDuration, 2);
    default:
        return GxFadeTo::create(kDuration, 0);
    }
}

void engineFrame(benchmark::State& state) {
    GxActionManager* actions = GxActionManager::get();
    GxScheduler* timers = GxScheduler::get();
    for (int index = 0; index < kActions; ++index)
        actions->addAction(makeAction(index), GxNode::create(), false);
    for (int index = 0; index < kTimers; ++index)
        timers->schedule(gxAutorelease(new Counter()), &Counter::tick, intervalOf(index));
    // Clears out what the setup left in the pool, so that this work stays out of the measured
    // loop.
    GxAutoreleasePool::drain();

    for (auto _ : state) {
        actions->update(kFrame);
        timers->update(kFrame);
    }
    // The singletons outlive this call, so leftovers would add to the load of the next one.
    actions->removeAllActions();
    timers->unscheduleAll();
}

struct Thing {
    GxPoint position;
    float rotation = 0;
    GxPoint scale{1, 1};
    std::uint8_t opacity = 255;
};

struct Step {
    virtual ~Step() = default;
    virtual void run(float value) = 0;
    Thing thing;
};

struct Move : Step {
    void run(float progress) override { thing.position = from + (to - from) * progress; }
    GxPoint from, to{100, 200};
};

struct Turn : Step {
    void run(float progress) override { thing.rotation = from + turn * progress; }
    float from = 0, turn = 360;
};

struct Scale : Step {
    void run(float progress) override { thing.scale = from + (to - from) * progress; }
    GxPoint from{1, 1}, to{2, 2};
};

struct Fade : Step {
    // At progress 0.25 this is 255 - 63.75 = 191.25, stored as 191. The cast needs a value from 0
    // to 255, which holds because plainFrame caps progress at 1.
    void run(float progress) override { thing.opacity = static_cast<std::uint8_t>(from + (to - from) * progress); }
    float from = 255, to = 0;
};

struct Count : Step {
    void run(float seconds) override { total += seconds; }
    float total = 0;
};

std::unique_ptr<Step> makeStep(int index) {
    switch (index % 4) {
    case 0:
        return std::make_unique<Move>();
    case 1:
        return std::make_unique<Turn>();
    case 2:
        return std::make_unique<Scale>();
    default:
        return std::make_unique<Fade>();
    }
}

void plainFrame(benchmark::State& state) {
    struct Entry {
        std::unique_ptr<Step> step;
        float duration;
        float elapsed = 0;
    };
    std::vector<Entry> actions, timers;
    for (int index = 0; index < kActions; ++index)
        actions.push_back({makeStep(index), kDuration});
    for (int index = 0; index < kTimers; ++index)
        timers.push_back({std::make_unique<Count>(), intervalOf(index)});

    for (auto _ : state) {
        for (Entry& action : actions) {
            action.elapsed += kFrame;
            action.step->run(std::min(action.elapsed / action.duration, 1.0f));
        }
        // On reaching its interval a timer passes on all the time it has gathered and starts again
        // from zero, so the excess isn't carried over. With frames of 0.04 s, an interval of 0.1
        // would fire on the third frame with 0.12.
        for (Entry& timer : timers)
            if ((timer.elapsed += kFrame) >= timer.duration)
                timer.step->run(std::exchange(timer.elapsed, 0));
        // Makes the compiler assume that memory is read here, or it might drop stores whose
        // results nobody uses.
        benchmark::ClobberMemory();
    }
}

const Figure kFrameOfActions("a frame of 10,000 actions and 1,000 timers", engineFrame, 3, plainFrame);

} // namespace
