#pragma once

#include "base/GxArray.h"
#include "base/GxWeakRef.h"
#include "quests/TutorialMenuDelegate.h"
#include "scene/GxLayer.h"

#include <deque>

class CommercialEmptyLot;
class GxCallFunc;
class GxDictionary;
class GxScene;
class HUDLayer;
class Room;
class Sky;
class TutorialMenu;
class Worker;

/// The factory scene. Making one starts the game, saved or new; it then hosts every popup and scrolls under the finger.
class MainGameLayer : public GxLayer, public TutorialMenuDelegate {
public:
    static GxScene* scene();
    static MainGameLayer* create();
    MainGameLayer();
    ~MainGameLayer() override;
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;
    void keyBackClicked() override;

    // What the scene holds
    HUDLayer* getMainHud() const { return mainHud_; }
    void setMainHud(HUDLayer* hud);
    /// Null when its pictures are missing.
    Sky* getSky() const { return sky_; }
    void setSky(Sky* sky);
    /// Lives only in the frame in which the scene is made.
    Room* getFirstRoom() const { return firstRoom_; }
    void setFirstRoom(Room* room);

    /// Puts the node `zOffset` + 1 above everything shown.
    void addPopupWindow(GxNode* node, int zOffset);
    void addChildBellowInterface(GxNode* node);
    /// Null when the worker can't be made.
    Worker* addWorker(int workerModel, bool restored);
    Worker* addWorker(int workerModel, bool restored, GxDictionary* workerData);
    void buildNewBuilding(int buildingIndex);
    /// The countdown of the running event.
    void updateTimer(double secondsLeft);
    void hideTimer();
    /// Starts the timer of `preloadNextCar`. Models load when they are first shown, so that has nothing to do.
    void preloadRemainingCars();
    void preloadNextCar() {}

    // What the factory offers, though the game doesn't use it at present (MainGameLayerExtras.cpp)
    /// Logs in as soon as the device is online.
    void rescheduleFirstLogin();
    /// A product of any model and colour drives along the street.
    void spawnACar();
    /// Removes the first of them that has left the street.
    void checkAllCar();
    void CreateForCar(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int priceInCash);
    /// One step of the rewards towards the last drag; it collects one at most.
    void gatherRewardTowardFinger();
    void changeFactoryColor(GxColor3B color);
    /// Version, accounts and last save, in a node that has no parent yet.
    GxNode* updateDebugLayer();
    void updateCameraOrbitAngle() {}
    void initHud(int) {}
    void addCarModel(GxPoint, float) {}

    // The camera (MainGameLayerCamera.cpp). Its x is the negated x of the factory at the window's left edge.
    /// Only the target's x counts. A locked camera stays where a tutorial needs it.
    void moveCameraTo(GxPoint target, float duration);
    /// Moves a locked camera too: only for what the player has to do there. The target is where the camera has it in
    /// the middle; `across` is the part of the window's width at which it shall stand instead.
    void aimCameraAt(GxPoint target, float duration, float across = getUsualFocus());
    void aimCameraAt(const GxNode& subject, float duration, float across);
    static float getUsualFocus();
    /// Where the street's next building comes.
    static GxPoint viewOfPlot();
    /// The sky follows the camera, whatever has moved it.
    void scrollSky();
    void SetCamX(float x, int unused);
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    /// Two fingers zoom, and tilting the device turns the factory. The engine reports neither.
    void onTouchesMoved(const std::vector<GxTouch>& touches);
    void didAccelerate(float x, float y, float z);
    bool isLockCamera() const { return lockCamera_; }
    void setLockCamera(bool on) { lockCamera_ = on; }
    int getPlayZoneY() const { return playZoneY_; }
    void setPlayZoneY(int y) { playZoneY_ = y; }

    // Tutorials (MainGameLayerTutorials.cpp). A page's button makes the factory wait for a step; whoever sees the
    // player take that step reports it, which turns the page.
    /// The next box of the spoken introduction.
    void runTutorial();
    /// Only for a player who has built nothing yet.
    void displayTutorialFirstCar();
    void displayCarIsReadyToSaleTutorial();
    /// Skipped while something else is open.
    void tutorialDonuts();
    // These wait until the screen is free.
    void tutorialDisplayFirstBuilding();
    void tutorialCarOptions();
    void tutorialDisplayRateNow();
    void tutorialDisplayTwitter();
    void tutorialDisplayLikeUsOnFacebook();
    void displayWelcomeBack();

    void performTutorialActionByName(const std::string& action) override;
    void tutorialCarHasBeenSelected() { endWait(waitSelectCar_); }
    void tutorialWorkerHaveBeenSent() { endWait(waitSendWorker_); }
    void tutorialHasMoveNextPosition() { endWait(waitToMoveNextPosition_); }
    void tutorialFrameHasBeenBuilt() { endWait(waitBuildFrame_); }
    void tutorialPaintIsFinished() { endWait(waitPaint_); }
    /// The first product is finished, and so is its tutorial, whatever that still waits for.
    void tutorialCarHasLeftLine();
    void tutorialCarHasBeenSold();
    void tutorialShopHasBeenSelected();
    void tutorialWorkerHasBeenFeed();
    void tutorialCarOptionsHasBeenDisplayed();
    void tutorialLikeUsOnFacebook() { closeTutorial(); }
    void tutorialLikeUsOnFacebookIsFinished();
    TutorialMenu* getCurrentTutorial() const { return currentTutorial_; }
    void setCurrentTutorial(TutorialMenu* tutorial);
    bool isTutorialOn() const { return tutorialOn_; }
    void setTutorialOn(bool on) { tutorialOn_ = on; }

    // The step that a tutorial waits for
    bool isWaitSelectCar() const { return waitSelectCar_; }
    void setWaitSelectCar(bool on) { waitSelectCar_ = on; }
    bool isWaitSendWorker() const { return waitSendWorker_; }
    void setWaitSendWorker(bool on) { waitSendWorker_ = on; }
    bool isWaitToMoveNextPosition() const { return waitToMoveNextPosition_; }
    void setWaitToMoveNextPosition(bool on) { waitToMoveNextPosition_ = on; }
    bool isWaitBuildFrame() const { return waitBuildFrame_; }
    void setWaitBuildFrame(bool on) { waitBuildFrame_ = on; }
    bool isWaitPaint() const { return waitPaint_; }
    void setWaitPaint(bool on) { waitPaint_ = on; }
    bool isWaitCarSold() const { return waitCarSold_; }
    void setWaitCarSold(bool on) { waitCarSold_ = on; }
    bool isWaitCarToDisplayOptions() const { return waitCarToDisplayOptions_; }
    void setWaitCarToDisplayOptions(bool on) { waitCarToDisplayOptions_ = on; }
    bool isWaitingWorkerToBeFed() const { return waitingWorkerToBeFed_; }
    void setWaitingWorkerToBeFed(bool on) { waitingWorkerToBeFed_ = on; }
    bool isWaitingShopToBeSelected() const { return waitingShopToBeSelected_; }
    void setWaitingShopToBeSelected(bool on) { waitingShopToBeSelected_ = on; }

private:
    static constexpr int kCameraTag = 0;

    void buildBackground();
    void addCamera(GxNode* roomNode);
    void addSky();
    void restoreGame();
    void startNewGame();
    void spawnInitWorker();
    void buildCommercialZone();
    void showCampaignWindow();

    void openTutorial(const std::string& name);
    void stepAside(int aside);
    void endWait(bool& flag);
    void closeTutorial();

    /// The camera's x with the right end of the street in view.
    float getLeftLimit() const;
    /// The x beyond which the left end of the factory would come into view.
    float getSkyLimit() const;

    bool tutorialOn_ = false;
    std::size_t tutorialDialogStep_ = 0;
    bool waitSelectCar_ = false;
    bool waitSendWorker_ = false;
    bool waitToMoveNextPosition_ = false;
    bool waitBuildFrame_ = false;
    bool waitPaint_ = false;
    bool lockCamera_ = false;
    bool waitCarSold_ = false;
    bool waitCarToDisplayOptions_ = false;
    bool waitingWorkerToBeFed_ = false;
    bool waitingShopToBeSelected_ = false;
    int playZoneY_ = 0;
    GxWeakRef<Room> firstRoom_;
    GxPointer<HUDLayer> mainHud_;
    GxPointer<Sky> sky_;
    float skyCameraX_ = 0;
    GxWeakRef<CommercialEmptyLot> emptyLot_;
    std::deque<float> tiltSamples_;
    std::size_t tiltWindowSize_ = 1;
    GxPointer<GxArray> streetCars_ = GxArray::create();
    GxWeakRef<TutorialMenu> currentTutorial_;
    GxPoint lastTouchLocation_;
    GxWeakRef<GxNode> timerLabel_;
};
