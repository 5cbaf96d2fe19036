#pragma once

#include "dino/growth/DinoBuildStep.h"
#include "dino/growth/StepParticles.h"

/// Two lines sweep over the teenager.
class TeenagerMeasureStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    static GxNode* createLine(float angle, GxPoint position);

    GxPointer<GxSprite> measureDevice_;
};

/// A bath, with a duck.
class TeenagerBrushStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    void fillTub();

    GxPointer<GxSprite> bathTub_, duck_, overlayBack_, overlayFront_;
    StepParticles bubbles_;
};

/// A lamp dries the teenager.
class TeenagerHeatStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    void switchOn();

    GxPointer<GxSprite> heatLamp_, heatGlow_;
};

/// Rings of light run down around the teenager.
class TeenagerScanStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    void addRays(const std::vector<std::string>& frames, GxPoint position, int zOrder);
    void removeRays();

    GxPointer<GxSprite> scanHead_;
    std::vector<GxPointer<GxSprite>> rays_;
};

/// A lesson is written on a board, again and again.
class TeenagerLearnStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    void addLesson();
    void startWriting();

    GxPointer<GxSprite> blackboard_;
};

/// A meal makes the teenager an adult.
class TeenagerFeedStep : public DinoBuildStep {
public:
    using DinoBuildStep::DinoBuildStep;
    void init() override;
    void launchAnim() override;
    void end() override;

private:
    void addAdult();
    void feed();
    void growIntoAdult();

    GxPointer<GxSprite> feedBowl_;
    StepParticles food_;
};
