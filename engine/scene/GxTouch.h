#pragma once

#include "base/GxGeometry.h"

/// The finger, in points from the bottom left of the screen.
struct GxTouch {
    GxPoint location;
    GxPoint previousLocation;
    GxPoint startLocation;

    GxPoint getDelta() const { return location - previousLocation; }
    /// In points from the top left.
    GxPoint getLocationInView() const;
};

class GxTouchDelegate {
public:
    virtual ~GxTouchDelegate() = default;

    /// True claims the touch: only claimers get the other three calls.
    virtual bool onTouchBegan(const GxTouch& touch) { return false; }
    virtual void onTouchMoved(const GxTouch& touch) {}
    virtual void onTouchEnded(const GxTouch& touch) {}
    virtual void onTouchCancelled(const GxTouch& touch) {}
};
