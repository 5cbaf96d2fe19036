/*
 * Moves and animates a worker: his idle stroll, the throw that brings him in, his turns and the
 * beat that changes his pose. setIdleSequence is where the throw ends; it stops whatever was
 * running, checks his stamina and starts the beat and an endless walk. The beat runs under its own
 * tag, so it can be replaced without touching the walk. On each beat updateAnim poses the figure
 * from the current state, direction and phase.
 */
#include "workers/Worker.h"

#include "actions/GxActions.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxParticleEffects.h"
#include "player/Player.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerRules.h"

namespace {

/// After a longer break the limbs wait for one beat.
constexpr double kLongestBeat = 0.6;
constexpr int kDustPercent = 25;
// A target can have a part that shakes under the blows: a child of a child.
constexpr int kShakenHolderTag = 900;
constexpr int kShakenPartTag = 777;

void shakeUnderBlow(const GxNode* target) {
    // A target without the holder or without the part just doesn't shake.
    const GxNode* holder = target ? target->getChildByTag(kShakenHolderTag) : nullptr;
    if (GxNode* part = holder ? holder->getChildByTag(kShakenPartTag) : nullptr)
        Player::get()->shakeSprite(part, 1, 0.3f, 0.05f);
}

} // namespace

void Worker::standStill() {
    // Has to be read before stopAllActions, which ends the resizing too. An interrupted resize is
    // then started again, so he isn't left at a size in between.
    const bool wasResizing = getActionByTag(kResizeTag);
    stopAllActions();
    // A turn stopped halfway would otherwise leave him tilted.
    setOrbitAngle(0);
    if (wasResizing)
        resize();
}

void Worker::animateEvery(float seconds) {
    // Without this a second timer would run beside the first and double the beat.
    stopActionByTag(kAnimationTag);
    runAction(GxRepeatForever::create(
                  GxSequence::create({GxDelay::create(seconds), GxCallFunc::create(this, &Worker::updateAnim)})),
              kAnimationTag);
}

void Worker::animateNowAndEvery(float seconds) {
    stopActionByTag(kAnimationTag);
    // The pose changes at once and the wait follows; animateEvery waits first.
    runAction(GxRepeatForever::create(
                  GxSequence::create({GxCallFunc::create(this, &Worker::updateAnim), GxDelay::create(seconds)})),
              kAnimationTag);
}

GxAction* Worker::soundAction(const std::string& file) {
    return GxCallLambda::create([this, file] { playSound(file); });
}

void Worker::setIdleSequence() {
    saveStamina();
    standStill();
    figure_->body->setRotation(0);
    figure_->shadow->setScale(1);
    figure_->putAwayHammer();
    // A worker without stamina becomes hungry a moment later, and the return keeps the idle state
    // and the walk from being set up.
    if (!(stamina_ > 0)) {
        gxAfter(this, 0.05f, &Worker::makeWorkerHungry);
        return;
    }
    leaveTarget();
    idle_ = true;
    isDragged_ = false;
    curState_ = kIdle;
    animateNowAndEvery(0.5f);
    setDirectionRight();

    float stroll = randomBetween(60, 160);
    // Near the last room he takes only a short walk. At x 900, with the last room at 1000, a
    // stroll of 120 would end at 1020 and is cut to 20.
    if (getPosition().x + stroll > static_cast<float>(Player::get()->getLastRoomX()))
        stroll = 20;
    const float seconds = randomBetween(4, 10);
    const float pause = randomBetween(0.4f, 1.4f);
    // Both moves cover the same distance and there are two turns, so each round ends where it
    // began, facing right, and he doesn't drift.
    runAction(GxRepeatForever::create(GxSequence::create(
        {GxMoveBy::create(seconds, {stroll, 0}), GxDelay::create(pause), GxCallFunc::create(this, &Worker::flipX),
         GxMoveBy::create(seconds, {-stroll, 0}), GxCallFunc::create(this, &Worker::makeWorkerStopWalking),
         GxDelay::create(pause), GxCallFunc::create(this, &Worker::flipX)})));
}

void Worker::updateAnim() {
    // Alternates between 1 and 2; a start value of 0 leads to 1.
    animationPhase_ = animationPhase_ % 2 + 1;
    // The exchange stores the new time even when the method returns here, so a late beat is
    // skipped once and the next one is measured from it.
    if (age_ - std::exchange(lastAnimationTime_, age_) > kLongestBeat)
        return;
    figure_->pose(curState_, direction_, animationPhase_);
    if (curState_ != kWorking)
        return;
    shakeUnderBlow(workingTarget_);
    if (withChance(kDustPercent))
        spawnCloud();
}

void Worker::MakeWorkerThrow(GxPoint landing, float) {
    curState_ = kInTheAir;
    animateNowAndEvery(0.25f);
    setRotation(0);
    // Hides the shadow during the flight; setIdleSequence sets it back to 1.
    figure_->shadow->setScale(0);
    runAction(
        GxSequence::create({GxJumpTo::create(0.8f, landing - GxPoint(50, 0), 60, 1),
                            GxJumpTo::create(0.5f, landing - GxPoint(20, 0), 30, 1), soundAction("yeepee.mp3"),
                            GxJumpTo::create(0.3f, landing, 10, 1), GxEase::out(GxMoveBy::create(0.5f, {18, 0}), 2),
                            GxCallFunc::create(this, &Worker::setIdleSequence)}));
    GxParticleSystem* trail = GxParticleSparklesTrail::create(100);
    trail->setBlendAdditive(true);
    figure_->body->addChild(trail, 10);
}

void Worker::flipX() {
    runAction(GxOrbit::create(0.3f, 80, -80));
    playSound("turningDoorLockCalm.mp3");
    figure_->setFlipped(!figure_->isFlipped());
    // Must change together with the figure's flip, because updateAnim passes it to the pose.
    direction_ = figure_->isFlipped();
}

void Worker::setDirectionRight() {
    // flipX toggles, so it may run only when he faces the other way. He makes no turn and no sound
    // if he is already right.
    if (figure_->isFlipped())
        flipX();
}

void Worker::setDirectionLeft() {
    if (!figure_->isFlipped())
        flipX();
}

void Worker::makeWorkerStopWalking() {
    figure_->straightenLegs();
}
