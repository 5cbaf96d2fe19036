/*
 * Runs a race of dinosaurs on top of the base race, from loading the racers to the result dialog.
 * The base class drives the steps, and these overrides supply RacingDino objects as its cars and
 * add scenery, display and pause around it. The pause and the result dialogs get their choices as
 * callbacks that lead back into this object. isPaused_ stops the frame update, and the opponent
 * may be absent, so code that treats both racers alike tests each reference first.
 */
#include "dino/racing/DinoDragRacing.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "dino/racing/DragRacingPause.h"
#include "dino/racing/DragRacingResult.h"
#include "dino/racing/RacingDino.h"
#include "dino/scene/DinoSky.h"
#include "ext/GxLocalize.h"
#include "ui/Button.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr int kDialogZ = 100;

/// The top speed is in the unit that the race has shown.
PlayerResultParam describe(const RacingDino& dino, const std::string& name, double seconds, bool isWinner) {
    // The measured speed counts as miles per hour. Dividing it by the miles in one unit turns it
    // back into the other unit: if 1 converts to 0.62, a speed of 62 becomes 100.
    const bool inMiles = GxLocalize("lbl_drag_racing_speed_unit") == "MPH";
    const float topSpeed = dino.getMeasuredMaxSpeed() / (inMiles ? 1 : RacingDino::convertToMPHSpeed(1));
    return {seconds, dino.getCarIndex(), gxSaturatedInt(topSpeed), name, isWinner};
}

} // namespace

bool DinoDragRacing::init() {
    initRace(DinoSky::create());
    showNearSegments();
    return true;
}

SimpleCar* DinoDragRacing::createSimpleCarWithDict(int carIndex, int color, GxDictionary* rider, bool updatesItself) {
    return RacingDino::createSimpleCarWithDic(carIndex, color, rider, updatesItself);
}

SimpleCar* DinoDragRacing::createSimpleCar(int carIndex, int color, bool updatesItself) {
    return RacingDino::createSimpleCar(carIndex, color, updatesItself, /*singlePicture*/ false);
}

void DinoDragRacing::loadCars() {
    DragRacing::loadCars();
    // This cast is unchecked, so it relies on the overridden factories having made the player's
    // car a RacingDino. The base call must come first, because playerCar_ is read here.
    playerDino_ = static_cast<RacingDino*>(playerCar_.data());
    playerDino_->activateParticles(true);
    displayYouHint();
}

void DinoDragRacing::setCpuCar(SimpleCar* car) {
    DragRacing::setCpuCar(car);
    // A null car or one of another type leaves cpuDino_ empty, which the rest of the class takes
    // as having no dinosaur to race against.
    cpuDino_ = dynamic_cast<RacingDino*>(car);
}

void DinoDragRacing::update(float seconds) {
    if (isPaused_)
        return;
    DragRacing::update(seconds);
    showNearSegments();
    // Updates can't touch the display before drawRacingInterface has made the dashboard.
    if (dashboard_)
        updateDisplay();
    if (playerDino_)
        checkScreenShake();
}

// The pause

void DinoDragRacing::pauseRace() {
    if (!isRacing() || isPaused_)
        return;
    setPaused(true);
    openPauseDialog();
}

void DinoDragRacing::openPauseDialog() {
    PauseParams params;
    if (isStaked())
        params.warning = GxLocalize("lbl_drag_racing_stake_at_risk");
    params.retryEnabled = canRematch_;
    params.onResume = [this] { setPaused(false); };
    params.onRetry = [this] { doRematch(); };
    params.onQuit = [this] { exitDragRacing(); };
    DragRacingPause* dialog = DragRacingPause::create();
    dialog->initWithParams(params);
    addChild(dialog, kDialogZ);
}

/// Behind the chooser a race that has only been paused still waits for its rider.
void DinoDragRacing::declineRematch() {
    isPaused_ ? openPauseDialog() : exitDragRacing();
}

void DinoDragRacing::setPaused(bool paused) {
    isPaused_ = paused;
    holdRacers(paused);
    shiftButton_->setEnabled(!paused);
    for (RacingDino* dino : {playerDino_.data(), cpuDino_.data()}) {
        if (dino)
            paused ? dino->pause() : dino->resume();
    }
}

// The finish

void DinoDragRacing::checkTheWinner() {
    DragRacing::checkTheWinner();
    // Hiding the dashboard doesn't reach the pause button and the speed arrows, because they are
    // children of the race itself, so they are hidden one by one.
    if (dashboard_) {
        hideTachyInterface();
        for (GxNode* control : std::initializer_list<GxNode*>{pauseButton_, speedUpIcon_, speedDownIcon_})
            control->setVisible(false);
    }
    for (RacingDino* dino : {playerDino_.data(), cpuDino_.data()}) {
        if (dino) {
            dino->stopParticles();
            dino->crossFinishLine();
        }
    }
}

/// In the screen's lower corners, beside the buttons: it would cover the result.
GxPoint DinoDragRacing::getLootPlace(const GxNode& title, int index) const {
    // Even indexes go right and odd ones left: on a screen 480 wide, index 0 lands at x 425 and
    // index 1 at x 55, before conversion into the title's space.
    constexpr GxPoint kFromCorner{55, 75};
    const float x = index % 2 == 0 ? screenSize().width - kFromCorner.x : kFromCorner.x;
    return title.convertToNodeSpace({x, kFromCorner.y});
}

void DinoDragRacing::displayEndingInterface() {
    resumeFactory();
    GxAudio::get()->stopMusic();
    bannerPanel_->runAction(GxScaleTo::create(0.2f, 0));

    ResultParams params;
    params.title = GxLocalize(!cpuCar_     ? "lbl_drag_racing_challenge_sent"
                              : playerWon_ ? "lbl_drag_racing_you_win"
                                           : "lbl_drag_racing_you_lose");
    // Without an opponent's car the player counts as the winner, so a challenge that was just sent
    // shows its time in the good colour.
    params.player = describe(*playerDino_, GxLocalize("lbl_drag_racing_you"), raceTime_, playerWon_ || !cpuCar_);
    if (cpuDino_)
        params.opponent = describe(*cpuDino_, opponentName_, opponentTime_, !playerWon_);
    params.retryEnabled = canRematch_;
    params.onRetry = [this] { doRematch(); };
    params.onQuit = [this] { exitDragRacing(); };
    DragRacingResult* dialog = DragRacingResult::create();
    addChild(dialog, kDialogZ);
    // The dialog adds its title while it is being initialised, so the label is fetched for the
    // celebration only after this call.
    dialog->initWithParams(params);
    if (isVictory())
        celebrate(dialog->getTitleLabel(), dialog->getTitleLabel());
}
