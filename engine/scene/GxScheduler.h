#pragma once

#include "scene/GxNode.h"

#include <memory>
#include <unordered_map>

/// Timers, called in the order they were scheduled. A target is any object, kept alive while it has a timer.
class GxScheduler {
public:
    static GxScheduler* get();

    /// Calls the selector `repeat` + 1 times: first after `delay` if there is one, else after one interval; once a
    /// frame at most. Interval 0 is every frame. Scheduling a running selector again only changes its interval.
    /// `paused` counts only for a target's first timer: later ones share its state.
    void schedule(GxObject* target, GxSelector selector, float interval = 0, unsigned repeat = kGxRepeatForever,
                  float delay = 0, bool paused = false);
    void unschedule(const GxObject* target, GxSelector selector);
    void unscheduleAllForTarget(const GxObject* target);
    void unscheduleAll();
    bool isScheduled(const GxObject* target, GxSelector selector) const;
    void pauseTarget(const GxObject* target) { setPaused(target, true); }
    void resumeTarget(const GxObject* target) { setPaused(target, false); }

    void update(float seconds);

private:
    struct Timer;

    Timer* find(const GxObject* target, GxSelector selector) const;
    void setPaused(const GxObject* target, bool paused);
    void fire(Timer& timer);
    void stop(Timer& timer);
    void sweep();

    std::vector<std::unique_ptr<Timer>> timers_;
    std::unordered_map<const GxObject*, std::vector<Timer*>> timersByTarget_;
    bool hasStoppedTimers_ = false;
};
