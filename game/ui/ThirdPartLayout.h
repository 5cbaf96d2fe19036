#pragma once

#include "base/GxGeometry.h"

/// How screens with tabs divide the window: a band at the top, one at the bottom, and the tabs' column between them.
struct ThirdPartLayout {
    ThirdPartLayout();

    /// The part of "shopBackground.png" that lies behind an area of the window.
    GxRect toBackgroundRect(const GxRect& area) const;

    /// The size of that picture, which the proportions are taken from.
    GxSize designSize{284, 192};
    GxSize windowSize;
    GxSize topBarSize;
    GxSize bottomBarSize;
    GxRect categoryRect;
};
