#pragma once

#include "collection/CarReveal.h"

/// The scene that presents a new species: it walks to the middle, without reflection, engine or stars.
class DinoReveal : public CarReveal {
public:
    static GxScene* scene(int carIndex);
    static DinoReveal* create();

protected:
    void createCar(int carIndex, int colorIndex) override;
    void displayName() override;
};
