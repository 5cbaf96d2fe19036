#pragma once

#include "dino/growth/DinoBuildStep.h"
#include "dino/growth/DinoScanner.h"
#include "dino/growth/StepParticles.h"

/// The hatchling gets its bottle, and outgrows the shell.
class ShowBabyStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    void dropShell(const char* part, float side);
    void machineEndAnim();

    GxPointer<GxSprite> baby_, machine_;
    StepParticles hay_;
};

/// The scanner sweeps over the baby.
class BabyScanStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override { end(); }
    void end() override;

private:
    DinoScanner scanner_;
};

/// A swinging hand strokes the baby.
class BabyLoveStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    GxPointer<GxSprite> machine_;
    StepParticles hearts_;
};

/// Two brushes scrub the baby, which becomes a teenager and leaves the nest.
class BabyBrushStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    GxSprite* addBrush(float x, float side);
    void clearNest();

    GxPointer<GxSprite> teenager_, leftBrush_, rightBrush_, overlay_;
    StepParticles washParticles_, burstParticles_, hay_;
};
