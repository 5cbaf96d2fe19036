#pragma once

#include "racing/DragRacing.h"

class Button;
class GxParticleSystem;
class ProgressBar;
class RacingDino;

/// The race of dinosaurs. One button feeds a burger, which is a shift; three bars tell when. It can be paused, and ends
/// in a dialog with both racers' figures.
class DinoDragRacing : public DragRacing {
public:
    static GxScene* scene() { return createSceneWith(create()); }
    static DinoDragRacing* create() { return gxCreate<DinoDragRacing>(); }
    bool init() override;
    void update(float seconds) override;
    void declineRematch() override;

private:
    // ---- The race, its pause and its end (DinoDragRacing.cpp)

    SimpleCar* createSimpleCarWithDict(int carIndex, int color, GxDictionary* rider, bool updatesItself) override;
    SimpleCar* createSimpleCar(int carIndex, int color, bool updatesItself) override;
    void loadCars() override;
    void setCpuCar(SimpleCar* car) override;
    void pauseRace();
    void openPauseDialog();
    void setPaused(bool paused);
    void checkTheWinner() override;
    void displayEndingInterface() override;
    GxPoint getLootPlace(const GxNode& title, int index) const override;

    // ---- The road (DinoDragRacingRoad.cpp)

    void drawBG() override;
    void showNearSegments();

    // ---- What the rider sees and taps (DinoDragRacingDisplay.cpp)

    void displayYouHint();
    void drawRacingInterface() override;
    void drawTachyInterface() override;
    void drawShiftUpBtn() override;
    void drawShiftDownBtn() override {}
    void checkPerfectShift() override {}
    void updateTachyInterface() override;
    void updateTachyShiftUp() override;
    int getRemainingCarrots() const;
    void updateDisplay();
    void showRunState();
    void showPerfectShiftSign();
    void clearPerfectShiftSign();
    void showRest();
    void hideTachyInterface();
    void checkScreenShake();
    void shiftUpBtnTouched() override;
    void throwBurger();
    void displayShiftLabelSign(const std::string& text, GxColor3B color);

    GxWeakRef<RacingDino> playerDino_;
    GxWeakRef<RacingDino> cpuDino_;
    /// Stays set behind the stake chooser of a retry.
    bool isPaused_ = false;
    bool hasShaken_ = false;
    std::vector<GxWeakRef<GxNode>> segments_;

    /// Holds the bars, the burger counter and the shift button, which are hidden together.
    GxWeakRef<GxNode> dashboard_;
    GxWeakRef<GxSprite> tachyBackground_;
    GxWeakRef<ProgressBar> shiftBar_;
    GxWeakRef<ProgressBar> perfectBar_;
    GxWeakRef<ProgressBar> decelBar_;
    GxWeakRef<HDLabelTTF> carrotLabel_;
    GxWeakRef<ProgressBar> foodCoolDownMask_;
    GxWeakRef<Button> shiftButton_;
    GxWeakRef<ProgressBar> shiftButtonCoolDownMask_;
    GxWeakRef<GxSprite> perfectStars_;

    GxWeakRef<Button> pauseButton_;
    GxWeakRef<HDLabelTTF> speedLabel_;
    GxWeakRef<GxSprite> speedUpIcon_;
    GxWeakRef<GxSprite> speedDownIcon_;
    GxWeakRef<GxSprite> touchFeedback_;
    GxWeakRef<GxParticleSystem> touchFeedbackParticles_;
    GxWeakRef<HDLabelTTF> shiftSignLabel_;
};
