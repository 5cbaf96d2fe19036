#pragma once

#include "base/GxPointer.h"
#include "scene/GxTouch.h"

class TargetedTouchComponent;

/// The member through which a screen or a game object gets touches, from `capture` until `release`.
/// A layer is kept alive in between, so it must release when it exits; any other delegate may simply die.
class TargetedTouchHandlerCapture {
public:
    /// Lower priorities are served first. A swallowing delegate hides the touches that it claims from the rest.
    TargetedTouchHandlerCapture(GxTouchDelegate* delegate, int priority, bool swallows);
    TargetedTouchHandlerCapture(const TargetedTouchHandlerCapture&) = delete;
    TargetedTouchHandlerCapture& operator=(const TargetedTouchHandlerCapture&) = delete;
    ~TargetedTouchHandlerCapture();

    /// Registers anew each time.
    void capture();
    void capture(int priority, bool swallows);
    void release();
    int getPriority() const { return priority_; }

private:
    GxPointer<TargetedTouchComponent> component_;
    GxTouchDelegate* delegate_;
    int priority_;
    bool swallows_;
};
