#pragma once

#include "graphics/GxSprite.h"

#include <functional>
#include <memory>

struct StepParticlesParam;

/// How a particle moves in one cycle.
class SPMethod {
public:
    virtual ~SPMethod() = default;
    virtual void animMethod(GxSprite* sprite, const StepParticlesParam& param) const = 0;
};

/// Drifts upwards.
class SPUp : public SPMethod {
public:
    void animMethod(GxSprite* sprite, const StepParticlesParam& param) const override;
};

/// Jumps away in an arc.
class SPJump : public SPMethod {
public:
    void animMethod(GxSprite* sprite, const StepParticlesParam& param) const override;
};

struct StepParticlesParam {
    static constexpr int kEndless = -1;

    template <class Method>
    void setAnimMethod() {
        method = std::make_shared<Method>();
    }

    GxNode* parent = nullptr;
    GxPoint position;
    /// How widely they are spread, and how far they travel: downwards if the height is negative.
    GxSize size;
    /// For each call of `addParticles`.
    int count = 2;
    /// Cycles of each particle.
    int repeat = kEndless;
    /// Of the motion; the fade follows.
    float duration = 0.3f;
    GxColor3B color = kGxWhite;
    std::shared_ptr<const SPMethod> method = std::make_shared<SPUp>();
    /// Runs once, when all particles together have ended `repeat` cycles.
    std::function<void()> callback{};
};

/// A handful of plain sprites that appear, move and fade in cycles. They go when the emitter goes.
class StepParticles {
public:
    StepParticles() = default;
    StepParticles(const StepParticles&) = delete;
    StepParticles& operator=(const StepParticles&) = delete;
    ~StepParticles() { clearParticles(); }

    void init(const StepParticlesParam& param) { param_ = param; }
    void addParticles(const std::string& frameName);
    /// A ready sprite, which isn't tinted.
    void addParticle(GxSprite* sprite);
    /// Sets the emitter up for one shower of hay, and throws it.
    void throwHay(GxNode* parent, GxPoint position);
    void clearParticles();

private:
    void startCycles(GxSprite* sprite);
    void countCycle();

    std::vector<GxPointer<GxSprite>> particles_;
    StepParticlesParam param_;
    int finishedCycles_ = 0;
};
