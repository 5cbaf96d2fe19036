#pragma once

#include "dino/growth/DinoBuildStep.h"
#include "dino/growth/StepParticles.h"

/// Two machines polish the adult.
class AdultPolishStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    GxSprite* addPolisher(float x, float side);

    GxPointer<GxSprite> leftPolisher_, rightPolisher_;
    StepParticles sparkles_;
};

/// The quality is settled, and shown on a screen that leaves by itself.
class AdultCheckStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override { end(); }
    void restore() override;

private:
    void settleQuality();
    void showVerdict();
};

/// The adult walks off the line, to a shop or the quest truck. The walk goes on after the step.
class GoToParkStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
};
