/*
 * Takes a dinosaur through its growth, one build step object at a time. buildNextStep picks the
 * step from kSteps and calls its init; when the work is over, buildWithWorkersTimeEnded launches
 * its closing animation, and update drops the step once that has finished. carBuildingStep_ counts
 * the steps from one and has to move together with the local step number. isFinishBuilding_ is
 * cleared when the animation starts and set again when it is done. A saved dinosaur takes another
 * path: restoreAllParameters rebuilds the picture of its step without making it the current one.
 */
#include "dino/growth/Dino.h"

#include "actions/GxActions.h"
#include "base/GxString.h"
#include "dino/growth/AdultSteps.h"
#include "dino/growth/BabySteps.h"
#include "dino/growth/DinoProgressBar.h"
#include "dino/growth/EggSteps.h"
#include "dino/growth/TeenagerSteps.h"
#include "ext/GxCallLambda.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"

namespace {

using AnimState = DinoBuildStep::AnimState;

template <class Step>
std::shared_ptr<DinoBuildStep> make(Dino& dino, tulvex::QVObjectRegisterer& registry) {
    // Shared ownership matters here: `whileAlive` relies on weak_from_this, which finds an owner
    // only for a step held by a shared_ptr.
    return std::make_shared<Step>(dino, registry);
}

/// From step 1 on. At step 0 there is no species yet.
constexpr decltype(&make<TinyEggStep>) kSteps[] = {
    make<TinyEggStep>,         make<GrowthEggStep>,     make<FinalEggStep>,     make<HatchEggStep>,
    make<ShowBabyStep>,        make<BabyScanStep>,      make<BabyLoveStep>,     make<BabyBrushStep>,
    make<TeenagerMeasureStep>, make<TeenagerBrushStep>, make<TeenagerHeatStep>, make<TeenagerScanStep>,
    make<TeenagerLearnStep>,   make<TeenagerFeedStep>,  make<AdultPolishStep>,  make<AdultCheckStep>,
    make<GoToParkStep>};

// These numbers count from one, so step n is kSteps[n - 1]. A step inserted into the table shifts
// them, and the ones in kSlotsFromStep too.
constexpr int kHeatStep = 11;
constexpr int kFeedStep = 14;
constexpr int kPolishStep = 15;
constexpr int kCheckStep = 16;
constexpr int kParkStep = 17;

/// Where a dinosaur waits after these steps, until the next of them is done.
constexpr std::pair<int, int> kSlotsFromStep[] = {{14, 4}, {8, 3}, {5, 2}, {4, 1}};

} // namespace

Dino* Dino::create(GxNode* parent, int slot, bool restoring) {
    return gxCreate<Dino>(parent, slot, restoring);
}

Dino::Dino() = default;
Dino::~Dino() = default;

void Dino::restoreAllParameters() {
    loadDataFrom(getCarState());
    if (carToBuild_ < 1)
        return;
    loadCarSprite();
    if (carBuildingStep_ < 1)
        return;
    if (carBuildingStep_ == kParkStep) // It may have been on its way, and sets off again.
        goToParking_ = true;
    // The bound keeps the index inside the table. The step object is temporary and doesn't become
    // currentStep_, so the rebuilt picture doesn't count as an animation.
    if (carBuildingStep_ <= kParkStep)
        kSteps[carBuildingStep_ - 1](*this, registry_)->restore();
    removeSelectLabel();

    buildTime_ = static_cast<float>(requiredWorkingPoint_);
    if (isFinishBuilding_) // `init` ends the step.
        currentWorkingPoint_ = requiredWorkingPoint_;
    waitToMove_ = currentWorkingPoint_ >= requiredWorkingPoint_ && belongsFurtherOn();
}

bool Dino::belongsFurtherOn() const {
    if (goToParking_)
        return false;
    const int lastSlot = static_cast<int>(Player::get()->getProductionLine()->count()) - 1;
    // The list runs from the highest step down, so the first match decides. Step 9 matches {8, 3}:
    // with six slots the dinosaur belongs further on while in slots 0 to 2. With three slots the
    // limit drops to the last one, 2.
    for (const auto& [step, slot] : kSlotsFromStep) {
        if (carBuildingStep_ >= step)
            return carSlotPosition_ < std::min(slot, lastSlot);
    }
    return false;
}

bool Dino::isAnimating() const {
    return currentStep_ && currentStep_->getAnimState() != AnimState::Idle;
}

bool Dino::isQualitySettled() const {
    return carBuildingStep_ >= kCheckStep;
}

void Dino::buildNextStep(int step) {
    logBuildNextStep(step, "maxRandomGroup100");
    // Until that tutorial is finished, step 11 turns into 14 and the counter rises by the same 3.
    // This comes before getRequirement, which would otherwise look up the share of step 11.
    if (step == kHeatStep && !Player::get()->isTutorialFinished("carIsReadyToSale")) {
        step = kFeedStep;
        carBuildingStep_ += kFeedStep - kHeatStep;
    }
    const float requirement = getRequirement(step);
    if (step >= 1)
        makeArrowDisappear();
    resetDataInCarSlotProduction();
    updateDataInCarSlotProduction();
    saveAfterThisAction();

    updateStepAccordingToResearch(step);
    // One past the parking step, the counter goes back by two: 18 becomes 16, the check step.
    if (step == 0)
        goToShop();
    else if (step >= 1 && step <= kCheckStep)
        createAndLaunchStep(step);
    else if (step == kParkStep)
        moveToParkingStep();
    else if (step == kParkStep + 1)
        carBuildingStep_ -= 2;

    if (requirement > 0)
        setBuildTime(requirement);
    if (carNode_)
        updateDataInCarSlotProduction();
}

float Dino::getRequirement(int step) const {
    const CarLockManager* catalogue = CarLockManager::get();
    int total = carData_.getInt("totalWp");
    if (total != 0 && catalogue->getTotalNumberOfCarBuilt() == 0)
        total = catalogue->getTutorialWp();
    // The list holds each step's share of the total, indexed by the step number itself: a share of
    // 0.1 and a total of 200 give 20 points. A total of 0 leaves no work.
    const RHArray shares = RHDict(catalogue->getAllCarAndCollectionData()).getArrayEx("buildWaitTimes");
    return static_cast<float>(shares.getStringAt(step)->doubleValue() * total);
}

void Dino::updateStepAccordingToResearch(int& step) {
    // Several skips in a row are taken at once: with those for 5 and 6 acquired, step 5 becomes 7.
    while (ResearchManager::get()->isTechnologyAcquired("skipStep_" + std::to_string(step), 1)) {
        ++step;
        ++carBuildingStep_;
    }
}

void Dino::createAndLaunchStep(int step) {
    // A step that needed no work hasn't played its end; its machines must not stay.
    if (currentStep_ && currentStep_->getAnimState() == AnimState::Idle)
        currentStep_->end();
    // Replacing the pointer releases the previous step, and its guarded callbacks then do nothing.
    // What it still had to tidy up must be done before this line.
    currentStep_ = kSteps[step - 1](*this, registry_);
    currentStep_->init();
}

void Dino::setBuildTime(float workingPoints) {
    beginWork(workingPoints);
}

void Dino::startBuildingSequence(float workingPoints) {
    // This has to come first, because it calls replaceLight, which creates the raySprite_ tested
    // below.
    createProgressBarInstance(workingPoints);
    schedule(&Car::workOnCar);
    if (!raySprite_ || Player::get()->getWorkerPool()->count() == 0)
        return;
    // The pulse never ends, so it is started by a callback after the fade-in instead of being a
    // part of that sequence.
    const auto pulse = [light = raySprite_.data()] {
        light->runAction(
            GxRepeatForever::create(GxSequence::create({GxFadeTo::create(1, 120), GxFadeTo::create(1, 255)})));
    };
    raySprite_->runAction(GxSequence::create({GxFadeIn::create(0.2f), GxCallLambda::create(pulse)}));
}

void Dino::buildWithWorkersTimeEnded() {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (factory && factory->isWaitPaint() && carBuildingStep_ == kPolishStep)
        factory->tutorialPaintIsFinished();
    // Set before the base class takes over, since makeArrowAppear shows no arrow while this flag
    // holds.
    waitToMove_ = belongsFurtherOn();
    Car::buildWithWorkersTimeEnded();

    if (raySprite_) {
        raySprite_->stopAllActions();
        raySprite_->runAction(GxFadeTo::create(0.2f, 0));
    }

    // Idle means that the closing animation hasn't started. A step such as BabyScanStep is
    // finished as soon as launchAnim returns; update clears it away like the others.
    if (currentStep_ && currentStep_->getAnimState() == AnimState::Idle) {
        isFinishBuilding_ = false;
        currentStep_->launchAnim();
    }
}

void Dino::update(float seconds) {
    Car::update(seconds);
    if (currentStep_ && currentStep_->getAnimState() == AnimState::Finished) {
        isFinishBuilding_ = true;
        currentStep_.reset();
    }
    showWaitingEggs();
}

void Dino::animMoveNextFreePosition() {
    beginSlide();
    const float seconds = ResearchManager::get()->getRobotTransferTime();
    masterNode_->runAction(GxEase::in(GxMoveBy::create(seconds, {carTransferDistance_, 0}), 2));
}

// Leaving takes no work, so launchAnim is called here directly instead of by
// buildWithWorkersTimeEnded.
void Dino::moveToParking() {
    motion_ = Motion::Leaving;
    createAndLaunchStep(kParkStep);
    currentStep_->launchAnim();
    goToParking_ = false;
}

void Dino::cheatEndFactory() {
    if (!isAnimating())
        cheatToStep(kParkStep);
}
