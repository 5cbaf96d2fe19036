#pragma once

#include "ext/QVNSingleton.h"

class CarDetailsBox;

/// Makes the window with a model's details.
class DetailBoxBuilder : public QVNSingleton<DetailBoxBuilder> {
public:
    virtual ~DetailBoxBuilder() = default;

    virtual CarDetailsBox* createCarDetailBox(int carIndex);
};
