#pragma once

#include "scene/GxLayer.h"

#include <string>

class GxScene;

/// The dinosaur edition's store screen.
class DinoShopLayer : public GxLayer {
public:
    static GxScene* scene();
    static std::string getCategoryString(int category);
};
