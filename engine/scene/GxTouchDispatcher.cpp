#include "scene/GxTouchDispatcher.h"

#include "base/GxWeakRef.h"
#include "scene/GxDirector.h"

#include <algorithm>

namespace {

constexpr std::uint64_t kFramesOfDoubleTap = 18;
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
        handler->firstFrame = GxDirector::get()->getTotalFrames();
    }
    handler->priority = priority;
    handler->swallows = swallows;
    const auto comesLater = [&](const auto& other) { return other->priority >= priority; };
    handlers_.insert(std::find_if(handlers_.begin(), handlers_.end(), comesLater), handler);
}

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
    if (GxDirector::get()->isTransitionRunning())
        return;
    const std::uint64_t now = GxDirector::get()->getTotalFrames();
    const std::uint64_t lastTouch = std::exchange(touchFrame_, now);
    const bool isDoubleTap = lastTouch > 0 && now - lastTouch <= kFramesOfDoubleTap &&
                             (location - touch_.startLocation).length() < kReachOfDoubleTap;
    touch_ = {location, location, location};
    for (const auto& handler : Handlers(handlers_)) {
        if (isDoubleTap && handler->swallows && handler->firstFrame > lastTouch)
            return;
        if (!handler->delegate || !handler->delegate->onTouchBegan(touch_))
            continue;
        handler->claimed = true;
        if (handler->swallows)
            break;
    }
}

void GxTouchDispatcher::touchMoved(GxPoint location) {
    moveTo(location);
    tellClaimers(&GxTouchDelegate::onTouchMoved, false);
}

void GxTouchDispatcher::touchEnded(GxPoint location) {
    moveTo(location);
    tellClaimers(&GxTouchDelegate::onTouchEnded, true);
}

void GxTouchDispatcher::touchCancelled() {
    tellClaimers(&GxTouchDelegate::onTouchCancelled, true);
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

void GxTouchDispatcher::moveTo(GxPoint location) {
    touch_.previousLocation = std::exchange(touch_.location, location);
}

void GxTouchDispatcher::tellClaimers(void (GxTouchDelegate::*step)(const GxTouch&), bool isLast) {
    for (const auto& handler : Handlers(handlers_)) {
        if (!handler->claimed || !handler->delegate)
            continue;
        handler->claimed = !isLast;
        (handler->delegate->*step)(touch_);
    }
}
