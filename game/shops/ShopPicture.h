#pragma once

#include <string>

class GxSprite;

/// A building's picture, cut into columns and ready to be added to its shop. The first column is the parent of the others.
GxSprite* makeShopPicture(const std::string& file);
