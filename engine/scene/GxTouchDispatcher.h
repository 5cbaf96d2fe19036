#pragma once

#include "base/GxPointer.h"
#include "scene/GxTouch.h"

#include <cstdint>
#include <memory>
#include <vector>

/// Offers the one finger to its delegates, lowest priority number first, equal ones newest first.
/// A delegate that is an engine object is kept alive while it is registered.
/// The second half of a double tap is dropped when it would reach a swallowing delegate that the first half has
/// brought.
class GxTouchDispatcher {
public:
    static GxTouchDispatcher* get();

    /// A swallowing delegate hides the touches that it claims from the rest. Adding again re-registers.
    void addDelegate(GxTouchDelegate* delegate, int priority, bool swallows);
    void removeDelegate(const GxTouchDelegate* delegate);
    void removeAllDelegates();

    // From the platform, in points from the bottom left (see `GxView::pixelToPoint`).
    void touchBegan(GxPoint location);
    void touchMoved(GxPoint location);
    void touchEnded(GxPoint location);
    void touchCancelled();

private:
    struct Handler {
        GxTouchDelegate* delegate; // Null once removed.
        GxPointer<const GxObject> owner;
        int priority = 0;
        bool swallows = false;
        bool claimed = false;
        std::uint64_t firstFrame = 0;
    };

    using Handlers = std::vector<std::shared_ptr<Handler>>; // Shared with the copy that a dispatch walks.

    Handlers::const_iterator find(const GxTouchDelegate* delegate) const;
    std::shared_ptr<Handler> takeHandler(const GxTouchDelegate* delegate);
    void moveTo(GxPoint location);
    void tellClaimers(void (GxTouchDelegate::*step)(const GxTouch&), bool isLast);

    Handlers handlers_;
    GxTouch touch_;
    std::uint64_t touchFrame_ = 0;
};
