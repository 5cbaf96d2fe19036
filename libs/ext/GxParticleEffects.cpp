/*
 * Fills in the particle settings of each ready-made effect and hands them to setUp, which
 * initialises the base system, derives the emission rate, sets the picture and turns on removal at
 * the end. The create methods make an autoreleased effect and run its init method, giving null
 * when that fails. Coins, cash, donuts and fuel share setUpBurst and differ in count, throw and
 * picture; the others describe themselves in full. Where a setting such as speed takes a pair, the
 * second value is the variance around the first.
 */
#include "ext/GxParticleEffects.h"

#include "base/GxText.h"
#include "ext/RHDict.h"
#include "products/CarLockManager.h"

#include <algorithm>

namespace {

constexpr int kLargestBurst = 1000;
constexpr int kPaintParticles = 150;
constexpr int kSparkleParticles = 100;
constexpr int kRayParticles = 40;
constexpr GxColor4F kWhite{1, 1, 1, 1};
constexpr GxColor4F kClearWhite{1, 1, 1, 0};

// Smooth leaves the filtering of the texture as it is; Nearest switches it to unblended pixels,
// which keeps enlarged pixel art sharp.
enum class Sampling { Smooth, Nearest };

template <class Effect>
Effect* createEffect(int count) {
    // The effect is autoreleased before its init method runs, so a failed init can return null
    // without leaking it.
    Effect* effect = gxAutorelease(new Effect());
    return effect->initWithTotalParticles(count) ? effect : nullptr;
}

/// All particles are emitted within the duration.
bool setUp(GxParticleSystem& system, int count, const GxParticleSettings& settings, const char* picture,
           Sampling sampling) {
    // The call must name the base class. Called plainly, the virtual method would land in an
    // effect's override, which calls setUp again without end.
    if (!system.GxParticleSystem::initWithTotalParticles(count))
        return false;
    system.settings() = settings;
    // The rate is set after the settings are assigned, as the assignment would overwrite it. With
    // 150 particles over 5 seconds it is 30 per second; the duration must not be zero.
    system.settings().emissionRate = count / settings.duration;
    system.setPicture(picture);
    if (sampling == Sampling::Nearest && system.getTexture())
        system.getTexture()->setAliasTexParameters();
    system.setAutoRemoveOnFinish(true);
    return true;
}

// What sets one kind of burst apart from another: money goes faster with no sideways pull, food
// slower with a pull to the right.
struct Throw {
    GxPoint gravity;
    float speed;
};
constexpr Throw kMoneyThrow{{0, 200}, 390};
constexpr Throw kFoodThrow{{200, 400}, 200};

bool setUpBurst(GxParticleSystem& system, int count, Throw how, const char* picture) {
    GxParticleSettings burst;
    burst.duration = 0.2f;
    burst.gravity = how.gravity;
    burst.speed = {how.speed, 20};
    burst.tangentialAcceleration = {50};
    burst.angle = {90, 40};
    burst.source.variance = {20, 20};
    burst.life = {1, 0.1f};
    burst.startSize = {32, 2};
    burst.endSize = {64};
    burst.startColor = {kWhite};
    burst.endColor = {kWhite};
    burst.positionType = GxParticlePositionType::Grouped;
    // Counts outside the range are cut, not refused: 5000 gives 1000 and -3 gives 0. A full burst
    // of 1000 in 0.2 seconds is emitted at 5000 per second.
    return setUp(system, std::clamp(count, 0, kLargestBurst), burst, picture, Sampling::Nearest);
}

} // namespace

GxParticleCoins* GxParticleCoins::create(int count) {
    return createEffect<GxParticleCoins>(count);
}

bool GxParticleCoins::initWithTotalParticles(int count) {
    return setUpBurst(*this, count, kMoneyThrow, "JumpingCoin.png");
}

GxParticleCash* GxParticleCash::create(int count) {
    return createEffect<GxParticleCash>(count);
}

bool GxParticleCash::initWithTotalParticles(int count) {
    return setUpBurst(*this, count, kMoneyThrow, "JumpingCash.png");
}

GxParticleDonuts* GxParticleDonuts::create(int count) {
    return createEffect<GxParticleDonuts>(count);
}

bool GxParticleDonuts::initWithTotalParticles(int count) {
    // Halving comes before the limit, so it takes a count of 2000 to reach 1000 donuts; 7 gives 3,
    // and 1 gives none.
    return setUpBurst(*this, count / 2, kFoodThrow, "JumpingDonuts.png");
}

GxParticleFuel* GxParticleFuel::create(int count) {
    return createEffect<GxParticleFuel>(count);
}

bool GxParticleFuel::initWithTotalParticles(int count) {
    return setUpBurst(*this, count / 2, kFoodThrow, "fuelBottle.png");
}

GxParticleExplosionStars* GxParticleExplosionStars::create(int count) {
    return createEffect<GxParticleExplosionStars>(count);
}

bool GxParticleExplosionStars::initWithTotalParticles(int count) {
    GxParticleSettings stars;
    // So short an emission makes the stars appear nearly at once, while each lives for about a
    // second.
    stars.duration = 0.03f;
    stars.gravity = {100, -250};
    stars.speed = {150, 30};
    stars.tangentialAcceleration = {-5};
    stars.radialAcceleration = {-5};
    stars.angle = {90, 50};
    stars.source.variance = {10, 10};
    stars.life = {1, 0.2f};
    stars.startSize = {24, 16};
    stars.endSize = {4};
    // Many of them lie on each other at first: added up, they would be one white blot.
    stars.startColor = {{1, 0.8f, 0.2f, 0.9f}, {0.1f, 0.15f, 0.2f, 0.1f}};
    stars.endColor = {{1, 0.8f, 0.1f, 0.5f}, {0.1f, 0.15f, 0.2f, 0}};
    stars.startSpin = {200, 400};
    stars.endSpin = {10};
    return setUp(*this, count, stars, "stars2.png", Sampling::Smooth);
}

GxParticleHeart* GxParticleHeart::create(int count) {
    return createEffect<GxParticleHeart>(count);
}

bool GxParticleHeart::initWithTotalParticles(int count) {
    GxParticleSettings hearts;
    // Direction, source and life match setUpBurst, but the longer emission turns the burst into a
    // stream. The count isn't limited here.
    hearts.duration = 1.5f;
    hearts.gravity = {0, 60};
    hearts.speed = {120, 20};
    hearts.tangentialAcceleration = {50};
    hearts.angle = {90, 40};
    hearts.source.variance = {20, 20};
    hearts.life = {1, 0.1f};
    hearts.startSize = {24, 2};
    hearts.endSize = {32};
    hearts.startColor = {kWhite};
    hearts.endColor = {kWhite};
    hearts.positionType = GxParticlePositionType::Grouped;
    return setUp(*this, count, hearts, "customerHeart.png", Sampling::Nearest);
}

GxParticleMetalSparkles* GxParticleMetalSparkles::create(int count) {
    return createEffect<GxParticleMetalSparkles>(count);
}

bool GxParticleMetalSparkles::initWithTotalParticles(int count) {
    GxParticleSettings sparks;
    sparks.duration = 0.5f;
    // Gravity brings the sparks back down: one that starts straight up at 90 stops rising after
    // 0.5 seconds and is back at its starting height after 1, about when its life ends.
    sparks.gravity = {0, -180};
    sparks.speed = {90, 20};
    sparks.angle = {90, 90};
    sparks.source.variance = {10, 10};
    sparks.life = {1, 0.1f};
    sparks.startSize = {6, 2};
    sparks.endSize = {1};
    sparks.startColor = {{1, 1, 0.5f, 1}};
    sparks.endColor = {{1, 0.2f, 0, 1}};
    sparks.positionType = GxParticlePositionType::Grouped;
    return setUp(*this, count, sparks, "metalSpark.png", Sampling::Nearest);
}

GxParticlePaint* GxParticlePaint::create(int paintIndex) {
    GxParticlePaint* effect = gxAutorelease(new GxParticlePaint());
    return effect->initWithPaint(kPaintParticles, paintIndex) ? effect : nullptr;
}

bool GxParticlePaint::initWithPaint(int count, int paintIndex) {
    const RHDict paints = RHDict(CarLockManager::get()->getPaintColor()).getDictionaryEx("PaintColor");
    // Index 3 reads the colour under "Paint3".
    const GxColor4F paint = paints.getDictionaryEx(gxFormat("Paint%i", paintIndex)).readAsColor4F();

    GxParticleSettings cloud;
    // At 30 particles per second that live about 1.2 seconds, some 36 are alive at a time.
    cloud.duration = 5;
    cloud.gravity = {0, 40};
    cloud.speed = {4, 2};
    cloud.angle = {0, 360};
    cloud.source = {{0, -10}, {30, 10}};
    cloud.life = {1.2f, 0.2f};
    cloud.startSize = {6, 10};
    cloud.endSize = {32};
    cloud.startColor = {paint, {0.002f, 0.002f, 0.002f, 0}};
    cloud.endColor = {paint};
    cloud.positionType = GxParticlePositionType::Grouped;
    return setUp(*this, count, cloud, "workerCloud.png", Sampling::Nearest);
}

GxParticleSmokeTrail* GxParticleSmokeTrail::create(int count) {
    return createEffect<GxParticleSmokeTrail>(count);
}

bool GxParticleSmokeTrail::initWithTotalParticles(int count) {
    GxParticleSettings smoke;
    smoke.duration = 0.5f;
    smoke.angle = {0, 360};
    smoke.source.variance = {10, 10};
    smoke.life = {0.5f, 0.1f};
    smoke.startSize = {2, 2};
    smoke.endSize = {14};
    // The puffs start transparent and end opaque, so they fade in while growing and vanish when
    // their life ends.
    smoke.startColor = {{0.5f, 0.5f, 0.5f, 0}};
    smoke.endColor = {kWhite};
    smoke.positionType = GxParticlePositionType::Grouped;
    return setUp(*this, count, smoke, "workerCloud.png", Sampling::Nearest);
}

GxParticleSparkles* GxParticleSparkles::create() {
    return createWithTotalParticles(kSparkleParticles);
}

GxParticleSparkles* GxParticleSparkles::createWithTotalParticles(int count) {
    return createEffect<GxParticleSparkles>(count);
}

bool GxParticleSparkles::initWithTotalParticles(int count) {
    GxParticleSettings sparkles;
    // With the 100 particles of the plain create this emits 5 per second; as each lives about 0.8
    // seconds, around 4 show at a time.
    sparkles.duration = 20;
    sparkles.angle = {0, 360};
    sparkles.source = {{40, 20}, {40, 20}};
    sparkles.life = {0.8f, 0.2f};
    sparkles.startSize = {16, 4};
    sparkles.startColor = {kWhite};
    sparkles.endColor = {kClearWhite};
    sparkles.positionType = GxParticlePositionType::Grouped;
    return setUp(*this, count, sparkles, "sparkles.png", Sampling::Smooth);
}

GxParticleSparklesTrail* GxParticleSparklesTrail::create(int count) {
    return createEffect<GxParticleSparklesTrail>(count);
}

bool GxParticleSparklesTrail::initWithTotalParticles(int count) {
    GxParticleSettings trail;
    // positionType isn't set to Grouped as in GxParticleSparkles: grouped particles move with
    // their node, so no trail would stay behind it.
    trail.duration = 1;
    trail.gravity = {100, -250};
    trail.angle = {0, 360};
    trail.source.variance = {10, 10};
    trail.life = {0.3f, 0.1f};
    trail.startSize = {15, 4};
    trail.startColor = {kWhite, {1, 1, 0, 0.5f}};
    trail.endColor = {kClearWhite, {1, 1, 0, 0.5f}};
    return setUp(*this, count, trail, "sparkles.png", Sampling::Smooth);
}

GxParticleSpeedUpRay* GxParticleSpeedUpRay::create() {
    return createEffect<GxParticleSpeedUpRay>(kRayParticles);
}

bool GxParticleSpeedUpRay::initWithTotalParticles(int count) {
    GxParticleSettings rays;
    rays.duration = 0.5f;
    // Gravity only slows the stars within their life of about a second: one that starts straight
    // up at 180 still rises at 80 when it ends, some 130 above its start.
    rays.gravity = {0, -100};
    rays.speed = {180, 20};
    rays.angle = {90, 45};
    rays.source.variance = {10, 10};
    rays.life = {1, 0.1f};
    rays.startSize = {12, 2};
    rays.endSize = {2};
    rays.startColor = {{1, 0.2f, 4, 1}};
    rays.endColor = {{1, 0.2f, 4, 0.5f}};
    rays.positionType = GxParticlePositionType::Grouped;
    return setUp(*this, count, rays, "stars2.png", Sampling::Nearest);
}
