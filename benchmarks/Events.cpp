/*
 * Times one round of the event manager's checks. The setup registers 100 events, each with one
 * empty rule and a long timer, and the loop then makes the four calls in turn and drains the pool.
 */
#include "Figure.h"
#include "RunningFactory.h"

#include "events/EventManager.h"
#include "storage/SharedManager.h"

namespace {

/// Each event has a rule and a running timer.
void checkEvents(benchmark::State& state) {
    const RunningFactory factory;
    EventManager& events = *EventManager::get();
    for (int number = 0; number < 100; ++number) {
        const RHDict event = RHDict::create();
        event.setString("eventIdentifier", std::to_string(number));
        event.setArray("eventDrivenActions", GxArray::create({RHDict::create()}));
        events.addCustomEventToPool(event);
        // startTimer isn't told an event, so the new one is made current first.
        events.setCurrentOnlineEvent(event);
        const RHDict timer = RHDict::create();
        timer.setInt("duration", 1'000'000);
        events.startTimer("countdown", timer);
    }
    for (auto _ : state) {
        events.makeAllCheck();
        events.updateSessionLengthOfPlay();
        events.checkAllTimers();
        events.callEventButton();
        GxAutoreleasePool::drain();
    }
    // Otherwise the next call would start with these 100 events in place.
    SharedManager<EventManager>::release();
}

const Figure kEventCheck("the check of every second, with 100 events", checkEvents, std::chrono::milliseconds(1));

} // namespace
