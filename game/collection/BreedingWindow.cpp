/*
 * Takes the player from choosing two parents, through payment and waiting, to the unlocked model.
 * The breed status in CarLockManager is the lasting state; the fields here are a working copy,
 * loaded by getCarToBreedFromManager and stored by assignCarToBreedToManager. payForBreeding
 * starts the clock, watchBreeding polls it, and breedingIsFinish unlocks the result before
 * resetBreeding clears the pair. Another window can change the same status, so the methods that
 * act on a running breeding load it again first. The tutorial moves on through the same steps, by
 * way of continueTutorialAfter.
 */
#include "collection/BreedingWindow.h"

#include "actions/GxActions.h"
#include "addons/GxLocalNotification.h"
#include "base/GxNumbers.h"
#include "collection/CarSelectBar.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxPrettyPrint.h"
#include "ext/GxThreadExecutor.h"
#include "graphics/GxTextureCache.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/BreedingKeys.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "store/SpeedUpPrices.h"
#include "store/finishNowLayer.h"
#include "ui/Layout.h"
#include "ui/RHCloseButton.h"

using namespace BreedingKeys;

namespace {

constexpr const char* kTutorial = "breeding";
constexpr float kPriceFactor = 1.5f;
constexpr double kSecondsWithCheats = 60;
constexpr float kSecondsUntilLastTutorialPage = 2;

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

double now() {
    return PlatformInterface::getCurrentTime();
}

// A pair without a combination can't be bred, and neither can one whose result is already
// unlocked, unless cheats are on.
bool mayBeBred(const RHDict& combination) {
    return !combination.isNull() &&
           (catalogue().isCarIndexLocked(combination.getInt(kResult)) || Player::get()->cheatAreOn());
}

GxArray* unlockedOf(const GxArray* models) {
    GxArray* unlocked = GxArray::create();
    for (GxString* model : GxForeach<GxString>(models)) {
        if (!catalogue().isCarIndexLocked(model->intValue()))
            unlocked->addObject(model);
    }
    return unlocked;
}

GxArray* partnersAtHand(int parent) {
    return unlockedOf(catalogue().getBreedableCarWithCarIndex(parent));
}

/// Those who can have an egg now.
GxArray* parentsAtHand() {
    GxArray* parents = GxArray::create();
    for (GxString* parent : GxForeach<GxString>(unlockedOf(catalogue().getAllBreedableCar()))) {
        // A parent without an unlocked partner is dropped, so whoever is offered here leads to a
        // pair that can be completed.
        if (!partnersAtHand(parent->intValue())->isEmpty())
            parents->addObject(parent);
    }
    return parents;
}

bool hasAPairToBreed() {
    return !parentsAtHand()->isEmpty();
}

void cancelNotification() {
    GxLocalNotification::cancelAllWithType("breeding", "daveruruVidod.mp3");
}

void reveal(int carIndex) {
    gxLog("Android black images bug fix. Reload all textures.");
    // The avatar and the textures are renewed before the reveal scene is created, so that it is
    // built from fresh ones.
    CarRenderer::get()->clearAvatarOfCar(carIndex);
    GxTextureCache::get()->reloadAllTextures();
    GxDirector::get()->pushScene(CarRenderer::get()->createCarRevealScene(carIndex));
}

} // namespace

BreedingWindow* BreedingWindow::create() {
    return gxCreate<BreedingWindow>();
}

bool BreedingWindow::isWorthAVisit() {
    // Parents that are merely picked aren't stored in the catalogue, so a left model there means a
    // started breeding. With start 1000 and length 600 the visit is worthwhile from 1600 on.
    const RHDict status = catalogue().getBreedStatus();
    return status.getInt(kLeft) != 0 ? now() >= status.getDouble(kStart) + status.getDouble(kLength)
                                     : hasAPairToBreed();
}

bool BreedingWindow::isEveryPairBred() {
    // The last pair still counts as open while it is being bred, until its result has been
    // collected.
    return RHDict(catalogue().getBreedStatus()).getInt(kLeft) == 0 && catalogue().getAllBreedableCar()->isEmpty();
}

bool BreedingWindow::init() {
    // The order matters: makeCard draws the parents loaded here, offerTutorial hides the close
    // button that makeCard made, and watchBreeding may finish a breeding at once, for which the
    // whole picture must exist.
    getCarToBreedFromManager();
    makeCard();
    offerTutorial();
    if (isBreeding())
        watchBreeding();
    scheduleUpdate();
    return true;
}

bool BreedingWindow::canExit() {
    // The close button is also hidden while the picker is open, so the window can't be left then
    // either.
    return !tutorialMenu_ && closeButton_ && closeButton_->isVisible();
}

void BreedingWindow::getCarToBreedFromManager() {
    const RHDict status = catalogue().getBreedStatus();
    leftBreedCar_ = status.getInt(kLeft);
    rightBreedCar_ = status.getInt(kRight);
    finishDate_ = status.getDouble(kFinish);
    startDate_ = status.getDouble(kStart);
    breedingLength_ = status.getDouble(kLength);
    currentCombination_ = status.getDictionaryEx(kCombination);
}

void BreedingWindow::assignCarToBreedToManager() const {
    // The setters write through this handle into the catalogue's own dictionary, although the
    // handle itself is const.
    const RHDict status = catalogue().getBreedStatus();
    status.setInt(kLeft, leftBreedCar_);
    status.setInt(kRight, rightBreedCar_);
    status.setDouble(kFinish, finishDate_);
    status.setDouble(kStart, startDate_);
    status.setDouble(kLength, breedingLength_);
    status.setDictionary(kCombination, currentCombination_);
    Player::get()->setShallSaveCarLockData(true);
}

// The tutorial

/// It can't be left, so it starts only when it can be played through.
void BreedingWindow::offerTutorial() {
    Player* player = Player::get();
    // Research waits for this tutorial, so it mustn't stay open when there is nothing left to teach.
    if (!player->isTutorialFinished(kTutorial) && (isBreeding() || catalogue().getAllBreedableCar()->isEmpty()))
        player->finishTutorial(kTutorial);
    // Without a pair at hand the tutorial stays unfinished and is offered again on a later visit.
    if (player->isTutorialFinished(kTutorial) || !hasAPairToBreed())
        return displayCharacter();

    // The reference is set at once although the menu appears later, so canExit already refuses
    // during the delay.
    tutorialMenu_ = TutorialMenu::create(kTutorial, 0, this);
    player->addPopupWindowDelayed(tutorialMenu_, 1);
    closeButton_->setVisible(false);
}

void BreedingWindow::performTutorialActionByName(const std::string& action) {
    static const std::map<std::string, TutorialWait> waits = {{"waitFirstCarSelection", TutorialWait::FirstParent},
                                                              {"waitSecondCarSelection", TutorialWait::SecondParent},
                                                              {"waitBreedingButton", TutorialWait::BreedButton}};
    // A "wait" action hides the tutorial's character and notes which step the player has to take.
    // Known actions end up in the log too when no tutorial is open.
    if (const auto wait = waits.find(action); wait != waits.end() && tutorialMenu_) {
        tutorialMenu_->hideCharacter();
        tutorialWait_ = wait->second;
    } else if (action == "tutorialIsFinished" && tutorialMenu_) {
        tutorialMenu_->exitMenu();
    } else {
        gxLog("BreedingWindow does not support such TutorialMenuDelegate action: %s", action.c_str());
    }
}

void BreedingWindow::performTutorialEnding() {
    tutorialMenu_ = nullptr;
    displayCharacter();
    closeButton_->setVisible(true);
}

void BreedingWindow::continueTutorialAfter(TutorialWait step) {
    // A step that isn't awaited changes nothing: choosing the first parent again while the second
    // is awaited doesn't turn the page.
    if (tutorialWait_ != step || !tutorialMenu_)
        return;
    // Cleared before the next page is shown, since that page may set a new wait, which clearing
    // afterwards would wipe out.
    tutorialWait_ = TutorialWait::Nothing;
    if (step == TutorialWait::BreedButton)
        gxAfter(tutorialMenu_.data(), kSecondsUntilLastTutorialPage, &TutorialMenu::displayNextPage);
    else
        tutorialMenu_->displayNextPage();
}

// Choosing the parents

void BreedingWindow::makeSelectCard(Slot slot) {
    if (!acceptsTouches())
        return;
    // The picker answers with a model index alone, so assignCarIndex needs this to know which slot
    // it is for.
    selectingSlot_ = slot;
    CarSelectBar* picker = CarSelectBar::create(getModelsFor(slot), GxLocalize("title_breeding_select_bar"), nullptr);
    picker->setSender(this);
    setTitle(GxLocalize("lbl_breeding_select_car"));
    closeButton_->setVisible(false);
    addChild(picker, 10);
    picker->displayCloseButton();
}

GxArray* BreedingWindow::getModelsFor(Slot slot) const {
    const bool isLeft = slot == Slot::Left;
    if (tutorialMenu_) // It goes on only with an egg.
        return isLeft ? parentsAtHand() : partnersAtHand(leftBreedCar_);
    // Outside the tutorial, locked models stay in the list. The right slot's list depends on the
    // left parent, which therefore has to be chosen first.
    return isLeft ? catalogue().getAllBreedableCar() : catalogue().getBreedableCarWithCarIndex(leftBreedCar_);
}

void BreedingWindow::cancelCarSelection() {
    // The centre button exists once both parents are chosen, so it tells which title was there
    // before the picker opened.
    setTitle(GxLocalize(centreButtonNode_ ? "btn_breeding_start" : "title_car_breeding"));
    closeButton_->setVisible(!tutorialMenu_);
}

void BreedingWindow::assignCarIndex(int carIndex) {
    closeButton_->setVisible(!tutorialMenu_);
    selectingSlot_ == Slot::Left ? assignLeftSlot(carIndex) : assignRightSlot(carIndex);
}

/// The partner has to be chosen anew.
void BreedingWindow::assignLeftSlot(int carIndex) {
    leftBreedCar_ = carIndex;
    // Both fields are set before the slots are drawn, because the right slot looks at
    // leftBreedCar_ to decide whether it can be tapped. The centre button goes as well: its price
    // was for the old pair.
    rightBreedCar_ = 0;
    makeBreedSlotForCar(leftBreedCar_, Slot::Left);
    makeBreedSlotForCar(rightBreedCar_, Slot::Right);
    discard(centreButtonNode_);
    continueTutorialAfter(TutorialWait::FirstParent);
}

void BreedingWindow::assignRightSlot(int carIndex) {
    rightBreedCar_ = carIndex;
    makeBreedSlotForCar(rightBreedCar_, Slot::Right);
    continueTutorialAfter(TutorialWait::SecondParent);
    makeCenterButton(Offer::Start);
}

// Starting

int BreedingWindow::getBreedPrice() const {
    if (tutorialMenu_)
        return 0;
    // Parents at 1000 and 600 coins cost 1600 * 1.5 = 2400. The sum and the product are both
    // limited to the range of int.
    const int parents =
        gxSaturatedSum(catalogue().getCarPriceInCoins(leftBreedCar_), catalogue().getCarPriceInCoins(rightBreedCar_));
    return gxSaturatedInt(static_cast<float>(parents) * kPriceFactor);
}

/// Also called after the player has bought the coins that he lacked.
void BreedingWindow::payForBreeding() {
    // May take over a breeding started in another window, in which case the next test stops before
    // any coins are taken. The test for a parent node covers a window closed while the player was
    // buying coins.
    followCatalogue();
    if (isBreeding() || !getParent())
        return;
    currentCombination_ = catalogue().getCombinationForCar1(leftBreedCar_, rightBreedCar_);
    gxLog("currentCombination %s", gxPrettyPrint(currentCombination_.data()));
    if (!mayBeBred(currentCombination_))
        return showPairIsUsedUp();
    // When the coins are lacking this returns false, and the callback later runs the whole method
    // again, with all its checks.
    if (!Player::get()->substractCoins(getBreedPrice(), this, &BreedingWindow::payForBreeding))
        return;

    // Only the picture waits for the press: the window may be closed before it ends.
    startBreeding();
    GxSpriteExt::pressButton(centreButton_, [this] {
        playStartEffects();
        watchBreeding();
    });
    continueTutorialAfter(TutorialWait::BreedButton);
}

void BreedingWindow::startBreeding() {
    breedingLength_ = Player::get()->cheatAreOn() ? kSecondsWithCheats : currentCombination_.getInt(kBreedTime);
    completeBreedingNotification(gxSaturatedInt(breedingLength_));
    startDate_ = now();
    finishDate_ = startDate_ + breedingLength_;
    assignCarToBreedToManager();
    // The dictionary outlives a single breeding, so the mark left by the previous one has to be
    // taken off.
    RHDict(catalogue().getBreedStatus()).setBool(kPrompted, false);
}

void BreedingWindow::completeBreedingNotification(int seconds) const {
    if (Player::get()->generalNotificationIsOn())
        cancelNotification();
    catalogue().completeBreedingNotification(seconds);
}

// Waiting

void BreedingWindow::watchBreeding() {
    makeCenterButton(Offer::FinishNow);
    // Makes the label and the bar that computeRemainingTime fills. The direct call below shows the
    // time at once, and collects a breeding that is already over without a second's delay.
    displayTimeLabel();
    schedule(&BreedingWindow::computeRemainingTime, 1);
    computeRemainingTime();
}

/// The store, which the locked models of the picker lead to, can open a second window above this one.
void BreedingWindow::followCatalogue() {
    // A finish date in the catalogue while this window has no breeding of its own means that
    // another window has started one.
    const bool otherStarted = !isBreeding() && RHDict(catalogue().getBreedStatus()).getDouble(kFinish) != 0;
    if (tutorialMenu_ && (otherStarted || Player::get()->isTutorialFinished(kTutorial)))
        tutorialMenu_->exitMenu();
    if (!otherStarted)
        return;
    getCarToBreedFromManager();
    makeBreedSlotForCar(leftBreedCar_, Slot::Left);
    makeBreedSlotForCar(rightBreedCar_, Slot::Right);
    watchBreeding();
}

/// Meets the end on time, before the catalogue announces a breeding that the player is looking at.
void BreedingWindow::update(float) {
    if (acceptsTouches())
        followCatalogue();
    // The schedule also shows that watchBreeding has run, so the label and the bar exist.
    if (isScheduled(&BreedingWindow::computeRemainingTime) && now() > startDate_ + breedingLength_)
        computeRemainingTime();
}

void BreedingWindow::computeRemainingTime() {
    gxLog("Computing remaining time.");
    // Loaded on each tick, because skipTime may have shortened the breeding or another window may
    // have ended it.
    getCarToBreedFromManager();
    if (!isBreeding()) // Another window has collected it.
        return resetBreeding();

    const Player* player = Player::get();
    const std::string remaining = player->getLocalizedStringForStartDate(startDate_, breedingLength_);
    showRemainingTime(remaining);
    gxLog("Computing remaining time. finalString = '%s', isFinish = %s", remaining.c_str(), "false");
    // Comes before the test for the end, so nothing is granted on this path and the breeding stays
    // in the catalogue.
    if (player->isCheated()) {
        if (tutorialMenu_) // Without this window nothing would lead out of it.
            tutorialMenu_->exitMenu();
        return exitMenu();
    }
    if (remaining.empty()) {
        gxLog("HAS NOT CHEATED");
        breedingIsFinish();
    }
}

void BreedingWindow::offerSpeedUp() {
    // Asks the catalogue on each call and captures nothing of the window, so time and price follow
    // a skipped half hour and the function outlasts the window.
    const auto secondsLeft = [] { return RHDict(catalogue().getBreedStatus()).getDouble(kFinish) - now(); };
    finishNowLayer* popup = finishNowLayer::create(GxCallFunc::create(this, &BreedingWindow::speedUp),
                                                   GxCallFunc::create(this, &BreedingWindow::skipTime), secondsLeft,
                                                   [secondsLeft] { return SpeedUpPrices::ofBreeding(secondsLeft()); });
    Player::get()->addPopupWindow(popup, 0);
    popup->lowerWindow(50);
}

// A video may end when this window is closed, and another breeding runs. That one gets its half an hour.

void BreedingWindow::skipTime() {
    getCarToBreedFromManager();
    if (!isBreeding())
        return;
    // With 2700 seconds left, a video of 1800 leaves 900; with 1200 left the breeding is over.
    // Length and finish date shrink together, as the timer uses the one and the popup the other.
    if (startDate_ + breedingLength_ - now() > finishNowLayer::kSecondsPerVideo) {
        breedingLength_ -= finishNowLayer::kSecondsPerVideo;
        finishDate_ -= finishNowLayer::kSecondsPerVideo;
    } else {
        breedingLength_ = 0;
        // Set to the present and not to 0, which isBreeding would take for no breeding at all; the
        // next tick then finds it and collects the result.
        finishDate_ = now();
    }
    assignCarToBreedToManager();
}

void BreedingWindow::speedUp() {
    // The breeding may have been collected while the popup was open; then there is nothing left to
    // unlock.
    getCarToBreedFromManager();
    if (!isBreeding())
        return;
    GameManager::get()->logGameEvent("SPEEDUP_BREEDING");
    breedingIsFinish();
}

// The result

void BreedingWindow::breedingIsFinish() {
    cancelNotification(); // It may have ended early.
    const int result = currentCombination_.getInt(kResult);
    catalogue().unlockCarIndex(result); // It may have been the last pair: then there is nobody left to choose.
    resetBreeding();
    showResult(result);
    // Captures the number alone, so the reveal doesn't depend on this window still being there.
    gxPerformTaskOnMainThread([result] { reveal(result); });
}

void BreedingWindow::resetBreeding() {
    unschedule(&BreedingWindow::computeRemainingTime);
    // Zeros stand for "no breeding" in isBreeding, isWorthAVisit and followCatalogue.
    // currentCombination_ keeps its old value until the next payment replaces it.
    leftBreedCar_ = rightBreedCar_ = 0;
    finishDate_ = startDate_ = breedingLength_ = 0;
    // Stored before the picture is reset, because the slots, the hint and the tip ask
    // isEveryPairBred, which reads the catalogue.
    assignCarToBreedToManager();
    resetInterface();
}
