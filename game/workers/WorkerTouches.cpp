/*
 * Turns touches on a worker into taps, drags and drops, and draws the captions that answer them.
 * onTouchBegan claims the touch for one worker at a time through the manager, and both ways of
 * ending it give up that claim. In between, curState_ and isDragged_ decide the outcome: a drag
 * ends in dropOnGround, while a tap makes him wave, feeds him or opens his details. His state may
 * change while the finger is down, so the later steps check it again.
 */
#include "workers/Worker.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "products/Car.h"
#include "scene/GxTouchDispatcher.h"
#include "ui/Flourishes.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"
#include "workers/WorkerDetails.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

/// Dropped nearer to a product than this, he works on it.
constexpr float kJoiningDistance = 50;
// He returns to his idle walk after this time.
constexpr float kSecondsOfWaving = 1.8f;

bool isHit(const WorkerFigure& figure, const GxTouch& touch) {
    const auto isOn = [&touch](const GxSprite* part) { return GxSpriteExt::doStandardCheck(part, touch); };
    return isOn(figure.body) || isOn(figure.bubble) || isOn(figure.hammer.sprite);
}

/// The x that is nearest to him of all that the window shows of the floor.
float nearestInView(const Worker& worker) {
    const float x = worker.getPosition().x;
    const GxNode* floor = worker.getParent();
    if (!floor)
        return x;
    // The window's edges are converted to the floor's coordinates, because his position is
    // measured there and the floor can be scrolled.
    const float left = floor->convertToNodeSpace({0, 0}).x;
    const float right = floor->convertToNodeSpace({screenSize().width, 0}).x;
    return std::clamp(x, left, right);
}

// The action is handed to the button's press and not called directly, so he may be in another
// state by the time it runs.
void press(Worker* worker, void (Worker::*then)()) {
    GxSpriteExt::validateButton(worker->getWorkerSprite(), worker, then, 0.1f, 0.9f);
}

} // namespace

bool Worker::onTouchBegan(const GxTouch& touch) {
    WorkerManager* manager = WorkerManager::get();
    // Refuses the touch while a window is open or another worker holds it.
    if (!GuiInfo::isOnGuiLevel(0) || manager->getWorkerClicked() || !isHit(*figure_, touch))
        return false;

    // Looks for a hungry worker under the same finger. Resting ones don't count.
    const auto isOnHungryWorker = [&touch] {
        for (const Worker* other : GxForeach<Worker>(Player::get()->getWorkerPool())) {
            if (other->curState_ == kHungry && !other->isRest_ && isHit(*other->figure_, touch))
                return true;
        }
        return false;
    };
    switch (curState_) {
    case kIdle:
        if (isOnHungryWorker())
            return false; // Who only strolls by isn't meant.
        displayName();
        standStill();
        break;
    case kHungry:
    case kWorking:
    case kClicked:
    case kDropped:
        break;
    // In other states, such as eating, he takes no touch at all.
    default:
        return false;
    }
    manager->setWorkerClicked(this);
    ownsTouch_ = true;
    return true;
}

void Worker::onTouchMoved(const GxTouch& touch) {
    // Checked at every move, as he may have begun to eat since the touch started. Battle workers
    // can't be dragged.
    if (!GxTouchDispatcher::get()->isDrag() || curState_ == kHungry || curState_ == kEating || isBattleWorker_)
        return;
    isDragged_ = true;
    if (curState_ != kInTheAir)
        pickUp();
    Player::get()->setInManipulation(true);
    const GxPoint step = touch.getDelta() / 2; // The floor is drawn at twice his scale.
    // He tilts with the speed of the finger: a move of 8 gives a step of 4 and a tilt of 20
    // degrees.
    setRotation(5 * step.x);
    setPosition(getPosition() + step);
}

void Worker::pickUp() {
    // He leaves his work before his state changes to being in the air.
    if (workingTarget_)
        stopWorking();
    standStill();
    figure_->shadow->setScale(0);
    figure_->body->removeChildByTag(CustomerManager::kBubbleTag);
    curState_ = kInTheAir;
    animateNowAndEvery(0.25f);
}

void Worker::onTouchEnded(const GxTouch& touch) {
    Player* player = Player::get();
    // The claim is given up before any branch, so that no outcome keeps other workers from being
    // touched.
    WorkerManager::get()->setWorkerClicked(nullptr);
    ownsTouch_ = false;
    if (isDragged_ || curState_ == kInTheAir) {
        dropOnGround();
        return;
    }
    player->setInManipulation(false);
    const bool isTapped = GuiInfo::isOnGuiLevel(0) && isHit(*figure_, touch);
    if (curState_ == kIdle) {
        // onTouchBegan made him stand still, so a finger that slid off him must set him walking
        // again.
        isTapped ? press(this, &Worker::stateIsClicked) : setIdleSequence();
    } else if (!isTapped) {
        return;
    } else if (curState_ == kHungry) {
        // He eats only if the donut could be paid for.
        if (player->substractDonuts(1)) {
            GxAudio::get()->playEffect("click.mp3");
            makeWorkerEat();
        }
    } else if ((curState_ == kClicked || curState_ == kWorking) && !player->isRunningTutorial()) {
        GxAudio::get()->playEffect("clickArrow.mp3");
        press(this, &Worker::validateDisplayDetails);
    }
}

void Worker::onTouchCancelled(const GxTouch&) {
    WorkerManager::get()->setWorkerClicked(nullptr);
    ownsTouch_ = false;
    // An idle worker is included because the touch made him stand still; the drop ends by setting
    // him walking again.
    if (isDragged_ || curState_ == kInTheAir || curState_ == kIdle)
        dropOnGround();
}

void Worker::checkIfNeedToDropAfterResumeActive() {
    // For a drag that was still under way when the game was interrupted.
    if (curState_ == kInTheAir && isDragged_)
        dropOnGround();
}

void Worker::dropOnGround() {
    // The drag is ended before the state is checked, so that this much happens even if he has been
    // called away.
    isDragged_ = false;
    Player::get()->setInManipulation(false);
    setRotation(0);
    // He may have been called to work, or knocked down, while the finger was on him.
    if (curState_ != kInTheAir && curState_ != kIdle)
        return;
    // Must come before the state changes, since findProductToJoin accepts only a worker in the
    // air.
    Car* product = isRunning() ? findProductToJoin() : nullptr;
    curState_ = kDropped;
    setOrbitAngle(0);
    // He lands within the visible part of the floor, at a slightly random depth, so that dropped
    // workers don't line up.
    const GxPoint landing(nearestInView(*this), randomBetween(-55, -35));
    runAction(GxSequence::create(
        {GxEase::bounceOut(GxMoveTo::create(0.8f, landing)), GxCallFunc::create(this, &Worker::setIdleSequence)}));
    GxAudio::get()->playEffect("humanFall.mp3");
    if (product) {
        GxAudio::get()->playEffect("humanOkay.mp3");
        // Comes after the fall has been started, so joining the product has the last word on what
        // he does.
        product->validateClick(this);
    }
}

Car* Worker::findProductToJoin() const {
    if (curState_ != kInTheAir)
        return nullptr;
    // Takes the first product in the list that is near enough and accepts him, not the nearest
    // one.
    for (Car* product : GxForeach<Car>(Player::get()->getCarArray())) {
        const GxNode* place = product->getMasterNode();
        if (place && distanceToNode(place) < kJoiningDistance && product->takesWorkers() && canGoToCar(product))
            return product;
    }
    return nullptr;
}

void Worker::stateIsClicked() {
    if (curState_ != kIdle) // Called to work during the press.
        return;
    curState_ = kClicked;
    standStill();
    figure_->wave();
    gxAfter(this, kSecondsOfWaving, &Worker::setIdleSequence);
}

void Worker::validateDisplayDetails() {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    // He is paused only if the window was really created; without the factory nothing happens.
    if (WorkerDetails* window = factory ? WorkerDetails::create(this) : nullptr) {
        factory->addChildBellowInterface(window);
        pauseSchedulerAndActions();
    }
}

void Worker::displayName() {
    playSound(gxFormat("workerClick%d.mp3", randomTake(8)));
    // Undoes any turn of the figure, so that he faces the player while he speaks.
    setOrbitAngle(0);
    const RHArray tips = RHDict(WorkerManager::get()->getAllWorkerData()).getLocalizedArray("tips");
    if (tips.count() > 0) {
        const GxString* tip = tips.getLocalizedStringAt(static_cast<int>(gxRandomBelow(tips.count())));
        // Removes the old bubble first, so that repeated taps don't stack them.
        figure_->body->removeChildByTag(CustomerManager::kBubbleTag);
        // The name is escaped because the bubble reads colour codes in its text, and a name must
        // not be taken for one.
        say(StringUtils::format1arg(tip->getText(), escapeColoredLabelCodes(record().getLocalizedString("name"))));
    }
    displayLevel();
}

void Worker::say(const std::string& text) {
    GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(text, figure_->body);
    if (!bubble)
        return;
    // The bubble hangs on his body and would grow with him: for a worker of scale 2 its own scale
    // is halved, which cancels that out.
    bubble->setScale(bubble->getScale() / getScale());
    if (getScale() > 1)
        bubble->setZOrder(10); // Or the giant's helmet would hide it.
}

void Worker::displayLevel() {
    const std::string text = gxFormat("%s %d", GxLocalize("lbl_worker_level_short").c_str(), curLevel_);
    // Shown for 1.6 seconds in all, fades included, and then removes itself.
    addEdgedLabel(figure_->body, text, 10, ofParent(0.5f, 0) + GxPoint(0, -5))
        .anchor(0.5f, 1)
        .scale(0.5f)
        .color({255, 180, 60})
        .run(GxSequence::create(
            {GxFadeIn::create(0.3f), GxDelay::create(1), GxFadeOut::create(0.3f), GxRemoveSelf::create()}));
}

void Worker::displayRemainingStamina() {
    Player* player = Player::get();
    GxSprite* bar =
        player->getProgressBarWitdh(30, 5, {255, 255, 255, 255}, {255, 0, 128, 255}, {255, 128, 222, 255}, {0, 1});
    // The bar takes a fraction: 30 of 120 is 0.25. A full stamina of 0 gives an empty bar instead
    // of a division by zero.
    player->updateBarPercentage(bar, stats_.stamina > 0 ? stamina_ / static_cast<float>(stats_.stamina) : 0, 0);
    addAt(figure_->body.data(), bar, ofParent(0.5f, 0) + GxPoint(0, -10))
        .run(GxSequence::create({GxDelay::create(2), GxRemoveSelf::create()}));
}
