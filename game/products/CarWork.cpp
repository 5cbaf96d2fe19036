/*
 * Turns taps and dropped workers into building steps and runs the work that a step costs. A touch
 * ends in validateClick, which goes on according to the product's phase, and buildNextStep then
 * sets the required points through setBuildTime. The scheduled workOnCar adds up what the crew
 * does until they are reached, and buildWithWorkersTimeEnded settles quality, crew, display and
 * rewards. Without a player's tap, refreshAutoMode takes the same way through validateClick. The
 * state shared by these methods is carBuildingStep_, the working points and workHasStarted_.
 */
#include "products/Car.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxSpriteExt.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxSprite.h"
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
// Both limits are tested against the same draw out of 1000: above 850 there is a reward, in about
// 15 of 100 cases, and from 998 on it is a mystery card, in about 2 of 1000.
constexpr float kDrawForMysteryCard = 998;

int maxWorkers() {
    return ResearchManager::get()->getMaxWorkerPerCar();
}

bool isAtWork(const Worker* worker) {
    return worker->getCurState() == Worker::getStateIsWorking();
}

// Also contains workers who aren't working yet, for instance on their way. Use isAtWork to tell
// them apart.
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

// Expects a draw that has already passed kDrawForReward. Below the mystery card, coins, XP and
// donuts have equal chances.
Reward drawReward(float draw, int carIndex) {
    if (draw >= kDrawForMysteryCard)
        return {JumpingIcon::kMysteryCard, 0};
    // Adds up to a fifth at random: a price of 8000 gives a base of 100 and so between 100 and
    // about 120 coins.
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
    // The speed-up button is asked first, since it may lie over the product. A false result leaves
    // the touch to others.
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
    const bool isForWorker = worker && worker->getCurState() != Worker::kIdle;
    // All hits are determined before anything is done, because the cheat and the click below can
    // change the phase, the arrow and the offer. A busy worker keeps the touch from product and
    // arrow, but not from the speed-up button.
    const bool isOnProduct = !isForWorker && isTouchedBy(touch);
    const bool isOnArrow = !isForWorker && GxSpriteExt::doStandardCheck(clickArrow_, touch);
    const bool isOnSpeedUp = speedUpTouched(touch);
    if (isOnArrow && Player::get()->cheatAreOn() && carToBuild_ != 0)
        cheatEndFactory();

    if (isOnProduct || isOnArrow) {
        validateClick(this);
        // The phase is read anew, as the click may just have changed it.
        if (getPhase() == Phase::WaitingForShop)
            explainMissingParking();
        if (!isSpeedUpOffered_ && clickArrow_->getScale() > 0) {
            setClickArrowVisible(true);
            GxSpriteExt::validateButton(clickArrow_, this, nullptr);
            GxAudio::get()->playEffect("click.mp3");
        } else if (moveArrow_->getScale() > 0) { // It waits for those further on.
            GxSpriteExt::makeSpriteBlink(moveArrow_, {128, 128, 128}, kGxWhite, 2, 0.1f);
            GxAudio::get()->playEffect("click.mp3");
        }
    }
    if (isOnSpeedUp) {
        speedUpTouchEnded();
        if (isAnybodyAtWorkOn(this))
            offerSpeedUp();
    }
}

// The one way in for taps, dropped workers and the automatic mode. The sender tells them apart:
// this product itself means a tap, a Worker means he was dropped here, and anything else is
// ignored, as is any click while the product grows or clicks are forbidden.
void Car::validateClick(GxObject* sender) {
    auto* dropped = dynamic_cast<Worker*>(sender);
    if (Player::get()->getForbidClicks() || getPhase() == Phase::Growing || (sender != this && !dropped))
        return;
    removeToolAlert();
    if (dropped)
        takeIn(*dropped);
    else
        goOn();
    if (getPhase() == Phase::Empty || getPhase() == Phase::Ready)
        setToolAlert(); // It still waits for the player.
}

// An empty platform repeats its current step without counting up and needs no worker. A ready
// product counts up only if somebody can come, so a refused tap changes nothing. During work a tap
// just fills up the crew.
void Car::goOn() {
    const Phase phase = getPhase();
    if (phase == Phase::Empty) {
        buildNextStep(carBuildingStep_);
    } else if (phase == Phase::Ready && callWorkers(carBuildingStep_)) {
        buildNextStep(++carBuildingStep_);
    } else if (phase == Phase::Working && callWorkers(carBuildingStep_)) {
        Player::get()->callSomeWorker(maxWorkers() - countWorkersOn(this), this, 4);
        schedule(&Car::workOnCar);
    }
}

void Car::takeIn(Worker& dropped) {
    if (!takesWorkers())
        return;
    // Has to be read before the worker is sent, since his arrival may change the phase.
    const bool isReady = getPhase() == Phase::Ready;
    dropped.goToCar(this, 5); // Before the others, who fill up the crew.
    if (isReady)
        buildNextStep(++carBuildingStep_);
    if (getPhase() == Phase::Working)
        schedule(&Car::workOnCar);
    else // Grown-ups need nobody.
        dropped.cancelWorking();
}

// Sends nobody; it only tells whether a worker could come. If none can, the player gets an offer
// for one, but only while the crew has room. A full crew gives 0 silently.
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

// Resets the count for a new step and asks for as many workers as the crew lacks: with a maximum
// of 3 and one present, 2 are called. buildTime_ keeps the points for the progress bar, which
// appears only when the first worker starts.
void Car::beginWork(float workingPoints) {
    isFinishBuilding_ = false;
    buildTime_ = workingPoints;
    requiredWorkingPoint_ = workingPoints;
    currentWorkingPoint_ = 0;
    schedule(&Car::workOnCar);
    Player::get()->callSomeWorker(maxWorkers() - countWorkersOn(this), this, workingPoints);
}

void Car::workerHasStarted() {
    // Only the first worker of a step gets past this. buildWithWorkersTimeEnded clears the flag
    // for the next one.
    if (workHasStarted_)
        return;
    workHasStarted_ = true;
    startBuildingSequence(buildTime_);
}

void Car::startBuildingSequence(float workingPoints) {
    createProgressBarInstance(workingPoints);
    schedule(&Car::workOnCar);
    lightUp();
}

float Car::getProgress() const {
    // Before the first step nothing is required, and the check avoids a division by zero.
    return requiredWorkingPoint_ > 0 ? static_cast<float>(currentWorkingPoint_ / requiredWorkingPoint_) : 0;
}

void Car::workOnCar(float seconds) {
    GxArray* workers = workersOn(this);
    // Without a crew the tick unschedules itself and calls the player. The rest still runs with a
    // rate of 0, so the display is brought up to date while the points stay. A later tap schedules
    // it again.
    if (workers->isEmpty()) {
        makeArrowAppear();
        unschedule(&Car::workOnCar);
    }
    workOnCarClickArroVisibility(workers);

    workingPointRate_ = 0;
    for (Worker* worker : GxForeach<Worker>(workers)) {
        if (!isAtWork(worker))
            continue;
        worker->assignCurrentWorkingCar(carToBuild_);
        workingPointRate_ += worker->workOnCar(seconds);
    }
    // The rate is the sum over those at work: two workers at 1.5 points per second add 1.5 points
    // in a tick of 0.5 seconds. People still walking add nothing.
    currentWorkingPoint_ += seconds * workingPointRate_;

    // The last pace above zero is kept, so it outlasts a pause in the work.
    if (workingPointRate_ > 0)
        lastPace_ = workingPointRate_;
    if (workingPointRate_ > 0 && getSecondsLeft() >= kLeastSecondsForSpeedUp)
        displaySpeedUp();
    else
        hideSpeedUp();

    // Written as a negation so that the step also ends if one of the numbers is NaN, which would
    // otherwise keep it running forever. A requirement of 0 ends it at once.
    if (!(currentWorkingPoint_ < requiredWorkingPoint_)) {
        unschedule(&Car::workOnCar);
        buildWithWorkersTimeEnded();
        // Cleared only after the end has been handled, so that method still sees the full count,
        // while the progress bar below gets 0.
        currentWorkingPoint_ = 0;
    }
    updateProgressBar(getProgress(), workingPointRate_, seconds);
}

// Closes a step in a fixed order. The quality is taken while the crew is still assigned, and only
// then are the workers sent off. The product must be marked as finished before its slot data is
// updated.
void Car::buildWithWorkersTimeEnded() {
    if (finishNowPopup_)
        finishNowPopup_->withdrawOffer();
    advanceTutorial();
    if (raySprite_)
        raySprite_->runAction(GxScaleTo::create(0.2f, 0));
    const bool hasStarted = std::exchange(workHasStarted_, false); // Not when a restored product ends its step anew.
    addQualityOfCrew();
    const bool wasWorkedOn = dismissWorkers();
    carWorkerPool_->removeAllObjects();
    if (isRunning())
        GxAudio::get()->playEffect("clickArrow.mp3");
    hideProgressBar();
    hideSpeedUp();

    isFinishBuilding_ = true;
    updateDataInCarSlotProduction();
    // The player is called only if a tap can lead on. A product that first has to move to the next
    // station, or has reached its final step, stays silent.
    if (carBuildingStep_ < getFinalBuildingStep() && !waitToMove_) {
        setToolAlert();
        makeArrowAppear();
    }
    if (hasStarted)
        dropRewards(wasWorkedOn);
    buildTime_ = 0;
}

void Car::addQualityOfCrew() {
    if (isQualitySettled())
        return;
    // Everybody assigned counts, working or not, with a 62nd of his quality: 31 adds 0.5. The sum
    // is capped at 100. From the quality check on, the value is left alone, because checkQuality
    // has already applied the player's factor.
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
    // The checks don't exclude one another, so the end of one step can answer several of them.
    if (factory->isWaitSendWorker())
        factory->tutorialWorkerHaveBeenSent();
    if (factory->isWaitBuildFrame())
        factory->tutorialFrameHasBeenBuilt();
    if (factory->isWaitPaint() && carBuildingStep_ == CarParts::kPaintStep)
        factory->tutorialPaintIsFinished();
}

// Those at work are stopped and the others called off. The result has to be gathered here, since
// dropRewards runs after the crew is gone.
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
    // dropQuestLoot must stay first: it does its work inside this condition, and when it has
    // dropped something there is no ordinary reward. The others then ask for a lucky draw, a
    // product and somebody who really worked.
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
    // One piece is dropped unless the quest names a number, and each is scattered anew. The result
    // is true as soon as the quest lists loot, even if the number is 0.
    for (int left = quest.getInt("buildingLootNumber", 1); left > 0; --left)
        EventManager::get()->makeRandomLootsAppearForCar(loot, around + GxPoint(scatter(50), 0), carToBuild_, nullptr);
    return true;
}

/// Offers are for the player's own taps, so without a free worker it waits.
void Car::refreshAutoMode(float seconds) {
    const bool isAlone = takesWorkers() && countWorkersOn(this) == 0;
    // Any tick with a crew, or in a phase that takes no workers, starts the count again. Without
    // the research or a free worker it keeps growing, so the product goes on as soon as both are
    // there.
    secondsAlone_ = isAlone ? secondsAlone_ + seconds : 0;
    if (secondsAlone_ < kAutoModeDelay || !ResearchManager::get()->isTechnologyAcquired(kAutoModeResearch, 1) ||
        !canAnybodyCome())
        return;
    // Set back before the click, so that the next attempt is at least three seconds away if this
    // one changes nothing.
    secondsAlone_ = 0;
    validateClick(this);
}

GxPoint Car::getWorkingPosition() {
    // Gives 0 to 69, so workers spread from 35 left to 34 right of the middle and don't stand in
    // one spot.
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
    // Gives 1 to 15 and never 0, which means unpainted. It is set first, because the jump may skip
    // the paint step that would pick a colour.
    paintColorIndex_ = static_cast<int>(gxRandomBelow(15)) + 1;
    buildNextStep(step);
    // Only a product in the first slot has that slot filled again.
    if (carSlotPosition_ == 0)
        fillFirstSlot();
}
