#pragma once

#include "graphics/GxParticleSystem.h"

/// A short puff of white smoke that drifts to the left.
class GxParticleSmokeCar : public GxParticleSystem {
public:
    static GxParticleSmokeCar* create();
    static GxParticleSmokeCar* createWithTotalParticles(int count);
    bool init() override;
    bool initWithTotalParticles(int count) override;
};
