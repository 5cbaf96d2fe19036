#pragma once

#include "collection/CarDetailsBox.h"

/// The window with a species' details.
class DinoDetailsBox : public CarDetailsBox {
public:
    static DinoDetailsBox* create(int carIndex);
};
