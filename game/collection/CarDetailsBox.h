#pragma once

#include "ui/RHMenuNode.h"

/// The window with a model's details.
class CarDetailsBox : public RHMenuNode {
public:
    static CarDetailsBox* create(int carIndex);
};
