#include "products/Car.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxSpriteExt.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarMotion.h"
#include "products/CarParts.h"
#include "quests/QuestManager.h"
#include "research/ResearchManager.h"
#include "scene/GxTouchDispatcher.h"
#include "store/NeedThisItem.h"
#include "store/finishNowLayer.h"
#include "ui/GuiInfo.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

using namespace CarMotion;

namespace {

/// With this research a product goes on by itself, once it has been ready for so long.
constexpr const char* kAutoModeResearch = "autonomousGroup";
constexpr float kAutoModeDelay = 3;
constexpr double kMaxQuality = 100;
/// A shorter wait isn't worth an offer.
constexpr double kLeastSecondsForSpeedUp = 5;

// A step's end draws a number below 1000.
constexpr float kDrawForReward = 850;
constexpr float kDrawForMysteryCard = 998;

int maxWorkers() {
    return ResearchManager::get()->getMaxWorkerPerCar();
}

bool isAtWork(const Worker* worker) {
    return worker->getCurState() == Worker::getStateIsWorking();
}

GxArray* workersOn(Car* car) {
    return Player::get()->getWorkerWorkingOnId(car);
}

int countWorkersOn(Car* car) {
    return static_cast<int>(workersOn(car)->count());
}

bool isAnybodyAtWorkOn(Car* car) {
    for (const Worker* worker : GxForeach<Worker>(workersOn(car))) {
        if (isAtWork(worker))
            return true;
    }
    return false;
}

struct Reward {
    int kind;
    int amount;
};

Reward drawReward(float draw, int carIndex) {
    if (draw >= kDrawForMysteryCard)
        return {JumpingIcon::kMysteryCard, 0};
    const auto withBonus = [](int amount) { return gxSaturatedInt(amount * (1 + 0.2 * gxRandomFraction())); };
    switch (gxRandomBelow(3)) {
    case 0:
        return {JumpingIcon::kCoins, withBonus(CarLockManager::get()->getCarPriceInCoins(carIndex) / 80)};
    case 1:
        return {JumpingIcon::kXp, withBonus(CarLockManager::get()->getXpReward(carIndex) / 10)};
    default:
        return {JumpingIcon::kDonuts, 1};
    }
}

} // namespace

bool Car::isTouchedBy(const GxTouch& touch) const {
    const GxPoint corner = masterNode_->convertToWorldSpace(carNode_->getPosition());
    const GxPoint platform = lowerRobotNode_->convertToWorldSpace({0, 0});
    const GxSize reach = lowerRobot_->getBoundingBox().size; // Half of what is seen: the floor is drawn at scale 2.
    // A product's head lies beyond the square that an empty platform keeps to.
    const float width = carToBuild_ != 0 ? 2 * (platform.x - corner.x) : 2 * reach.width;
    if (GxRect{corner, {width, 2 * reach.width}}.containsPoint(touch.location))
        return true;
    // Workers walk in front of the platform, and a tap on one of them is meant for him alone. But who only strolls by
    // isn't meant while the product calls.
    const GxPoint foot = platform - GxPoint(reach.width, reach.height);
    const Worker* worker = WorkerManager::get()->getWorkerClicked();
    return GxRect{foot, {2 * reach.width, corner.y - foot.y}}.containsPoint(touch.location) &&
           (!worker || (worker->getCurState() == Worker::kIdle && clickArrow_->getScale() > 0));
}

bool Car::onTouchBegan(const GxTouch& touch) {
    if (!isRunning() || !GuiInfo::isOnGuiLevel(0))
        return false;
    if (speedUpTouched(touch)) {
        speedUpTouchBegan();
        return true;
    }
    return isTouchedBy(touch) || GxSpriteExt::doStandardCheck(clickArrow_, touch);
}

void Car::onTouchEnded(const GxTouch& touch) {
    if (GxTouchDispatcher::get()->isDrag())
        return;
    const Worker* worker = WorkerManager::get()->getWorkerClicked();
    const bool isForHungryWorker = worker && worker->getCurState() == Worker::kHungry;
    const bool isOnProduct = !isForHungryWorker && isTouchedBy(touch);
    const bool isOnArrow = !isForHungryWorker && GxSpriteExt::doStandardCheck(clickArrow_, touch);
    const bool isOnSpeedUp = speedUpTouched(touch);
    if (isOnArrow && Player::get()->cheatAreOn() && carToBuild_ != 0)
        cheatEndFactory();

    if (isOnProduct || isOnArrow) {
        validateClick(this);
        if (goToParking_)
            explainMissingParking();
        if (!isSpeedUpOffered_ && clickArrow_->getScale() > 0) {
            setClickArrowVisible(true);
            GxSpriteExt::validateButton(clickArrow_, this, nullptr);
            GxAudio::get()->playEffect("click.mp3");
        }
    }
    if (isOnSpeedUp) {
        speedUpTouchEnded();
        if (isAnybodyAtWorkOn(this) && !isFinishBuilding_ && isSpeedUpOffered_)
            offerSpeedUp();
    }
}

void Car::validateClick(GxObject* sender) {
    if (Player::get()->getForbidClicks())
        return;
    if (sender != this && !dynamic_cast<Worker*>(sender))
        return;
    removeToolAlert();

    auto* dropped = dynamic_cast<Worker*>(sender);
    if (!isFinishBuilding_ && carToBuild_ != 0)
        addWorkers(dropped);
    if (waitToMove_)
        return;
    if (carToBuild_ == 0)
        buildNextStep(carBuildingStep_);
    else if (isFinishBuilding_ && !goToParking_ && isFinishMoving_ && (dropped || callWorkers(carBuildingStep_)))
        startNextStep(dropped);
}

void Car::startNextStep(Worker* dropped) {
    if (dropped) // Before the others, who fill up the crew.
        dropped->goToCar(this, 5);
    buildNextStep(++carBuildingStep_);
    if (dropped && buildTime_ == 0) // Grown-ups need none.
        dropped->cancelWorking();
}

void Car::addWorkers(Worker* dropped) {
    if (dropped) {
        scheduleWork();
        dropped->goToCar(this, 5);
        return;
    }
    const int vacancies = maxWorkers() - countWorkersOn(this);
    if (vacancies > 0 && callWorkers(carBuildingStep_)) {
        Player::get()->callSomeWorker(vacancies, this, 4);
        scheduleWork();
    }
}

int Car::callWorkers(int step) {
    if (canAnybodyCome())
        return 1;
    if (countWorkersOn(this) < maxWorkers() && Player::get()->popupAreOn())
        Player::get()->addPopupWindow(NeedThisItem::createTwinPropal(NeedThisItem::Need::Worker, -1), 0);
    return 0;
}

bool Car::canAnybodyCome() {
    for (const Worker* worker : GxForeach<Worker>(Player::get()->getWorkerPool())) {
        if (worker->canGoToCar(this))
            return true;
    }
    return false;
}

void Car::setBuildTime(float workingPoints) {
    lightUp();
    beginWork(workingPoints);
}

void Car::beginWork(float workingPoints) {
    buildTime_ = workingPoints;
    requiredWorkingPoint_ = workingPoints;
    currentWorkingPoint_ = 0;
    scheduleWork();
    Player::get()->callSomeWorker(maxWorkers() - countWorkersOn(this), this, workingPoints);
}

void Car::workerHasStarted() {
    if (workHasStarted_)
        return;
    workHasStarted_ = true;
    startBuildingSequence(buildTime_);
}

void Car::startBuildingSequence(float workingPoints) {
    createProgressBarInstance(workingPoints);
    scheduleWork();
    lightUp();
}

void Car::scheduleWork() {
    if (!isWorkScheduled_)
        schedule(&Car::workOnCar);
    isWorkScheduled_ = true;
}

void Car::stopCounting() {
    unschedule(&Car::workOnCar);
    isWorkScheduled_ = false;
}

float Car::getProgress() const {
    return requiredWorkingPoint_ > 0 ? static_cast<float>(currentWorkingPoint_ / requiredWorkingPoint_) : 0;
}

void Car::workOnCar(float seconds) {
    GxArray* workers = workersOn(this);
    if (workers->isEmpty()) {
        makeArrowAppear();
        stopCounting();
        hideSpeedUp();
    }
    workOnCarClickArroVisibility(workers);

    workingPointRate_ = 0;
    for (Worker* worker : GxForeach<Worker>(workers)) {
        if (!isAtWork(worker))
            continue;
        worker->assignCurrentWorkingCar(carToBuild_);
        workingPointRate_ += worker->workOnCar(seconds);
    }
    currentWorkingPoint_ += seconds * workingPointRate_;

    const double secondsLeft =
        workingPointRate_ > 0 ? (requiredWorkingPoint_ - currentWorkingPoint_) / workingPointRate_ : HUGE_VAL;
    estimatedFinishTime_ = PlatformInterface::getCurrentTime() + secondsLeft;
    if (secondsLeft >= kLeastSecondsForSpeedUp && !carWorkerPool_->isEmpty())
        displaySpeedUp();

    if (!(currentWorkingPoint_ < requiredWorkingPoint_)) {
        stopCounting();
        buildWithWorkersTimeEnded();
        currentWorkingPoint_ = 0;
    }
    updateProgressBar(getProgress(), workingPointRate_, seconds);
}

void Car::buildWithWorkersTimeEnded() {
    if (finishNowPopup_ && finishNowPopup_->getParent())
        finishNowPopup_->withdrawOffer();
    advanceTutorial();
    if (raySprite_)
        raySprite_->runAction(GxScaleTo::create(0.2f, 0));
    workHasStarted_ = false;

    addQualityOfCrew();
    const bool wasWorkedOn = dismissWorkers();
    ++finishedStepCount_;
    carWorkerPool_->removeAllObjects();
    if (!waitToMove_)
        setToolAlert();
    GxAudio::get()->playEffect("clickArrow.mp3");
    if (barFill_) {
        hideProgressBar();
        hideSpeedUp();
    }

    isFinishBuilding_ = true;
    updateDataInCarSlotProduction();
    if (carBuildingStep_ < getFinalBuildingStep() && !waitToMove_)
        makeArrowAppear();
    if (!isStartingUp_)
        dropRewards(wasWorkedOn);
    buildTime_ = 0;
}

void Car::addQualityOfCrew() {
    if (isQualitySettled())
        return;
    for (Worker* worker : GxForeach<Worker>(workersOn(this)))
        curQuality_ = std::min(curQuality_ + worker->getCurQuality() / 15.5 / 4, kMaxQuality);
}

bool Car::isQualitySettled() const {
    return carBuildingStep_ >= CarParts::kQualityCheckStep;
}

void Car::advanceTutorial() {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (!factory)
        return;
    if (factory->isWaitSendWorker())
        factory->tutorialWorkerHaveBeenSent();
    if (factory->isWaitBuildFrame())
        factory->tutorialFrameHasBeenBuilt();
    if (factory->isWaitPaint() && carBuildingStep_ == CarParts::kPaintStep)
        factory->tutorialPaintIsFinished();
}

bool Car::dismissWorkers() {
    bool wasWorkedOn = false;
    for (Worker* worker : GxForeach<Worker>(workersOn(this))) {
        if (isAtWork(worker)) {
            wasWorkedOn = true;
            worker->stopWorking();
        } else {
            worker->cancelWorking();
        }
    }
    return wasWorkedOn;
}

void Car::dropRewards(bool wasWorkedOn) {
    const float draw = gxRandomFraction() * 1000;
    const GxPoint place = masterNode_->getPosition() + GxPoint(gxRandomFraction() * 60, -20);
    if (dropQuestLoot(place) || draw <= kDrawForReward || carToBuild_ == 0 || !wasWorkedOn)
        return;
    carNode_->runAction(thereAndBack(GxScaleBy::create(0.1f, 0.95f, 1.05f)));
    const Reward reward = drawReward(draw, carToBuild_);
    JumpingIcon::create(Player::get()->getWorldNode(), place, reward.kind, reward.amount);
}

bool Car::dropQuestLoot(GxPoint around) {
    if (!QuestManager::get()->questIsActive())
        return false;
    const RHDict quest = QuestManager::get()->getCurrentQuestData();
    GxArray* loot = quest.getArray("buildingLoot");
    if (loot->isEmpty())
        return false;
    for (int left = quest.getInt("buildingLootNumber", 1); left > 0; --left)
        EventManager::get()->makeRandomLootsAppearForCar(loot, around + GxPoint(scatter(50), 0), carToBuild_, nullptr);
    return true;
}

/// Offers are for the player's own taps, so without a free worker it waits.
void Car::refreshAutoMode(float seconds) {
    const bool isReady = carToBuild_ != 0 && !waitToMove_ && !goToParking_ && isFinishMoving_ && !isAnimating() &&
                         countWorkersOn(this) == 0;
    secondsReady_ = isReady ? secondsReady_ + seconds : 0;
    if (secondsReady_ < kAutoModeDelay || !ResearchManager::get()->isTechnologyAcquired(kAutoModeResearch, 1) ||
        !canAnybodyCome())
        return;
    secondsReady_ = 0;
    validateClick(this);
}

GxPoint Car::getWorkingPosition() {
    const int place = static_cast<int>(gxRandomBelow(70));
    return masterNode_->getPosition() + GxPoint(place - 35, lowerRobotNode_->getPosition().y);
}

GxPoint Car::getJumpWorkingPosition() {
    return getWorkingPosition();
}

void Car::cheatEndFactory() {
    cheatToStep(getFinalBuildingStep());
}

void Car::cheatToStep(int step) {
    paintColorIndex_ = static_cast<int>(gxRandomBelow(15)) + 1;
    buildNextStep(step);
    if (carSlotPosition_ == 0)
        fillFirstSlot();
}
