/*
 * Turns the platform's reports of one finger into calls to the registered delegates. `touchBegan`
 * asks them in order until one claims and swallows the touch; moves are only noted, and reach the
 * claimers with the next frame or just before the end. The clock is the sum of the frame times,
 * and together with the count of touches it dates the arrival of scenes and delegates. Each
 * dispatch walks a copy of the list, so delegates may come and go meanwhile.
 */
#include "scene/GxTouchDispatcher.h"

#include "base/GxWeakRef.h"
#include "scene/GxDirector.h"

#include <algorithm>

namespace {

/// A button's press included.
constexpr double kSecondsOfDoubleTap = 0.7;
constexpr double kSecondsUntilNoticed = 0.25;
/// It draws most of its things a moment later.
constexpr double kSecondsUntilSceneIsNoticed = 0.4;
constexpr float kReachOfDoubleTap = 16;

} // namespace

GxTouchDispatcher* GxTouchDispatcher::get() {
    static auto* dispatcher = new GxTouchDispatcher;
    return dispatcher;
}

void GxTouchDispatcher::addDelegate(GxTouchDelegate* delegate, int priority, bool swallows) {
    if (!delegate)
        return;
    // A delegate that only changes its priority keeps the touch that it has claimed.
    std::shared_ptr<Handler> handler = takeHandler(delegate);
    if (!handler) {
        handler = std::make_shared<Handler>(Handler{delegate, gxObjectOf(delegate)});
        handler->arrival = now();
    }
    handler->priority = priority;
    handler->swallows = swallows;
    // Stops at the first equal or higher number, so that the newest comes first among equals: a
    // new 0 goes into -1, 0, 5 right after the -1.
    const auto comesLater = [&](const auto& other) { return other->priority >= priority; };
    handlers_.insert(std::find_if(handlers_.begin(), handlers_.end(), comesLater), handler);
}

// Taking the handler out of the list isn't enough: a dispatch may be walking a copy that shares
// it, and tells by the null that it is gone.
void GxTouchDispatcher::removeDelegate(const GxTouchDelegate* delegate) {
    if (const std::shared_ptr<Handler> handler = takeHandler(delegate))
        handler->delegate = nullptr;
}

void GxTouchDispatcher::removeAllDelegates() {
    for (const auto& handler : std::exchange(handlers_, {}))
        handler->delegate = nullptr;
}

void GxTouchDispatcher::touchBegan(GxPoint location) {
    touchCancelled(); // A touch whose end got lost.
    isFingerDown_ = true;
    // The finger counts as down, but the touch is neither counted nor offered to anyone.
    if (GxDirector::get()->isTransitionRunning())
        return;
    const int touchesBefore = touchCount_++;
    // Measured from the start of one touch to the start of the next, not from the lift.
    const double sinceLastTouch = seconds_ - std::exchange(touchTime_, seconds_);
    const bool isDoubleTap = touchesBefore > 0 && sinceLastTouch <= kSecondsOfDoubleTap &&
                             (location - touch_.startLocation).length() < kReachOfDoubleTap;
    touch_ = {location, location, location};
    // Equal counts mean that the thing came after the previous touch had begun. In the third touch
    // `touchesBefore` is 2: a window opened by the second carries 2 and is protected, one that
    // came before the second carries 1 and is not.
    const auto isMeantForWhatWasThere = [&](const Arrival& arrival, double secondsUntilNoticed) {
        return isDoubleTap && arrival.touchesBefore == touchesBefore && seconds_ - arrival.time <= secondsUntilNoticed;
    };
    const auto drop = [&] { touchCount_ = touchesBefore; }; // Or a third tap would get through.
    if (isMeantForWhatWasThere(sceneArrival_, kSecondsUntilSceneIsNoticed))
        return drop();
    for (const auto& handler : Handlers(handlers_)) {
        // Handlers earlier in the order have been asked by now, and keep the touch if they claimed
        // it.
        if (handler->swallows && isMeantForWhatWasThere(handler->arrival, kSecondsUntilNoticed))
            return drop();
        const bool claims = handler->delegate && handler->delegate->onTouchBegan(touch_);
        isDrag_ = false; // What that has closed, such as a keyboard or a lesson, was in the way of the others.
        if (!claims)
            continue;
        handler->claimed = true;
        // The exchange stands first so that it is never skipped: behind a true `swallows` the flag
        // would stay set for a later claimer.
        if (std::exchange(isSwallowed_, false) || handler->swallows)
            break;
    }
}

void GxTouchDispatcher::touchMoved(GxPoint location) {
    // Checked at once, not with the frame: a finger that strays and returns between two frames has
    // still dragged.
    watchForDrag(location);
    pendingMove_ = location;
}

void GxTouchDispatcher::beginFrame(float seconds) {
    seconds_ += seconds;
    handOnMove();
}

void GxTouchDispatcher::handOnMove() {
    if (!pendingMove_)
        return;
    moveTo(*std::exchange(pendingMove_, std::nullopt));
    tellClaimers(&GxTouchDelegate::onTouchMoved, false);
}

void GxTouchDispatcher::touchEnded(GxPoint location) {
    watchForDrag(location);
    // The noted move goes out first, so that claimers hear of the way before the end, whose delta
    // is then only the last stretch.
    handOnMove();
    moveTo(location);
    tellClaimers(&GxTouchDelegate::onTouchEnded, true);
    lift();
}

void GxTouchDispatcher::touchCancelled() {
    pendingMove_.reset();
    tellClaimers(&GxTouchDelegate::onTouchCancelled, true);
    lift();
}

void GxTouchDispatcher::lift() {
    isDrag_ = false;
    // A cancel without a finger down leaves the time of the last lift as it is.
    if (std::exchange(isFingerDown_, false))
        liftTime_ = seconds_;
}

GxTouchDispatcher::Handlers::const_iterator GxTouchDispatcher::find(const GxTouchDelegate* delegate) const {
    return std::find_if(handlers_.begin(), handlers_.end(),
                        [&](const auto& handler) { return handler->delegate == delegate; });
}

std::shared_ptr<GxTouchDispatcher::Handler> GxTouchDispatcher::takeHandler(const GxTouchDelegate* delegate) {
    const auto place = find(delegate);
    if (place == handlers_.end())
        return nullptr;
    std::shared_ptr<Handler> handler = *place;
    handlers_.erase(place);
    return handler;
}

void GxTouchDispatcher::watchForDrag(GxPoint location) {
    isDrag_ |= (location - touch_.startLocation).length() > kWobble;
}

void GxTouchDispatcher::moveTo(GxPoint location) {
    touch_.previousLocation = std::exchange(touch_.location, location);
}

void GxTouchDispatcher::tellClaimers(void (GxTouchDelegate::*step)(const GxTouch&), bool isLast) {
    for (const auto& handler : Handlers(handlers_)) {
        if (!handler->claimed || !handler->delegate)
            continue;
        // Cleared before the last call, so that a cancel from within it doesn't tell the same
        // delegate again.
        handler->claimed = !isLast;
        (handler->delegate->*step)(touch_);
    }
}
