#pragma once

#include "base/GxPointer.h"
#include "graphics/GxImage.h"

/// Tells land from sea, by the picture of the sea: where that has nothing at all, there is land.
class WorldMapTapChecker : public GxObject {
public:
    static WorldMapTapChecker* create() { return gxCreate<WorldMapTapChecker>(); }
    bool init();

    /// The point is in the map picture's coordinates.
    bool tapsOnLand(GxPoint point) const;
    static bool isZeroPixel(GxColor4B pixel) { return (pixel.r | pixel.g | pixel.b | pixel.a) == 0; }

private:
    GxPointer<GxImage> sea_;
};
