#pragma once

#include <string>

class DinoShop;

namespace DinoShopFactory {

/// The decor that belongs to a building's picture; the plain one for a picture that has none.
DinoShop* createDinoShop(const std::string& gfxFile);

} // namespace DinoShopFactory
