/*
 * Runs the construction on the plot, from the order to the finished shop.
 * startConstructionBuilding writes the order into the player's pending data, and beginWork
 * schedules the frame work, which adds up the workers' points until none are missing.
 * buildTimeIsFinished then stops the work, puts the shop where the plot stood and moves the plot
 * behind it. skipTime and speedUp only raise the points, so they end on the same path. The saved
 * isBuilding flag guards both the start and the end.
 */
#include "shops/CommercialEmptyLot.h"

#include "actions/GxInstantActions.h"
#include "audio/GxAudio.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "factory/MainGameLayer.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialShopBuilder.h"
#include "shops/StreetShows.h"
#include "store/SpeedUpPrices.h"
#include "store/finishNowLayer.h"
#include "ui/Layout.h"
#include "workers/Worker.h"

#include <algorithm>

namespace {

/// The player's first building takes no more than this, whatever it is.
constexpr int kFirstBuildingPoints = 150;

constexpr float kSecondsBetweenDisplays = 0.2f;
constexpr float kWorkersDelay = 10;

RHDict construction() {
    return Player::get()->getPendingConstructionData();
}

} // namespace

CommercialEmptyLot* CommercialEmptyLot::create() {
    return gxCreate<CommercialEmptyLot>();
}

bool CommercialEmptyLot::init() {
    loadBG();
    touchCapture_.capture();
    return true;
}

void CommercialEmptyLot::loadBG() {
    backgroundSprite_ = addSprite(this, "emptyCommercialSpot.png", kGroundPosition).anchor(0, 0);
    setScale(CommercialShop::kScale);
    Player::get()->getFrontRoomNode()->addChild(this);
    moveToEndOfStreet();
    // Has to come before beginWork, which takes the button and the title out of the panel made
    // here.
    drawBuildButton();
    if (isBuilding()) {
        // Read before beginWork, whose first display writes the member back into the saved data.
        // The other way round, the saved progress would become 0.
        currentWorkingPoint_ = construction().getInt("currentWorkingPoint");
        beginWork();
    }
}

bool CommercialEmptyLot::isBuilding() {
    return construction().getInt("isBuilding") == 1;
}

float CommercialEmptyLot::getStreetWidth() const {
    return backgroundSprite_->getContentSize().width * getScale();
}

// Claims the plot's width on the street. With the end at 1000 and a plot 300 wide, the plot stands
// at 1000 and the end becomes 1300. The negative z puts what stands farther along behind its
// neighbours.
void CommercialEmptyLot::moveToEndOfStreet() {
    const int x = Player::get()->getLastRoomX();
    setPosition({x, -40});
    setZOrder(-x);
    Player::get()->setLastRoomX(static_cast<int>(x + getStreetWidth()));
}

// The work

void CommercialEmptyLot::startConstructionBuilding(int buildingIndex) {
    if (isBuilding() || !CommercialShop::isGetCommercialShopDictionnary(buildingIndex))
        return gxLogError("Building %i can't be started", buildingIndex);

    Player* player = Player::get();
    GxAudio::get()->playMusic("447359_DarkTidings.mp3");
    const RHDict model =
        RHArray(player->getAllShopPool()).getDictionaryExAt(buildingIndex).getDictionary("generalData");
    const double now = PlatformInterface::getCurrentTime();
    const RHDict pending = construction();
    pending.setDouble("constructionPoint", model.getDouble("wp"));
    pending.setDouble("startingDateOfConstruction", now);
    // One second for each point. The building's end doesn't hang on this date but on the points
    // gathered in workOnBuilding.
    pending.setDouble("finishingDate", now + model.getDouble("wp"));
    pending.setBool("isBuilding", true);
    pending.setInt("buildingIndex", buildingIndex);
    // The dictionary is used again for each construction, so the last building's localizedName
    // goes before the new model's keys come in.
    pending.removeKeys({"localizedName"});
    pending.copyKeysFromDict({"name", "localizedName"}, model);

    currentWorkingPoint_ = 0;
    beginWork();
    callWorkers();
    if (MainGameLayer* factory = player->getMainGameLayer(); factory && factory->isWaitingShopToBeSelected())
        factory->tutorialShopHasBeenSelected();
}

void CommercialEmptyLot::beginWork() {
    // With exactly one shop in the line, 150 points replace the saved number, so a model of 600 is
    // done after 150. As the line is counted again after a restart, the shops must be in it before
    // the plot is created.
    const bool isFirst = Player::get()->getCommercialShopLine()->count() == 1;
    constructionPoint_ = isFirst ? kFirstBuildingPoints : construction().getInt("constructionPoint");
    workingPointDelta_ = 0;
    pointsPerSecond_ = 0;
    displayPendingConstructionInterface();
    schedule(&CommercialEmptyLot::updateDisplayedTime, kSecondsBetweenDisplays);
    schedule(&CommercialEmptyLot::workOnBuilding);
}

void CommercialEmptyLot::stopWork() {
    unschedule(&CommercialEmptyLot::updateDisplayedTime);
    unschedule(&CommercialEmptyLot::workOnBuilding);
    Player::get()->makeWorkerFinishWorkingOnId(this);
    carWorkerPool_->removeAllObjects();
}

int CommercialEmptyLot::countWorkers() {
    return static_cast<int>(Player::get()->getWorkerWorkingOnId(this)->count());
}

// Asks only for the free places: with room for 5 and 2 at work, 3 are called.
void CommercialEmptyLot::callWorkers() {
    Player::get()->callSomeWorker(ResearchManager::get()->getMaxWorkerPerBuilding() - countWorkers(), this,
                                  kWorkersDelay);
}

void CommercialEmptyLot::workOnBuilding(float seconds) {
    workingPointDelta_ = 0;
    for (Worker* worker : GxForeach<Worker>(Player::get()->getWorkerWorkingOnId(this))) {
        if (worker->getCurState() == Worker::getStateIsWorking())
            workingPointDelta_ += seconds * worker->workOnCar(seconds);
    }
    currentWorkingPoint_ += workingPointDelta_;
    // A frame without work leaves the last pace standing for the estimates of the shortcuts. The
    // condition also keeps a frame of length zero from dividing by zero.
    if (workingPointDelta_ > 0)
        pointsPerSecond_ = workingPointDelta_ / seconds;
    updateProgressBar();
    if (getMissingPoints() <= 0)
        buildTimeIsFinished();
}

// A building that needs no points counts as complete, and points beyond the target still give 1.
float CommercialEmptyLot::getProgress() const {
    return constructionPoint_ > 0 ? std::clamp(currentWorkingPoint_ / constructionPoint_, 0.0f, 1.0f) : 1;
}

// Shortcuts

void CommercialEmptyLot::offerToFinishNow() {
    // Without a worker on the site time brings nothing.
    GxCallFunc* skip = workingPointDelta_ > 0 ? GxCallFunc::create(this, &CommercialEmptyLot::skipTime) : nullptr;
    // The time left is the missing points over the last pace: 90 points at 3 a second make 30
    // seconds. Before any work was done, a pace of 1 keeps the division valid.
    finishNowPopup_ = finishNowLayer::create(
        GxCallFunc::create(this, &CommercialEmptyLot::speedUp), skip,
        [this] { return getMissingPoints() / (pointsPerSecond_ > 0 ? pointsPerSecond_ : 1); },
        [this] { return SpeedUpPrices::ofBuilding(getMissingPoints()); });
    finishNowPopup_->lowerWindow(50);
    Player::get()->addPopupWindow(finishNowPopup_, 0);
}

void CommercialEmptyLot::skipTime() {
    // This may pass the target. The next workOnBuilding finds nothing missing and ends the
    // construction.
    currentWorkingPoint_ += finishNowLayer::kSecondsPerVideo * pointsPerSecond_;
    construction().setDouble("currentWorkingPoint", currentWorkingPoint_);
}

void CommercialEmptyLot::speedUp() {
    // The schedule tells whether work is going on. As stopWork ends it below, a second call during
    // the show neither logs nor starts anything.
    if (!isScheduled(&CommercialEmptyLot::workOnBuilding))
        return;
    GameManager::get()->logGameEvent("SPEEDUP_BUILDING",
                                     {{"BUILDING_MODEL", std::to_string(construction().getInt("buildingIndex"))}});

    // Should the game end during the show, the building is finished at the next start.
    stopWork();
    // Set before updateDisplayedTime, which stores the points in the pending data. isBuilding
    // stays set during the show, so a restart resumes with nothing missing and the first frame of
    // work finishes the building.
    currentWorkingPoint_ = constructionPoint_;
    updateDisplayedTime();
    updateProgressBar();

    closeFinishNowPopup();
    gxAfter(this, 0.2f, &CommercialEmptyLot::makeSpeedUpRayParticles);
    StreetShows::displaySuperSpeed([plot = GxWeakRef<CommercialEmptyLot>(this)] {
        if (plot)
            plot->buildTimeIsFinished();
    });
}

void CommercialEmptyLot::closeFinishNowPopup() {
    if (finishNowPopup_)
        finishNowPopup_->withdrawOffer();
}

// The end

void CommercialEmptyLot::buildTimeIsFinished() {
    // buildNewBuilding clears the flag, so a second call can't build the shop twice.
    if (!isBuilding())
        return;
    stopWork();
    closeFinishNowPopup();
    buildNewBuilding(construction().getInt("buildingIndex"));
    GxAudio::get()->stopMusic();
    GxAudio::get()->playEffect("victoryFXA.mp3");
}

void CommercialEmptyLot::buildNewBuilding(int buildingIndex) {
    Player* player = Player::get();
    // Gives back the plot's width first, so that the shop starts where the plot stood: an end at
    // 1300 and a width of 300 lead back to 1000. The shop moves the end on by its own width, and
    // then the plot claims its place anew.
    player->setLastRoomX(static_cast<int>(player->getLastRoomX() - getStreetWidth()));
    construction().setBool("isBuilding", false);
    player->setShallSavePlayerData(true);

    // Without a model for the index no shop appears, but the plot is still freed for the next
    // order.
    if (CommercialShop::isGetCommercialShopDictionnary(buildingIndex)) {
        CommercialShop* shop = CommercialShopBuilder::get()->createCommercialShop(buildingIndex, false);
        shop->displaySparkles();
        shop->startCollectCycle();
        EventManager::get()->applyConsequence(RHDict(shop->getCurrentData()).getDictionary("consequence"));
    }
    moveToEndOfStreet();
    buildZonePanel_->removeFromParent();
    drawNewBuildingInterface();
}
