#pragma once

#include "graphics/GxQuad.h"
#include "graphics/GxTexture.h"
#include "scene/GxNode.h"

/// Each particle draws its own value from `value - variance` to `value + variance`.
template <class T>
struct GxVarying {
    T value{};
    T variance{};
};

enum class GxParticlePositionType {
    Free,    // Particles stay where they were born when the system moves.
    Grouped, // They move with it.
};

/// Points, seconds and degrees. `angle` runs counter-clockwise from the right, spins run clockwise.
struct GxParticleSettings {
    static constexpr float kSameAsStartSize = -1;

    float duration = 0;     // Below 0 it never ends.
    float emissionRate = 0; // Particles a second.
    GxPoint gravity;
    GxVarying<GxPoint> source;
    GxVarying<float> life;
    GxVarying<float> speed;
    GxVarying<float> angle;
    GxVarying<float> radialAcceleration;
    GxVarying<float> tangentialAcceleration;
    GxVarying<float> startSize;
    GxVarying<float> endSize;
    GxVarying<float> startSpin;
    GxVarying<float> endSpin;
    GxVarying<GxColor4F> startColor;
    GxVarying<GxColor4F> endColor;
    GxParticlePositionType positionType = GxParticlePositionType::Free;
};

/// Emits square particles that fly under gravity. Without a texture it runs unseen.
class GxParticleSystem : public GxNode {
public:
    static GxParticleSystem* createWithTotalParticles(int total);
    /// From a property list; null when it is missing or broken. Its keys: `totalParticles`, `textureFileName`,
    /// `additive`, `grouped`, and the settings by their names (`life`, `lifeVariance`). Points end in X and Y
    /// (`gravityY`, `sourceVarianceX`), colours in their part (`endColorAlpha`, `startColorVarianceRed`).
    /// Without an `emissionRate` it is the one that keeps the system full.
    static GxParticleSystem* create(const std::string& file);
    GxParticleSystem();
    ~GxParticleSystem() override;
    virtual bool initWithTotalParticles(int total);
    bool initWithFile(const std::string& file);

    /// May be changed at any time.
    GxParticleSettings& settings() { return settings_; }
    const GxParticleSettings& settings() const { return settings_; }
    /// How many may live at once.
    void setTotalParticles(int total);
    int getTotalParticles() const { return total_; }
    void setTexture(GxTexture* texture);
    /// A frame of a loaded sheet, else a file.
    void setPicture(const std::string& name);
    GxTexture* getTexture() const { return texture_; }
    void setBlendFunc(GxBlendFunc blend) { blend_ = blend; }
    GxBlendFunc getBlendFunc() const { return blend_; }
    void setBlendAdditive(bool additive) { blend_ = additive ? kGxBlendAdditive : kGxBlendNormal; }
    bool isBlendAdditive() const { return blend_ == kGxBlendAdditive; }
    /// Leaves its parent when it has stopped and its last particle is gone.
    void setAutoRemoveOnFinish(bool removes) { autoRemove_ = removes; }

    /// Stops emitting; the living particles fly on.
    void stopSystem();
    /// Drops the particles and starts again.
    void resetSystem();
    bool isActive() const { return active_; }
    int getParticleCount() const;

    void onEnter() override;
    void update(float seconds) override;
    void draw(const GxTransform& nodeToTarget) override;

private:
    struct Particle;

    void emit(float seconds);
    Particle makeParticle(GxPoint worldOrigin) const;

    GxParticleSettings settings_;
    std::vector<Particle> particles_;
    GxPointer<GxTexture> texture_;
    GxRect texCoords_{0, 0, 1, 1};
    GxBlendFunc blend_;
    int total_ = 0;
    float elapsed_ = 0;
    float due_ = 0; // Particles that the rate has earned but that aren't born yet.
    bool active_ = true;
    bool autoRemove_ = false;
};
