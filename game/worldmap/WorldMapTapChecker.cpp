/*
 * Looks up a tapped point in the sea picture, turning y round because image rows count from the
 * top and map points from the bottom.
 */
#include "worldmap/WorldMapTapChecker.h"

bool WorldMapTapChecker::init() {
    sea_ = GxImage::createWithFile("worldLand.png");
    return true;
}

bool WorldMapTapChecker::tapsOnLand(GxPoint point) const {
    if (!sea_)
        return true; // Or the tutorial could never be left.
    const int width = sea_->getWidth();
    const int height = sea_->getHeight();
    if (width <= 0 || height <= 0 || !GxRect(0, 0, width, height).containsPoint(point))
        return false;
    // The remainders keep edge points inside the picture: at y 0, height - y would be one past the
    // last row.
    return isZeroPixel(sea_->getPixel(static_cast<int>(point.x) % width, static_cast<int>(height - point.y) % height));
}
