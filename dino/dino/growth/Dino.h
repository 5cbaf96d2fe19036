#pragma once

#include "products/Car.h"

/// A dinosaur on the production line.
class Dino : public Car {
public:
    static Dino* create(GxNode* parent, int slot, bool restoring);
};
