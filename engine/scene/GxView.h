#pragma once

#include "base/GxGeometry.h"

/// How the game's points lie on the window's pixels: the design size is shown whole, centred and undistorted.
class GxView {
public:
    static GxView* get();

    /// In pixels.
    void setFrameSize(GxSize size) { frameSize_ = size; }
    GxSize getFrameSize() const { return frameSize_; }
    /// In points. Until one is set, a point is a pixel.
    void setDesignResolutionSize(GxSize size) { designSize_ = size; }
    GxSize getDesignResolutionSize() const;

    /// Pixels a point, the same on both axes.
    float getScale() const;
    /// The pixels that show the design size, from the bottom left.
    GxRect getViewport() const;
    /// From a pixel counted from the top left to a point counted from the bottom left, and back.
    GxPoint pixelToPoint(GxPoint pixel) const;
    GxPoint pointToPixel(GxPoint point) const;

private:
    GxSize frameSize_{960, 640};
    GxSize designSize_;
};
