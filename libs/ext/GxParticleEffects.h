#pragma once

#include "graphics/GxParticleSystem.h"

// Ready-made effects: add one to a node and forget it, it removes itself when its last particle is gone.

/// Coins that jump up; 1000 at most, as in the other bursts of a currency.
class GxParticleCoins : public GxParticleSystem {
public:
    static GxParticleCoins* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// Banknotes that jump up.
class GxParticleCash : public GxParticleSystem {
public:
    static GxParticleCash* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// Half as many donuts as the count, thrown up and to the right.
class GxParticleDonuts : public GxParticleSystem {
public:
    static GxParticleDonuts* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// The same with fuel.
class GxParticleFuel : public GxParticleSystem {
public:
    static GxParticleFuel* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// A burst of golden stars.
class GxParticleExplosionStars : public GxParticleSystem {
public:
    static GxParticleExplosionStars* create(int count);
    static GxParticleExplosionStars* createWithTotalParticles(int count) { return create(count); }
    bool initWithTotalParticles(int count) override;
};

/// Rising hearts.
class GxParticleHeart : public GxParticleSystem {
public:
    static GxParticleHeart* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// Sparks of a tool on metal.
class GxParticleMetalSparkles : public GxParticleSystem {
public:
    static GxParticleMetalSparkles* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// A cloud in one of the catalogue's paint colours.
class GxParticlePaint : public GxParticleSystem {
public:
    static GxParticlePaint* create(int paintIndex);
    bool initWithPaint(int count, int paintIndex);
};

/// A puff of smoke.
class GxParticleSmokeTrail : public GxParticleSystem {
public:
    static GxParticleSmokeTrail* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// Twinkles for 20 seconds.
class GxParticleSparkles : public GxParticleSystem {
public:
    static GxParticleSparkles* create();
    static GxParticleSparkles* createWithTotalParticles(int count);
    bool initWithTotalParticles(int count) override;
};

/// Sparkles that stay behind a moving node.
class GxParticleSparklesTrail : public GxParticleSystem {
public:
    static GxParticleSparklesTrail* create(int count);
    bool initWithTotalParticles(int count) override;
};

/// A fountain of small pink stars.
class GxParticleSpeedUpRay : public GxParticleSystem {
public:
    static GxParticleSpeedUpRay* create();
    bool initWithTotalParticles(int count) override;
};
