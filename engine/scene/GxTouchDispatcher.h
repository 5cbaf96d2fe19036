#pragma once

#include "base/GxPointer.h"
#include "scene/GxTouch.h"

#include <memory>
#include <optional>
#include <vector>

/// Offers the one finger to its delegates, lowest priority number first, equal ones newest first.
/// A delegate that is an engine object is kept alive while it is registered.
/// The second half of a double tap is dropped when it would reach a scene or a swallowing delegate that has only just
/// come: nobody can have noticed it yet. A mouse may report many moves a frame; delegates hear of one.
class GxTouchDispatcher {
public:
    /// How far the finger may stray from its start and still be tapping.
    static constexpr float kWobble = 6;

    static GxTouchDispatcher* get();

    /// Whether the present touch has ever strayed further. A drag scrolls and carries, but presses nothing,
    /// wherever it ends.
    bool isDrag() const { return isDrag_; }
    /// What the finger came down for has changed: from now on the present touch counts as a drag.
    void forgetTap() { isDrag_ = true; }
    /// How long no finger has been on the screen.
    double getSecondsWithoutTouch() const { return isFingerDown_ ? 0 : seconds_ - liftTime_; }

    /// A swallowing delegate hides the touches that it claims from the rest. Adding again re-registers.
    void addDelegate(GxTouchDelegate* delegate, int priority, bool swallows);
    void removeDelegate(const GxTouchDelegate* delegate);
    void removeAllDelegates();

    /// For a delegate that doesn't swallow, while it is asked: it hides the touch that it claims all the same.
    void swallowThisTouch() { isSwallowed_ = true; }

    // From the platform, in points from the bottom left (see `GxView::pixelToPoint`).
    void touchBegan(GxPoint location);
    void touchMoved(GxPoint location);
    void touchEnded(GxPoint location);
    void touchCancelled();
    // From the director
    /// That much time has passed. Tells of the way that the finger went since the last frame.
    void beginFrame(float seconds);
    void sceneHasChanged() { sceneArrival_ = now(); }

private:
    struct Arrival {
        double time = 0;
        /// How many touches had begun by then.
        int touchesBefore = 0;
    };

    struct Handler {
        GxTouchDelegate* delegate; // Null once removed.
        GxPointer<const GxObject> owner;
        int priority = 0;
        bool swallows = false;
        bool claimed = false;
        Arrival arrival = {};
    };

    using Handlers = std::vector<std::shared_ptr<Handler>>; // Shared with the copy that a dispatch walks.

    Handlers::const_iterator find(const GxTouchDelegate* delegate) const;
    std::shared_ptr<Handler> takeHandler(const GxTouchDelegate* delegate);
    Arrival now() const { return {seconds_, touchCount_}; }
    void watchForDrag(GxPoint location);
    void lift();
    void moveTo(GxPoint location);
    void handOnMove();
    void tellClaimers(void (GxTouchDelegate::*step)(const GxTouch&), bool isLast);

    Handlers handlers_;
    GxTouch touch_;
    std::optional<GxPoint> pendingMove_;
    bool isDrag_ = false;
    bool isSwallowed_ = false;
    bool isFingerDown_ = false;
    double liftTime_ = 0;
    double seconds_ = 0;
    int touchCount_ = 0;
    double touchTime_ = 0;
    Arrival sceneArrival_;
};
