#pragma once

#include "ext/QVObjectRegisterer.h"
#include "products/Car.h"

#include <functional>
#include <memory>

class DinoBuildStep;
class DinoProgressBar;

/// A dinosaur on the production line. It keeps the product's cycle of taps and work, and grows in sixteen steps.
class Dino : public Car {
public:
    // The stages of life: keys of the registry, and of the species' "steps" and "PositionEnd"
    static constexpr const char* STEP_EGG = "egg";
    static constexpr const char* STEP_EGG_FINAL = "egg_final";
    static constexpr const char* STEP_BABY_EGG = "baby_egg";
    static constexpr const char* STEP_BABY = "baby";
    static constexpr const char* STEP_TEENAGER = "teenager";
    static constexpr const char* STEP_ADULT = "adult";
    // The nest's straw, in the registry
    static constexpr const char* FRONT_RAIL = "front_rail";
    static constexpr const char* BACK_RAIL = "back_rail";
    // Keys of a species' entry. The shell's bottom parts are registered too.
    static constexpr const char* STEPS = "steps";
    static constexpr const char* ASSET_NAME = "asset";
    static constexpr const char* EGG_PARTS = "hatch_egg_parts";
    static constexpr const char* EGG_PART_UP_1 = "up_part_1";
    static constexpr const char* EGG_PART_UP_2 = "up_part_2";
    static constexpr const char* EGG_PART_BOTTOM_1 = "bottom_part_1";
    static constexpr const char* EGG_PART_BOTTOM_2 = "bottom_part_2";
    static constexpr const char* EGG_DEBRIS_1 = "debris_1";
    static constexpr const char* EGG_DEBRIS_2 = "debris_2";
    static constexpr const char* EGG_DEBRIS_3 = "debris_3";

    // ---- Growing (Dino.cpp)

    static Dino* create(GxNode* parent, int slot, bool restoring);
    Dino();
    ~Dino() override;
    void restoreAllParameters() override;
    void buildNextStep(int step) override;
    void setBuildTime(float workingPoints) override;
    void startBuildingSequence(float workingPoints) override;
    void buildWithWorkersTimeEnded() override;
    void update(float seconds) override;
    void animMoveNextFreePosition() override;
    void moveToParking() override;
    void cheatEndFactory() override;
    bool isQualitySettled() const override;

    // ---- Its look (DinoDisplay.cpp)

    void initSprite(GxPoint position) override;
    void updateRobotDisplayFrame() override;
    void loadCarSprite() override;
    GxPoint getWorkingPosition() override;
    GxPoint getJumpWorkingPosition() override { return getWorkingPosition(); }

    void makeArrowAppear() override;
    void setClickArrowVisible(bool visible) override;
    void workOnCarClickArroVisibility(GxArray* workers) override;

    void createProgressBarInstance(float workingPoints) override;
    void displayProgressBar() override;
    void hideProgressBar() override;
    void updateProgressBar(float progress, float rate, float seconds) override;
    void displaySpeedUp() override;
    void hideSpeedUp() override;
    bool speedUpTouched(const GxTouch& touch) override;
    void displayCriticalHit(int amount, Worker* worker) override { showCriticalHit(amount, worker); }
    GxColor3B getWpLabelColor() override { return {252, 164, 40}; }

    // For the steps
    /// A picture of the species; never null.
    GxSprite* createSpriteName(const std::string& fileName, bool addToCarNode);
    /// Takes away the silhouette and the label that invite to begin.
    void removePreview();
    void addQualityScreen(GxNode* screen);
    /// The old figure fades while the new one bounces in.
    static void growUp(GxNode* oldFigure, GxNode* newFigure, std::function<void()> done, float small, float full);
    static GxAction* createBounce(float small, float full);

private:
    bool isAnimating() const override;
    /// What comes after its present step is done in a room further on.
    bool belongsFurtherOn() const;
    float getRequirement(int step) const;
    void updateStepAccordingToResearch(int& step);
    void createAndLaunchStep(int step);
    static float getRandomWorkingPosX();
    void replaceLight();
    void placeClickArrow();
    /// Those that were paid for while this dinosaur has the nest stand beside it.
    void showWaitingEggs();

    tulvex::QVObjectRegisterer registry_;
    /// Empty between steps.
    std::shared_ptr<DinoBuildStep> currentStep_;
    GxPointer<DinoProgressBar> progressBar_;
    /// A smaller tap arrow, shown while more workers can join.
    GxPointer<GxSprite> secondArrow_;
    GxPointer<GxNode> waitingEggs_;
};
