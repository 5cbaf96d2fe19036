#pragma once

#include "scene/GxLayer.h"

#include <string>

/// The dinosaur edition's store screen.
class DinoShopLayer : public GxLayer {
public:
    static std::string getCategoryString(int category);
};
