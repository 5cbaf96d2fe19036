/*
 * Divides the window in proportion to the design size, and maps areas of the window back onto the
 * design.
 */
#include "ui/ThirdPartLayout.h"

#include "scene/GxDirector.h"

ThirdPartLayout::ThirdPartLayout() : windowSize(GxDirector::get()->getWinSize()) {
    const auto down = [this](float units) { return windowSize.height * units / designSize.height; };
    topBarSize = {windowSize.width, down(32)};
    bottomBarSize = {windowSize.width, down(35)};
    categoryRect = {0, bottomBarSize.height, windowSize.width * 45 / designSize.width, down(125)};
}

GxRect ThirdPartLayout::toBackgroundRect(const GxRect& area) const {
    const GxPoint scale(designSize.width / windowSize.width, designSize.height / windowSize.height);
    // The y axis turns over: with a window as large as the design, an area whose top is at 192
    // starts at 0.
    return {area.minX() * scale.x, designSize.height - area.maxY() * scale.y, area.size.width * scale.x,
            area.size.height * scale.y};
}
