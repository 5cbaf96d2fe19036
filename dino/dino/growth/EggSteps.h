#pragma once

#include "dino/growth/DinoBuildStep.h"
#include "dino/growth/DinoScanner.h"
#include "dino/growth/Incubator.h"
#include "dino/growth/StepParticles.h"

/// A small egg rises out of the floor in an incubator.
class TinyEggStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    Placed<GxSprite> addEggPicture();
    void removeVeil();

    GxPointer<GxSprite> eggHolder_, front_, glow_, shade_;
    Incubator incubator_;
    StepParticles particles_;
};

/// The egg swells in a second incubator.
class GrowthEggStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    void machineEndAnim();

    Incubator incubator_;
    StepParticles particles_;
};

/// The scanner shows the baby inside the egg.
class FinalEggStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override { end(); }
    void end() override;

private:
    DinoScanner scanner_;
};

/// The shell bursts, and the hatchling sits in its lower half.
class HatchEggStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    Placed<GxSprite> addShellPart(const char* part, GxPoint position);
    GxSprite* addBottomPart(const char* part, float x);
    void throwShellPart(const char* part, GxPoint position);
    void showHatchling();
    void hideFinalEgg();

    GxPointer<GxNode> layer_;
    GxPointer<GxSprite> hatchling_, bottomPart1_, bottomPart2_;
    StepParticles hay_;
};
