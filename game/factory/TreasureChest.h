#pragma once

#include "base/GxArray.h"
#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "factory/RewardObjectInterface.h"
#include "products/DisplayWorkingPointInterface.h"

#include <string>

class finishNowLayer;
class GxSprite;
class HDLabelTTF;
class Worker;

/// A chest that workers have to open before its time runs out. It adds itself to the parent, and to the chests that
/// the player saves. Each topic below names the source file that holds it.
class TreasureChest : public RewardObjectInterface, public DisplayWorkingPointInterface {
public:
    // ---- Arriving and waiting (TreasureChest.cpp)

    /// Kinds count from 1 in ChestData.plist.
    static TreasureChest* create(int kind, GxNode* parent, GxPoint position);
    /// From a dictionary with "chestData" and "Gfx".
    static TreasureChest* create(GxDictionary* chest, GxNode* parent, GxPoint position);
    bool init(int kind, GxNode* parent, GxPoint position);
    bool initForDic(GxDictionary* parameters, const std::string& picture, GxNode* parent, GxPoint position);
    void initData();
    /// For a clock that was put back, or right again.
    void moveStart(double seconds);
    void multiplyFinalScale(float factor) override {}
    void setJumpSequence();
    void startTimer();
    void refreshTimer();
    /// Writes nothing for a chest that is empty or has failed.
    void saveToDictionary(GxDictionary* out) const;

    // ---- Work (TreasureChestWork.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void displayProgressBar(float points);
    void workOnTreasureChest(float seconds);
    void displayMinusWorkingPoint(int points, Worker* worker) override;
    GxArray* getCarWorkerPool() const { return workerPool_; }
    void setCarWorkerPool(GxArray* pool) { workerPool_ = pool; }
    // The finish-now popup's answers
    void speedUp();
    void skipTime();

    // ---- The end, which comes once (TreasureChestOpening.cpp)

    void openSucceed();
    void startLootSequence();
    void updateLootSequence();
    void openFail();
    void eraseObject();
    void cleanup() override;

private:
    static constexpr int kTouchPriority = -5;
    static constexpr const char* kOpenKey = "isOpen";

    void drawChest(const std::string& picture);
    double getShareDone() const;
    double getMissingPoints() const { return requiredPoints_ - currentPoints_; }
    void callWorkers();
    void offerSpeedUp();
    void drawProgressBar();
    /// Stops the countdown and the work. False when that has happened before.
    bool finish();
    void fadeAway(float delay);

    /// The chest's own copy of its parameters, with its start date and progress.
    RHDict chestData_;
    std::string pictureName_;
    GxPoint creationPoint_;
    double startDate_ = 0;
    double length_ = 0;
    bool active_ = false;
    bool finished_ = false;

    double currentPoints_ = 0;
    double requiredPoints_ = 0;
    float lastFrameGain_ = 0;
    double pointsPerSecond_ = 0; // When the workers were last at it.
    GxPointer<GxArray> workerPool_ = GxArray::create();

    GxWeakRef<GxSprite> picture_;
    // The countdown and the bar are children of the chest's parent.
    GxWeakRef<HDLabelTTF> countdown_, pointsLabel_;
    GxWeakRef<GxSprite> bar_, barFill_, firstGear_, secondGear_, speedUpSign_;
    GxWeakRef<finishNowLayer> finishNowPopup_;
    TargetedTouchHandlerCapture touchCapture_{this, kTouchPriority, /*swallows*/ false};
};
