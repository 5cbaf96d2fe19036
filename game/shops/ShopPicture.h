#pragma once

#include "base/GxGeometry.h"

#include <string>

class GxSprite;

/// Where a shop has the lower left corner of its picture.
constexpr GxPoint kShopPictureCorner{0, -30};

/// A building's picture, cut into columns and ready to be added to its shop. The first column is the parent of the
/// others.
GxSprite* makeShopPicture(const std::string& file);
