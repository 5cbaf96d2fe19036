/*
 * Takes a worker from exhaustion through his meal and back to his duties. Going hungry lays him
 * down and, unless he is a battle worker, puts an alert in the player's pool and shows his bubble.
 * Feeding him removes the alert and refills his stamina; the meal itself is a timed sequence that
 * runs only if `curState_` is `kHungry`.
 */
#include "workers/Worker.h"

#include "actions/GxActions.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "factory/JumpingText.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerRules.h"

namespace {

constexpr float kSecondsOfMeal = 1;

void offerDonutTutorial() {
    const Player* player = Player::get();
    if (player->getMainGameLayer() && !player->isTutorialFinished("donuts"))
        player->getMainGameLayer()->tutorialDonuts();
}

} // namespace

void Worker::makeWorkerHungry() {
    if (!isBattleWorker_)
        saveStamina();
    // A second call while he is hungry must not add another alert or lay him down again; his
    // stamina has been saved by then.
    if (curState_ == kHungry)
        return;
    curState_ = kHungry;
    standStill();
    figure_->lieDown();
    animateEvery(0.2f);
    Player::get()->setShallSaveWorkerData(true);
    if (isBattleWorker_) {
        knockOut();
        return;
    }
    offerDonutTutorial();
    setDonutAlert();
    makeBubbleAppear();
    runAction(GxMoveTo::create(0.3f, {getPosition().x + randomBetween(0, 40), randomBetween(-55, -45)}));
}

void Worker::makeBubbleAppear() {
    figure_->bubble->setScale(1);
    // Stopping first keeps repeated calls from piling up endless jumps.
    figure_->bubble->stopAllActions();
    figure_->bubble->runAction(
        GxRepeatForever::create(GxSequence::create({GxJumpBy::create(0.5f, {0, 0}, 10, 2), GxDelay::create(1)})));
}

void Worker::setDonutAlert() {
    // Where the camera has him in the middle; the floor is drawn at twice his scale.
    const float parentX = getParent() ? getParent()->getPosition().x : 0;
    const RHDict alert = RHDict::create();
    // With the screen's middle at 240, a worker at x = 100 and his parent at 20, this gives 240 -
    // 220 = 20.
    alert.setPoint("alertPosition", ofScreen(0.5f, 0.5f) - GxPoint(2 * getPosition().x + parentX, 0));
    alert.setNode("sender", this);
    Player::get()->getDonutAlertPool()->addObject(alert.data());
}

void Worker::removeDonutAlerts() {
    GxArray* alerts = Player::get()->getDonutAlertPool();
    for (GxDictionary* alert : GxForeach<GxDictionary>(alerts)) {
        // The alert is recognised by the worker it was made for, so those of others stay.
        if (alert->objectForKey("sender") == this)
            alerts->removeObject(alert);
    }
}

void Worker::makeWorkerEat() {
    // Holds the worker until the end, so that dropping the alerts that refer to him can't destroy
    // him halfway.
    const GxPointer<Worker> keptAlive = this;
    removeDonutAlerts();
    if (MainGameLayer* factory = Player::get()->getMainGameLayer(); factory && factory->isWaitingWorkerToBeFed())
        gxAfter(factory, 1.5f, &MainGameLayer::tutorialWorkerHasBeenFeed);
    if (curState_ == kHungry)
        eatDonut();
    Player::get()->setShallSaveWorkerData(true);
    initStamina();
}

void Worker::eatDonut() {
    // Set before anything else, so feeding him again during the meal doesn't start a second one.
    curState_ = kEating;
    gainXp(1);
    playSound("casinoPositiveSound.mp3");
    if (!isBattleWorker_)
        addChild(JumpingText::createWithTextDelayed("- 1", "donutSymbol.png", {0, 0}, 0));

    figure_->getUpToEat(kSecondsOfMeal);
    standStill();
    animateEvery(0.2f);
    // The delay equals the time the donuts stay in his hand, so he leaves off eating just as they
    // vanish.
    runAction(
        GxSequence::create({GxDelay::create(kSecondsOfMeal), GxCallLambda::create([this] { switchState(kLeaving); }),
                            soundAction("yeepee.mp3"), GxJumpBy::create(0.6f, {randomBetween(-30, 30), 0}, 50, 1),
                            GxCallFunc::create(this, isBattleWorker_ ? &Worker::restoreAllPositionAfterBattleDied
                                                                     : &Worker::setIdleSequence)}));
}
