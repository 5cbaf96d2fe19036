/*
 * Counts timers down once a frame and calls the selectors that are due, in the order of
 * scheduling. `timers_` owns the timers, while `timersByTarget_` lists the same ones by target for
 * look-up. A stopped timer leaves the map at once but stays in `timers_` with a null target until
 * `sweep` runs at the end of `update`. So a callee may schedule and stop timers freely without
 * upsetting the indices of the running loop.
 */
#include "scene/GxScheduler.h"

#include <algorithm>

namespace {

/// Frame times and intervals are rounded to single precision: six frames must still make a tenth of a second.
constexpr double kTolerance = 1e-6;

} // namespace

struct GxScheduler::Timer {
    GxPointer<GxObject> target; // Null once stopped.
    GxSelector selector;
    float interval;
    unsigned repeatsLeft;
    bool paused;
    bool waitsForDelay;
    // Seconds until the next call, or until the end of the delay; below 0 when the frame came
    // late.
    double remaining;
    double sinceLastCall = 0;
};

GxScheduler* GxScheduler::get() {
    static auto* scheduler = new GxScheduler;
    return scheduler;
}

void GxScheduler::schedule(GxObject* target, GxSelector selector, float interval, unsigned repeat, float delay,
                           bool paused) {
    if (!target)
        return;
    if (Timer* timer = find(target, selector)) {
        // Time already waited still counts: going from 2 to 5 seconds with 0.5 left leaves 3.5.
        // During the delay `remaining` belongs to the delay, so the new interval waits for its
        // end.
        if (!timer->waitsForDelay)
            timer->remaining += interval - timer->interval;
        timer->interval = interval;
        return;
    }
    std::vector<Timer*>& siblings = timersByTarget_[target];
    if (!siblings.empty())
        paused = siblings.front()->paused;
    timers_.push_back(std::make_unique<Timer>(
        Timer{target, selector, interval, repeat, paused, delay > 0, delay > 0 ? delay : interval}));
    siblings.push_back(timers_.back().get());
}

void GxScheduler::unschedule(const GxObject* target, GxSelector selector) {
    if (Timer* timer = find(target, selector))
        stop(*timer);
}

void GxScheduler::unscheduleAllForTarget(const GxObject* target) {
    // Looked up anew after each stop, because the last one erases the entry and a target's
    // destructor may change the map.
    for (auto entry = timersByTarget_.find(target); entry != timersByTarget_.end();
         entry = timersByTarget_.find(target))
        stop(*entry->second.back());
}

void GxScheduler::unscheduleAll() {
    while (!timersByTarget_.empty())
        unscheduleAllForTarget(timersByTarget_.begin()->first);
}

bool GxScheduler::isScheduled(const GxObject* target, GxSelector selector) const {
    return find(target, selector);
}

void GxScheduler::update(float seconds) {
    // What a callee schedules starts with the next frame.
    for (std::size_t index = 0, count = timers_.size(); index < count; ++index) {
        // Refers to the timer itself, not to its place in the vector, which may move when a callee
        // schedules more.
        Timer& timer = *timers_[index];
        // The target is null if an earlier callee of this same pass stopped the timer.
        if (!timer.target || timer.paused)
            continue;
        timer.remaining -= seconds;
        timer.sinceLastCall += seconds;
        if (timer.remaining <= kTolerance)
            fire(timer);
    }
    sweep();
}

GxScheduler::Timer* GxScheduler::find(const GxObject* target, GxSelector selector) const {
    const auto entry = timersByTarget_.find(target);
    if (entry == timersByTarget_.end())
        return nullptr;
    for (Timer* timer : entry->second)
        if (timer->selector == selector)
            return timer;
    return nullptr;
}

void GxScheduler::setPaused(const GxObject* target, bool paused) {
    if (const auto entry = timersByTarget_.find(target); entry != timersByTarget_.end())
        for (Timer* timer : entry->second)
            timer->paused = paused;
}

// With an interval of 0.1, a call that is 0.02 late leaves 0.08 to wait, one that is 0.25 late the
// full 0.1. A repeat of 2 gives three calls: the count goes 2, 1, 0, and the call that finds 0 is
// the last.
void GxScheduler::fire(Timer& timer) {
    const auto elapsed = static_cast<float>(std::exchange(timer.sinceLastCall, 0));
    // A little lateness is made up for, so that the cadence holds; whole missed intervals are not.
    timer.remaining = timer.interval + (-timer.remaining < timer.interval ? timer.remaining : 0);
    timer.waitsForDelay = false;

    // Keeps the target alive through the call, even if the callee stops the last timer that held
    // it.
    const GxPointer<GxObject> target = timer.target;
    // The last call comes after the stop, so that it can schedule the selector anew.
    if (timer.repeatsLeft == 0)
        stop(timer);
    else if (timer.repeatsLeft != kGxRepeatForever)
        --timer.repeatsLeft;
    timer.selector(target, elapsed);
}

void GxScheduler::stop(Timer& timer) {
    const GxPointer<GxObject> target = std::move(timer.target); // Its destructor may come back here: it goes last.
    const auto entry = timersByTarget_.find(target);
    std::vector<Timer*>& siblings = entry->second;
    siblings.erase(std::find(siblings.begin(), siblings.end(), &timer));
    if (siblings.empty())
        timersByTarget_.erase(entry);
    hasStoppedTimers_ = true;
}

void GxScheduler::sweep() {
    if (!std::exchange(hasStoppedTimers_, false))
        return;
    const auto isStopped = [](const auto& timer) { return !timer->target; };
    timers_.erase(std::remove_if(timers_.begin(), timers_.end(), isStopped), timers_.end());
}
