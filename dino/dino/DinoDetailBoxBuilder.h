/*
 * Puts the dinosaur details window behind the general DetailBoxBuilder interface.
 */
#pragma once

#include "collection/DetailBoxBuilder.h"

class DinoDetailBoxBuilder : public DetailBoxBuilder {
public:
    CarDetailsBox* createCarDetailBox(int carIndex) override;
};
