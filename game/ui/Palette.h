#pragma once

#include "base/GxGeometry.h"

/// The bright tones of words and flashes, as the palette of the pictures has them.
constexpr GxColor3B kBrightGold{255, 217, 94};
constexpr GxColor3B kBrightGreen{142, 227, 107};
