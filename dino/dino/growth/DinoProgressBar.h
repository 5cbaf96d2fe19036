#pragma once

#include "scene/GxNode.h"

class GxSprite;
class HDLabelTTF;
class ProgressBar;

/// What hangs under a dinosaur while it is worked on: a bar with the step's points, two gears, and the speed-up button.
class DinoProgressBar : public GxNode {
public:
    static DinoProgressBar* create();
    DinoProgressBar();
    ~DinoProgressBar() override;
    bool init() override;

    /// `progress` runs from 0 to 1; `rate`, in working points a second, turns the gears.
    void updateProgress(float progress, float rate, float seconds);
    void updateWorkingTime(int total);

    void setSpeedUpPosition(GxPoint position);
    void setSpeedUpButtonVisible(bool visible);
    bool isSpeedUpButtonVisible() const;
    GxSprite* getSpeedUpBtn() const { return speedUpButton_; }

private:
    GxPointer<ProgressBar> bar_;
    GxPointer<GxSprite> gear1_, gear2_;
    GxPointer<HDLabelTTF> label_;
    GxPointer<GxSprite> speedUpButton_;
};
