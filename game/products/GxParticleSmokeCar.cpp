/*
 * Sets up a one-shot smoke effect: both factories and init() lead to initWithTotalParticles(),
 * which fills in the settings once the base class has accepted the count.
 */
#include "products/GxParticleSmokeCar.h"

namespace {

constexpr int kDefaultParticles = 200;

} // namespace

GxParticleSmokeCar* GxParticleSmokeCar::create() {
    return gxCreate<GxParticleSmokeCar>();
}

GxParticleSmokeCar* GxParticleSmokeCar::createWithTotalParticles(int count) {
    // The object is handed to autorelease before it is initialised, so a failed start can simply
    // return null.
    auto* smoke = gxAutorelease(new GxParticleSmokeCar());
    return smoke->initWithTotalParticles(count) ? smoke : nullptr;
}

bool GxParticleSmokeCar::init() {
    return initWithTotalParticles(kDefaultParticles);
}

bool GxParticleSmokeCar::initWithTotalParticles(int count) {
    if (!GxParticleSystem::initWithTotalParticles(count))
        return false;
    GxParticleSettings& smoke = settings();
    smoke.duration = 0.3f;
    smoke.gravity = {-100, 0};
    smoke.angle = {0, 360};
    smoke.source.variance = {5, 5};
    smoke.life = {1, 0.1f};
    smoke.startSize = {16, 4};
    smoke.endSize = {64, 0};
    // Needs the life set above. With 200 particles and a life of 1 second it emits 200 a second,
    // so the 0.3 seconds of the effect bring about 60.
    smoke.emissionRate = count / smoke.life.value;
    smoke.startColor = {{1, 1, 1, 0.5f}, {0.002f, 0.002f, 0.002f, 0}};
    smoke.endColor = {{1, 1, 1, 0}, {}};
    setBlendAdditive(false);
    setPicture("fire.png");
    GX_ASSERT(getTexture(), "SimpleCar: particle system not found texture \"fire.png\"");
    return true;
}
