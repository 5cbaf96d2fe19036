/*
 * Fits the design size into the frame with one scale and converts between pixels and points,
 * working everything out anew on each call.
 */
#include "scene/GxView.h"

#include <algorithm>

GxView* GxView::get() {
    static GxView view;
    return &view;
}

GxSize GxView::getDesignResolutionSize() const {
    return designSize_.width > 0 && designSize_.height > 0 ? designSize_ : frameSize_;
}

float GxView::getScale() const {
    // Keeps the conversions from dividing by 0.
    if (frameSize_.width <= 0 || frameSize_.height <= 0)
        return 1;
    const GxSize design = getDesignResolutionSize();
    return std::min(frameSize_.width / design.width, frameSize_.height / design.height);
}

// A frame of 1000 by 640 and a design of 480 by 320 give scale 2 and 960 by 640 pixels, starting
// at x = 20.
GxRect GxView::getViewport() const {
    const GxSize shown = getDesignResolutionSize() * getScale();
    return {frameSize_.center() - shown.center(), shown};
}

GxPoint GxView::pixelToPoint(GxPoint pixel) const {
    return (GxPoint(pixel.x, frameSize_.height - pixel.y) - getViewport().origin) / getScale();
}

GxPoint GxView::pointToPixel(GxPoint point) const {
    const GxPoint fromBottom = point * getScale() + getViewport().origin;
    return {fromBottom.x, frameSize_.height - fromBottom.y};
}
