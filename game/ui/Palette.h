#pragma once

#include "base/GxGeometry.h"

/// The bright tones of words, bands and flashes, as the palette of the pictures has them.
constexpr GxColor3B kBrightGold{255, 217, 94};
constexpr GxColor3B kBrightGreen{142, 227, 107};
constexpr GxColor3B kBrightBlue{111, 200, 255};
constexpr GxColor3B kBrightPink{255, 156, 203};
constexpr GxColor3B kBrightRed{255, 127, 134};
/// Tips and small captions on dark ground.
constexpr GxColor3B kTipBlue{143, 223, 255};
/// Dims the card of what can't be had yet. It stays opaque, since captions may lie behind it.
constexpr GxColor3B kLockedCardColor{112, 118, 130};
