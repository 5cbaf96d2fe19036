#pragma once

#include "base/GxArray.h"
#include "base/GxWeakRef.h"
#include "ext/NotificationListener.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "products/DisplayWorkingPointInterface.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"

#include <string>

class finishNowLayer;
class GxSprite;
class HDLabelTTF;
class Worker;

/// The plot at the end of the street. Workers build the next shop on it, and then it moves on.
/// What is being built stands in the player's pending construction data, which is saved.
class CommercialEmptyLot : public GxNode, public GxTouchDelegate, public DisplayWorkingPointInterface {
public:
    static CommercialEmptyLot* create();

    bool init() override;
    /// Takes the place at the end of the street, and goes on with a saved construction.
    virtual void loadBG();

    // The construction (CommercialEmptyLot.cpp)

    /// The store has charged the price.
    void startConstructionBuilding(int buildingIndex);
    void workOnBuilding(float seconds);
    /// The rest was paid for.
    void speedUp();
    /// Half an hour's work at the present pace.
    void skipTime();
    virtual void buildTimeIsFinished();
    void buildNewBuilding(int buildingIndex);

    GxArray* getCarWorkerPool() const { return carWorkerPool_; }
    void setCarWorkerPool(GxArray* workers) { carWorkerPool_ = workers; }

    // Its panel and touches (CommercialEmptyLotPanel.cpp)

    virtual void drawBuildButton();
    void drawNewBuildingInterface();
    virtual void displayPendingConstructionInterface();
    void updateDisplayedTime();
    void displayMinusWorkingPoint(int amount, Worker* worker) override;
    void makeAStarForBuildButton();
    void makeSpeedUpRayParticles();

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    /// Opens the store on its buildings.
    void buildZone();

protected:
    /// Where the pictures of the ground have their lower left corner.
    static constexpr GxPoint kGroundPosition{0, -10};

private:
    static bool isBuilding();
    float getStreetWidth() const;
    void moveToEndOfStreet();
    void beginWork();
    void stopWork();
    void callWorkers();
    int countWorkers();
    float getMissingPoints() const { return constructionPoint_ - currentWorkingPoint_; }
    float getProgress() const;
    void offerToFinishNow();
    void closeFinishNowPopup();

    void setBuildButtonLocked(bool locked);
    void addProgressBar();
    void updateProgressBar();
    void updateProgressText();

    float currentWorkingPoint_ = 0;
    int constructionPoint_ = 0;
    /// What the last frame added.
    float workingPointDelta_ = 0;
    float pointsPerSecond_ = 0; // When the workers were last at it.
    GxPointer<GxArray> carWorkerPool_ = GxArray::create();
    GxWeakRef<finishNowLayer> finishNowPopup_;

    GxWeakRef<GxSprite> backgroundSprite_;
    GxWeakRef<GxSprite> buildZonePanel_;
    GxWeakRef<GxSprite> arrowSprite_;
    /// Build or finish now.
    GxWeakRef<GxSprite> actionButton_;
    GxWeakRef<HDLabelTTF> titleLabel_;
    GxWeakRef<GxSprite> progressBarBackground_;
    GxWeakRef<GxSprite> progressBar_;
    GxWeakRef<GxNode> progressText_;
    std::string shownProgress_;
    GxWeakRef<HDLabelTTF> workerCountLabel_;

    NotificationListener tutorialListener_;
    TargetedTouchHandlerCapture touchCapture_{this, /*priority*/ 0, /*swallows*/ false};
};
