#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/RHDict.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

class HDLabelTTF;
class RHCloseButton;
class TutorialMenu;

/// The window in which two models are crossed into a new one. The running breeding lives in the catalogue, so it goes
/// on while the window is closed; its result is only ever granted here.
class BreedingWindow : public PopupWindow, public TutorialMenuDelegate, public FrameBufferOwner {
public:
    // ---- Choosing, paying and waiting (BreedingWindow.cpp)

    /// A breeding that is over is collected at once.
    static BreedingWindow* create();
    /// Whether an egg waits there, or a pair that the player has.
    static bool isWorthAVisit();
    static bool isEveryPairBred();
    bool init() override;
    bool canExit() override;
    void performTutorialActionByName(const std::string& action) override;
    void performTutorialEnding() override;
    void update(float seconds) override;

    // The picker's answers
    void assignCarIndex(int carIndex);
    void cancelCarSelection();

    // ---- The picture (BreedingWindowDrawing.cpp)

    void refreshTexture() override;

private:
    enum class Slot { Left, Right };
    enum class Offer { Start, FinishNow };
    enum class TutorialWait { Nothing, FirstParent, SecondParent, BreedButton };

    bool isBreeding() const { return leftBreedCar_ != 0 && rightBreedCar_ != 0 && finishDate_ != 0; }
    void getCarToBreedFromManager();
    void assignCarToBreedToManager() const;
    void offerTutorial();
    void continueTutorialAfter(TutorialWait step);

    void makeSelectCard(Slot slot);
    GxArray* getModelsFor(Slot slot) const;
    void assignLeftSlot(int carIndex);
    void assignRightSlot(int carIndex);
    /// 0 in the tutorial.
    int getBreedPrice() const;
    void payForBreeding();
    void startBreeding();
    void completeBreedingNotification(int seconds) const;

    void watchBreeding();
    void followCatalogue();
    void computeRemainingTime();
    void offerSpeedUp();
    void skipTime();
    void speedUp();
    void breedingIsFinish();
    void resetBreeding();

    void makeCard();
    void drawDarkBg();
    void drawHeartSquare();
    void setTitle(const std::string& title);
    void makeBreedSlotForCar(int carIndex, Slot slot);
    void makeCenterButton(Offer offer);
    void displayTimeLabel();
    void showRemainingTime(const std::string& text);
    void raiseQuestionMarks(float direction);
    void resetInterface();
    void showPairIsUsedUp();
    void playStartEffects();
    void makeHeart();
    void showResult(int carIndex);
    void displayCharacter();
    void showHint();
    void showTip();
    GxSprite* addGuide();

    int leftBreedCar_ = 0;
    int rightBreedCar_ = 0;
    double startDate_ = 0;
    double breedingLength_ = 0;
    double finishDate_ = 0;
    RHDict currentCombination_;
    Slot selectingSlot_ = Slot::Left;

    /// While there is one, the window can't be closed.
    GxWeakRef<TutorialMenu> tutorialMenu_;
    TutorialWait tutorialWait_ = TutorialWait::Nothing;

    GxWeakRef<GxSprite> box_, leftSlot_, rightSlot_, heartSquare_, centreButton_, progressBarBack_, progressBar_,
        guide_;
    GxWeakRef<GxNode> centreButtonNode_, tip_;
    GxWeakRef<HDLabelTTF> titleLabel_, hintLabel_, timeLabel_, centreMark_, leftMark_, rightMark_;
    GxWeakRef<RHCloseButton> closeButton_;
};
