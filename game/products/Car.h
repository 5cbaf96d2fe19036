#pragma once

#include "base/GxArray.h"
#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "products/DisplayWorkingPointInterface.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"
#include "storage/CarDataRecord.h"

class finishNowLayer;
class GxSprite;
class GxString;
class GxTexture;
class HDLabelTTF;

/// A product on the production line. It waits in the first slot for a model, is built step by step by workers, slides
/// from slot to slot, and leaves for a shop or the quest truck. An edition replaces the steps and the look.
/// Each topic below names the source file that holds it.
class Car : public GxNode, public GxTouchDelegate, public DisplayWorkingPointInterface, public CarDataRecord {
public:
    /// Where it stands in its growth.
    enum class Phase {
        Empty,          // It has no model. A tap opens the store.
        Ready,          // A tap or a dropped worker starts the next step.
        Working,        // Until the step has its points. When its workers have tired, a tap calls others.
        Growing,        // The step's end is played.
        WaitingForSlot, // The next step is done further on. It slides there once that slot is free.
        WaitingForShop, // It is finished, and neither a shop nor the quest truck has had room for it.
        Moving          // To the next slot, a shop or the quest truck.
    };
    Phase getPhase() const;
    bool takesWorkers() const { return getPhase() == Phase::Ready || getPhase() == Phase::Working; }

    // ---- Life on the line (Car.cpp)

    /// The product adds itself to `parent` and to the player's products.
    static Car* create(GxNode* parent, int slot, bool restoring);
    Car();
    ~Car() override;
    using GxNode::init;
    bool init(GxNode* parent, int slot, bool restoring);
    /// Five times a second.
    void update(float seconds) override;
    /// An empty product starts on the next queued model.
    void checkIfNeedToBuildCar();
    void startTheBuildingProcess();
    /// What was paid for a model rises from here. The store has taken the coins already.
    void showPriceOf(int model);
    void moveNextFreePosition();
    virtual void animMoveNextFreePosition();
    void checkIfMustSpawnCar();
    /// Puts a new product into the first slot, unless one stands there.
    static void fillFirstSlot();
    void eraseObject();

    /// The slot's entry of the saved production line.
    GxDictionary* getCarState() const;
    void freeOccupiedProductionLineSlot();
    void resetDataInCarSlotProduction();
    void updateDataInCarSlotProduction();
    void updateDataInCarSlotProduction(float carNodeY);
    void updateWpPointInCarSlot();

    // ---- Being worked on (CarWork.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    /// Goes on with the product. The sender is the product itself for a tap, be it the player's or its own, or a worker
    /// who was dropped on it.
    virtual void validateClick(GxObject* sender);
    /// 1 when a worker can come. Otherwise 0, and a product that isn't full offers to hire one.
    int callWorkers(int step);
    /// Starts a step that takes so many working points, and sends for workers.
    virtual void setBuildTime(float workingPoints);
    void workerHasStarted();
    virtual void startBuildingSequence(float workingPoints);
    virtual void workOnCar(float seconds);
    virtual void buildWithWorkersTimeEnded();
    /// With the research for it a product taps itself when it is ready and workers are free.
    void refreshAutoMode(float seconds);
    virtual GxPoint getWorkingPosition();
    virtual GxPoint getJumpWorkingPosition();
    virtual void cheatEndFactory();

    // ---- What shows the work (CarDisplay.cpp)

    virtual void createProgressBarInstance(float workingPoints);
    virtual void displayProgressBar();
    virtual void hideProgressBar();
    virtual void updateProgressBar(float progress, float rate, float seconds);
    void displayMinusWorkingPoint(int amount, Worker* worker) override;
    virtual void displayCriticalHit(int amount, Worker* worker);
    virtual GxColor3B getWpLabelColor();
    virtual void createClickArrow();
    virtual void setClickArrowVisible(bool visible);
    virtual void workOnCarClickArroVisibility(GxArray* workers);
    virtual void makeArrowAppear();
    void makeArrowDisappear();
    static void launchClickArrowAnim(GxNode* arrow);
    /// Lets the tool button of the interface lead here, and no longer to where it stood before.
    void setToolAlert();
    void displayName();

    // ---- Buying a step (CarSpeedUp.cpp)

    virtual void displaySpeedUp();
    virtual void hideSpeedUp();
    virtual bool speedUpTouched(const GxTouch& touch);
    virtual void speedUpTouchBegan() {}
    virtual void speedUpTouchEnded() {}
    void speedUp();
    /// Half an hour of work at the present rate.
    void skipTime();
    void makeSpeedUpRayParticles();
    void cleanRayNode(GxNode* show);

    // ---- Leaving the line (CarDeparture.cpp)

    /// Opens the store, to choose a model.
    void goToShop();
    void logBuildNextStep(int progress, const std::string& group) const;
    void applyQualityConsequences();
    void moveToParkingStep();
    void moveToQuestTruck() { moveToParking(); }
    /// When there is none, the product shows by an arrow that it waits.
    bool checkIfFreeParkingIsAvaible();
    /// Offers what makes room, unless there is some.
    void explainMissingParking();
    virtual void moveToParking();
    /// Counts the product as built.
    virtual void callAddToCarBuild();
    virtual void waitForNextFreeParkingSpot();
    void goToNextFreeParkingSpot();
    void replaceByStaticSprite();
    virtual void goToTruck();
    /// A shop or the truck takes it. Its slot is freed and it is counted as built in the same moment, so that every
    /// save holds it in exactly one place.
    void leaveLine();

    // ---- Its picture, and those of the models (CarSprite.cpp)

    virtual void initSprite(GxPoint position);
    virtual void updateRobotDisplayFrame();
    virtual void loadCarSprite();
    void initSpritePosition();
    virtual void restoreAllParameters();
    void restoreRunningBuildOnGameLoad();
    void restoreCarBuildingStepAndPosition(int step, GxPoint position, int unused);
    void moveAway(float unused, GxPoint offset);
    bool checkIsOnScreen() const;
    bool addAllFrameToCache();
    /// False when the model's pictures aren't there.
    static bool addAllFrameToCache(const RHDict& entry, int carIndex);
    /// Whether what is drawn off the screen reads back black on this device.
    static bool isAffectedByFBOReadPixelsBug();
    static GxSprite* flipYForAvatarOfCarPart(GxSprite* part);
    static GxSprite* finalizeAvatarOfCar(GxNode* parent, GxTexture* texture);

    // ---- The steps (CarSteps.cpp)

    virtual void buildNextStep(int step);
    void makeSparkles();
    static constexpr int getFinalBuildingStep() { return 19; }
    int getWorkingTimeForBuildingStep(int step) const { return 0; }
    void resetBuildWaitTime() { buildWaitTime_ = 0; }

    // ---- State

    int getIsInRoomNumber() const { return isInRoomNumber_; }
    void setIsInRoomNumber(int room) { isInRoomNumber_ = room; }
    GxString* getParkingSpot() const { return parkingSpot_; }
    void setParkingSpot(GxString* spot);
    int getCarSlotPosition() const { return carSlotPosition_; }
    void setCarSlotPosition(int slot) { carSlotPosition_ = slot; }
    int getSalingTime() const { return salingTime_; }
    void setSalingTime(int time) { salingTime_ = time; }
    /// Workers put themselves in, and take themselves out.
    GxArray* getCarWorkerPool() const { return carWorkerPool_; }
    void setCarWorkerPool(GxArray* workers) { carWorkerPool_ = workers; }
    GxDictionary* getCarWaitBuildTime() const { return carWaitBuildTime_; }
    void setCarWaitBuildTime(GxDictionary* table) { carWaitBuildTime_ = table; }
    bool getIsQuestCar() const { return isQuestCar_; }
    bool getWorkHasStarted() const { return workHasStarted_; }
    GxNode* getCarNode() const { return carNode_; }
    void setCarNode(GxNode* node) { carNode_ = node; }
    GxNode* getMasterNode() const { return masterNode_; }
    void setMasterNode(GxNode* node) { masterNode_ = node; }
    GxNode* getLowerRobotNode() const { return lowerRobotNode_; }
    void setLowerRobotNode(GxNode* node) { lowerRobotNode_ = node; }
    float getBuildTime_() const { return buildTime_; }
    void setBuildTime_(float workingPoints) { buildTime_ = workingPoints; }
    bool getIsFinishMoving() const { return motion_ == Motion::Standing; }
    void setIsFinishMovingTrue() { motion_ = Motion::Standing; }
    void setIsFinishMovingFALSE() { motion_ = Motion::Sliding; }
    /// The model's catalogue entry and its "PositionEnd"; empty until `loadCarSprite`.
    const RHDict& getCarData() const { return carData_; }
    const RHDict& getPartPositions() const { return partPositions_; }

protected:
    /// It keeps its slot until it is gone.
    enum class Motion { Standing, Sliding, Leaving, Gone };

    /// Whether it plays a step's end.
    virtual bool isAnimating() const { return false; }

    // What the editions' overrides have in common

    /// Takes over the catalogue's entry for the model. False, and reported, when there is none.
    bool loadModelData();
    /// Sets the step's working points, starts counting and sends for workers.
    void beginWork(float workingPoints);
    /// The player has seen the verdict: work adds no quality any more.
    virtual bool isQualitySettled() const;
    /// The number on the progress bar: never 0.
    int getPointsToShow(float workingPoints) const;
    /// The fire, the sound and the rising label of a critical hit.
    void showCriticalHit(int amount, Worker* worker);
    /// Sounds the lift, and lets the product go on once the slide's time is over.
    void beginSlide();
    /// Paints the product at random and jumps to that step.
    void cheatToStep(int step);
    void removeSelectLabel();
    void removeBuildPreview();

    int isInRoomNumber_ = 0;
    int carSlotPosition_ = 0;
    Motion motion_ = Motion::Standing;
    float carTransferDistance_ = 0;

    // The model
    RHDict carData_;
    RHDict partPositions_;
    GxPointer<GxDictionary> carWaitBuildTime_;
    int salingTime_ = 0;
    bool isBike_ = false;

    // The step
    GxPointer<GxArray> carWorkerPool_ = GxArray::create();
    float buildTime_ = 0; // In working points, as is the next one.
    float buildWaitTime_ = 0;
    bool workHasStarted_ = false;
    float workingPointRate_ = 0; // A second, in the last frame.
    float lastPace_ = 0;         // The same, when somebody was last at it.
    float secondsAlone_ = 0;     // While it takes workers.

    // Where it goes
    bool isQuestCar_ = false;
    int parkingShopIndex_ = 0;
    GxPointer<GxString> parkingSpot_;
    GxPointer<GxString> parkingPositionString_;

    // The master node slides along the line. It carries the car node, which holds the figure, and the lower robot node.
    GxWeakRef<GxNode> parentLineNode_;
    GxPointer<GxNode> masterNode_;
    GxPointer<GxNode> carNode_;
    GxWeakRef<GxNode> lowerRobotNode_;
    GxWeakRef<GxSprite> lowerRobot_, upperRobot_, robotShadow_;
    GxWeakRef<GxSprite> moveArrow_, clickArrow_;
    GxWeakRef<HDLabelTTF> selectLabel_;
    /// The silhouette of the model to come.
    GxWeakRef<GxSprite> buildPreviewSprite_;
    GxWeakRef<GxNode> qualityScreen_;

    // The progress bar
    GxWeakRef<GxSprite> barBack_, barFill_, largeGear_, smallGear_, speedUpButton_;
    bool isSpeedUpOffered_ = false;
    GxWeakRef<HDLabelTTF> workingPointLabel_;
    /// The light that shines on the product while it is worked on.
    GxWeakRef<GxSprite> raySprite_;

private:
    friend class CarAssembly;

    static constexpr int kPaintSprayTag = 1000;

    void showModelToCome();
    void slideWhenNextSlotIsFree();
    /// The quest truck may have come since it began to wait.
    void leaveWhenThereIsRoom();
    /// They go one at a time, or two could set off for the last spot.
    static bool isAnyWalkingToShop();
    /// A product that changes hands is saved on both sides in one pass.
    static void markAsDelivered();
    /// There is no room for it after all. It stands in its slot again as after a restart, and waits.
    void comeBack();
    void removeToolAlert();

    /// On the product, or on the platform that carries it.
    bool isTouchedBy(const GxTouch& touch) const;
    void goOn();
    void takeIn(Worker& dropped);
    bool canAnybodyCome();
    float getProgress() const;
    /// At the crew's pace.
    double getSecondsLeft() const { return (requiredWorkingPoint_ - currentWorkingPoint_) / lastPace_; }
    /// True when one of them was at work.
    bool dismissWorkers();
    void addQualityOfCrew();
    void advanceTutorial();
    void dropRewards(bool wasWorkedOn);
    /// False when no quest has any.
    bool dropQuestLoot(GxPoint around);
    void offerSpeedUp();
    void playSpeedUpShow();

    void buildProgressBar();
    void lightUp();
    /// A label that rises out of the product and fades.
    HDLabelTTF* raiseLabel(const std::string& text, GxColor3B color, int strength);

    GxWeakRef<finishNowLayer> finishNowPopup_;
    TargetedTouchHandlerCapture touches_;
};
