/*
 * Runs the named timers of events and pays their consequence when they run out. The records lie in
 * allTimers_ under the identifier of the event, and only those of the current event are looked up.
 * startTimer stores a record and resumeTimer sets it going; checkAllTimers has to be called
 * repeatedly, since it is what fires timers and refreshes the display. At most one timer is
 * displayed at a time, the one named in displayedTimer_.
 */
#include "events/EventManager.h"

#include "base/GxNumbers.h"
#include "factory/MainGameLayer.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kStartKey = "startDate";
constexpr const char* kDurationKey = "duration";
constexpr const char* kStartedKey = "started";
/// After a very long absence the rest is paid by the next checks, so that no frame hangs.
constexpr int kMostPaymentsPerCheck = 200;

void markChanged() {
    Player::get()->setShallSaveEventData(true);
}

} // namespace

RHDict EventManager::getCurrentTimers() const {
    return RHDict(allTimers_).getDictionary(getCurrentEventIdentifier());
}

RHDict EventManager::findTimer(const std::string& name) const {
    return getCurrentTimers().getObject<GxDictionary>(name);
}

// A timer runs either on the clock or on the time spent in the game. The two scales can't be
// mixed, so a start date must be written and read through this method with the same timer.
double EventManager::nowFor(const RHDict& timer) const {
    return timer.getBool("alwaysActive", true) ? std::floor(PlatformInterface::getCurrentTime()) : getFullTimeSpent();
}

void EventManager::startTimer(const std::string& name, const RHDict& timer) {
    // A copy, or a pause would shorten the event's own entry for every later start.
    const RHDict record = GxDictionary::createWithDictionary(timer);
    record.setString("name", name);
    const RHDict timers = getCurrentTimers();
    timers.setDictionary(name, record);
    // Stored back, as the event may not have had any timers until now. An earlier timer of the
    // same name is replaced.
    RHDict(allTimers_).setDictionary(getCurrentEventIdentifier(), timers);
    resumeTimer(name);
}

void EventManager::resumeTimer(const std::string& name) {
    const RHDict timer = findTimer(name);
    if (timer.isNull())
        return gxLog("resumeTimer: timer %s doesn't exist.", name.c_str());
    timer.setBool(kStartedKey, true);
    // The whole duration counts from now, so resuming a timer that is already running starts it
    // afresh.
    timer.setDouble(kStartKey, nowFor(timer));
    markChanged();
}

void EventManager::pauseTimer(const std::string& name) {
    const RHDict timer = findTimer(name);
    if (timer.isNull())
        gxLog("pauseTimer: timer %s doesn't exist.", name.c_str());
    // Only a running timer is measured. A paused one keeps its old start, and a second pause would
    // subtract the time since then again.
    if (timer.getBool(kStartedKey)) {
        // The rest becomes the new duration: 60 seconds paused after 20 leave 40, which
        // resumeTimer then counts from its own start. It is stored whole because the duration is
        // read with getInt.
        timer.setDouble(kDurationKey, gxSaturatedInt(getRemainingTime(name)));
        timer.setBool(kStartedKey, false);
        markChanged();
    }
    hideTimer(name);
}

void EventManager::removeTimer(const std::string& name) {
    getCurrentTimers().removeKeys({name});
    markChanged();
    hideTimer(name);
}

void EventManager::hideTimer(const std::string& name) {
    if (displayedTimer_ != name)
        return;
    displayedTimer_.clear();
    if (MainGameLayer* factory = Player::get()->getMainGameLayer())
        factory->hideTimer();
}

double EventManager::getRemainingTime(const std::string& name) const {
    const RHDict timer = findTimer(name);
    // Started at 1000 for 60 seconds, a timer has 15 left at 1045 and -10 at 1070. fireTimer needs
    // the negative part to know how long it is overdue.
    return timer.isNull() ? 0 : timer.getDouble(kStartKey) + timer.getInt(kDurationKey) - nowFor(timer);
}

bool EventManager::isTimerStarted(const std::string& name) const {
    return findTimer(name).getBool(kStartedKey);
}

void EventManager::checkAllTimers() {
    if (!displayedTimer_.empty() && !isTimerStarted(displayedTimer_))
        hideTimer(displayedTimer_); // Its event has gone, or another one is current.
    const RHDict timers = getCurrentTimers();
    // The names are collected before the first check, because a reward can start or remove timers
    // meanwhile.
    for (const std::string& name : timers.getAllKeys())
        checkTimer(name, timers.getObject<GxDictionary>(name));
}

void EventManager::checkTimer(const std::string& name, const RHDict& timer) {
    // The reward of an earlier timer may have made another event current.
    if (!timer.getBool(kStartedKey) || findTimer(name).data() != timer.data())
        return;
    const double remaining = getRemainingTime(name);
    // At exactly 0 it isn't due yet; it fires at the first check after that.
    if (remaining < 0)
        return fireTimer(name, timer, -remaining);
    // The first timer that asks for the display keeps it until hideTimer clears the name; others
    // wait.
    if (timer.getBool("displayTimer") && (displayedTimer_.empty() || displayedTimer_ == name)) {
        displayedTimer_ = name;
        if (MainGameLayer* factory = Player::get()->getMainGameLayer())
            factory->updateTimer(remaining);
    }
}

void EventManager::fireTimer(const std::string& name, const RHDict& timer, double secondsOverdue) {
    const RHDict consequence = timer.getDictionary("consequence");
    const int duration = timer.getInt(kDurationKey);
    markChanged();
    // A duration of 0 can't repeat: it would divide by zero below.
    if (timer.getBool("repeat") && duration > 0) {
        // With a duration of 60 and 130 seconds overdue, 130 / 60 + 1 gives 3 payments, for the
        // ends at 130, 70 and 10 seconds ago.
        const int due = gxSaturatedInt(secondsOverdue / duration + 1);
        // When all are paid, the next round begins now. Otherwise the start moves on by what was
        // paid: of 500 due, 200 are paid and the next check finds the other 300.
        const int payments = std::min(due, kMostPaymentsPerCheck);
        // Before it pays, so that its reward can stop it.
        timer.setDouble(kStartKey,
                        payments == due ? nowFor(timer) : timer.getDouble(kStartKey) + 1.0 * payments * duration);
        // A reward that stops the timer doesn't cut short the payments already due.
        for (int paid = 0; paid < payments; ++paid)
            applyConsequence(consequence);
        return;
    }

    // The reward may make another event current, or start a new timer of this name.
    const RHDict timers = getCurrentTimers();
    applyConsequence(consequence);
    // Compares the records themselves, not the names: startTimer stores a copy, so a timer started
    // anew by the reward is another record and stays.
    if (timers.getObject(name) == timer.data()) {
        timers.removeKeys({name});
        hideTimer(name);
    }
}
