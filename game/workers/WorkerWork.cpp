/*
 * Sends a worker to a car, a chest, a building site or an opposing worker, lets him work there and
 * brings him back to the floor. goToCar stores the target, joins its pool if it has one, and runs
 * an action sequence that ends in switchState(kWorking), which calls startWorking. From then on
 * repeating actions move him about and report points to the target, while workOnCar drains his
 * stamina and ends the job once it falls below zero. stopWorking and cancelWorking both go through
 * jumpToFloor, which drops the target before he hops down.
 */
#include "workers/Worker.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/RHArray.h"
#include "factory/TreasureChest.h"
#include "player/Player.h"
#include "products/Car.h"
#include "research/ResearchManager.h"
#include "shops/CommercialEmptyLot.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kTopOfFloor = -35;
constexpr float kFallingSpeed = 300;
constexpr int kCallOutPercent = 20;
constexpr int kAskForBoostPercent = 20;
constexpr int kChargeClouds = 20;
/// For one, two, and three or more working points.
constexpr const char* kHitSounds[] = {"bellDing.mp3", "drumHit.mp3", "sirenHit.mp3"};

// A null target gives null, as does one of another kind, so callers can try the kinds in turn. The
// dynamic cast also crosses from GxNode to a separate interface such as
// DisplayWorkingPointInterface.
template <class Kind>
Kind* as(GxNode* target) {
    return dynamic_cast<Kind*>(target);
}

GxArray* workerPoolOf(GxNode* target) {
    if (auto* product = as<Car>(target))
        return product->getCarWorkerPool();
    if (auto* site = as<CommercialEmptyLot>(target))
        return site->getCarWorkerPool();
    auto* chest = as<TreasureChest>(target);
    return chest ? chest->getCarWorkerPool() : nullptr;
}

/// Beside it, so that it can be seen.
GxPoint spotAtChest(const GxNode& chest, float rise) {
    // The 18 is added away from the middle: 14 becomes 32 and -3 becomes -21, so he lands 18 to 32
    // to either side.
    const float x = randomBetween(-14, 14);
    return chest.getPosition() + GxPoint(x + std::copysign(18.0f, x), rise);
}

/// Left of "Finish now". The street is drawn at twice the workers' scale.
GxPoint spotOnSite(const GxNode& site) {
    const GxPoint position = site.getPosition();
    return {position.x / 2 - 243 + gxRandomBelow(55), position.y + randomBetween(10, 20)};
}

void askForBoost(Worker& worker) {
    const RHArray sentences = RHDict(WorkerManager::get()->getAllWorkerData()).getLocalizedArray("boostMeSentence");
    if (sentences.count() == 0)
        return;
    const GxString* sentence = sentences.getLocalizedStringAt(static_cast<int>(gxRandomBelow(sentences.count())));
    worker.say(sentence->getText());
    worker.playSound(gxFormat("workerClick%d.mp3", randomTake(8)));
}

} // namespace

// A car must have stopped moving, have a free place under the researched limit and not count him
// among its crew yet; a site checks just the limit. A target that is neither is accepted as soon
// as the worker is free. goToCar does not repeat these tests, so they belong before it.
bool Worker::canGoToCar(GxNode* target) const {
    const bool isFree = curState_ == kIdle || curState_ == kLeaving || curState_ == kClicked || curState_ == kInTheAir;
    if (!isFree || isRest_)
        return false;
    const ResearchManager* research = ResearchManager::get();
    if (auto* product = as<Car>(target)) {
        const RHArray crew = Player::get()->getWorkerWorkingOnId(product);
        return crew.count() < research->getMaxWorkerPerCar() && !crew.containsObject(this) &&
               product->getIsFinishMoving();
    }
    if (auto* site = as<CommercialEmptyLot>(target))
        return RHArray(Player::get()->getWorkerWorkingOnId(site)).count() < research->getMaxWorkerPerBuilding();
    return true;
}

void Worker::goToCar(GxNode* target, float power) {
    // Holds a reference until the method returns, in case one of the steps drops the last other
    // one.
    const GxPointer<Worker> keptAlive = this;
    standStill();
    if (withChance(kCallOutPercent))
        playSound(gxFormat("workerComing%d.mp3", randomTake(5)));

    workingTarget_ = target;
    // Chests and sites keep him listed after he leaves, so without the second test a return visit
    // would list him twice.
    if (const RHArray pool = workerPoolOf(target); !pool.isNull() && !pool.containsObject(this))
        pool.addObject(this);
    if (const auto* product = as<Car>(target))
        currentWorkingCar_ = product->getCarToBuild();
    const bool attacks = as<Worker>(target);
    if (attacks) {
        attackPower_ = power;
        addRunningCloud(kChargeClouds);
    }
    idle_ = false;
    curState_ = kGoing;

    // Computed once and kept, because chest and site spots are random and the turn, the walk and
    // the last hop must agree. It also has to come before the turn: for an opponent,
    // landingPointOn picks the side by the way he faces now.
    const GxPoint landing = landingPointOn(target);
    landing.x <= getPosition().x ? setDirectionLeft() : setDirectionRight();
    // A negative factor or speed counts as 0, which leaves the plain walking ratio as the slowest
    // pace. A distance of 300 at a combined speed of 100 takes 3 seconds, or 1.5 for an attacker.
    const float ownSpeed = std::max(0.0f, static_cast<float>(stats_.speed) *
                                              TargetFactors::forTarget(model(), target, currentWorkingCar_).speed);
    const float seconds = (landing - getPosition()).length() / (workerWalkingPixelRatio_ + ownSpeed);
    // Called in the air or on a dinosaur's back, he comes down first.
    const float fall = attacks ? 0 : std::max(0.0f, getPosition().y - kTopOfFloor);
    const auto stand = [this, attacks] {
        if (!attacks)
            figure_->shadow->setScale(1);
    };
    // An attacker heads straight for a point 20 left of his landing spot. The others first drop to
    // the floor, 120 in 0.4 seconds from a height of 85, and walk level to 20 right of the spot;
    // the hop covers the rest.
    GxAction* walk = attacks ? GxMoveTo::create(seconds / 2, landing - GxPoint(20, 0))
                             : GxMoveTo::create(seconds, {landing.x + 20, getPosition().y - fall});
    // Work begins in the last step, so no points are reported on the way. The hop shortens with
    // his speed: 0.4 seconds at 0, 0.2 at 100.
    runAction(GxSequence::create({GxEase::in(GxMoveBy::create(fall / kFallingSpeed, {0, -fall}), 2),
                                  GxCallLambda::create(stand), GxEase::in(walk, 1.2f), soundAction("jumpSound.mp3"),
                                  GxJumpTo::create(0.4f / (ownSpeed / 100 + 1), landing, 20, 2),
                                  GxCallFunc::create(this, &Worker::spawnCloud),
                                  GxCallLambda::create([this] { switchState(kWorking); })}));
    animateEvery(0.2f);
}

GxPoint Worker::landingPointOn(GxNode* target) const {
    if (auto* product = as<Car>(target))
        return product->getWorkingPosition();
    if (as<TreasureChest>(target))
        return spotAtChest(*target, 5);
    if (as<CommercialEmptyLot>(target))
        return spotOnSite(*target);
    if (as<Worker>(target))
        return target->getPosition() + GxPoint(figure_->isFlipped() ? 50 : -40, 0);
    return {};
}

// Compares interface pointers, since the interface part of an object may have another address than
// its GxNode part.
bool Worker::belongsToSender(const DisplayWorkingPointInterface* receiver) const {
    return as<DisplayWorkingPointInterface>(workingTarget_) == receiver;
}

void Worker::switchState(int state) {
    setOrbitAngle(0);
    curState_ = state;
    if (state == kLeaving)
        figure_->cheer();
    else if (state == kWorking)
        startWorking();
}

// Expects workingTarget_ to be set. The actions started here repeat without end, until something
// such as jumpToFloor interrupts them.
void Worker::startWorking() {
    figure_->takeOutHammer();
    animateEvery(0.4f);
    // One round takes 7 seconds and flips him twice, so he ends it facing as he began. The jump
    // runs as an action of its own during the 4 second wait.
    runAction(
        GxRepeatForever::create(GxSequence::create({GxDelay::create(3), GxCallFunc::create(this, &Worker::flipX),
                                                    GxCallFunc::create(this, &Worker::jumpInsideSender),
                                                    GxDelay::create(4), GxCallFunc::create(this, &Worker::flipX)})));

    // The call comes before the delay, so the first points appear on arrival and not a second
    // later.
    if (as<DisplayWorkingPointInterface>(workingTarget_))
        runAction(GxRepeatForever::create(GxSequence::create(
            {GxCallFunc::create(this, &Worker::callDisplayMinusWorkingPointForCar), GxDelay::create(1)})));
    if (auto* product = as<Car>(workingTarget_); product && !product->getWorkHasStarted())
        product->workerHasStarted();
    // The opponent may be gone after the delay; the weak reference then skips the blow.
    if (auto* opponent = as<Worker>(workingTarget_))
        gxAfter(this, 0.1f, [this, defender = GxWeakRef<Worker>(opponent)] {
            if (defender)
                defender->displayMinusStaminaPoint(this);
        });
}

// Takes the stamina for the elapsed seconds, but returns a rate per second that is not scaled by
// them. The factors are read first because stopWorking clears the target and the car they depend
// on.
float Worker::workOnCar(float seconds) {
    const TargetFactors factors = TargetFactors::forTarget(model(), workingTarget_, currentWorkingCar_);
    // With 60 seconds to the minute, 120 wp, a work factor of 1.5 and an endurance of 2 cost 1.5
    // stamina in one second.
    stamina_ -= static_cast<float>(stats_.wp) * factors.work * seconds / kSecondsPerMinute / factors.endurance;
    // stopWorking has to come before the worker turns hungry: in the state kHungry, jumpToFloor
    // returns without moving him.
    if (stamina_ < 0) {
        stopWorking();
        playSound("hungryWorker.mp3");
        makeWorkerHungry();
    }
    return getPointsPerSecond(factors.work);
}

float Worker::getPointsPerSecond(float factor) const {
    // Fractions are dropped before the factor applies: 150 wp at 60 seconds to the minute give 2
    // points, not 2.5.
    const int wholePoints = stats_.wp / kSecondsPerMinute;
    return static_cast<float>(wholePoints) * factor;
}

void Worker::callDisplayMinusWorkingPointForCar() {
    auto* receiver = as<DisplayWorkingPointInterface>(workingTarget_);
    if (!receiver)
        return;
    if (const auto* product = as<Car>(workingTarget_))
        currentWorkingCar_ = product->getCarToBuild();
    const TargetFactors factors = TargetFactors::forTarget(model(), workingTarget_, currentWorkingCar_);
    if (factors.isStrong && as<TreasureChest>(workingTarget_))
        gxLog("CHEST BONUS");
    // Scaled back to a minute from whole points, so 150 wp at factor 1 are reported as 120.
    receiver->displayMinusWorkingPoint(gxSaturatedInt(getPointsPerSecond(factors.work) * kSecondsPerMinute), this);
}

void Worker::jumpInsideSender() {
    // Stays the goal if the target is of none of these kinds, and he then hops on the spot.
    GxPoint spot = getPosition();
    if (auto* product = as<Car>(workingTarget_)) {
        spot = product->getJumpWorkingPosition();
    } else if (as<TreasureChest>(workingTarget_)) {
        spot = spotAtChest(*workingTarget_, -1);
    } else if (as<Worker>(workingTarget_)) {
        spot = battlePosition_;
    } else if (as<CommercialEmptyLot>(workingTarget_)) {
        spot = spotOnSite(*workingTarget_);
        if (withChance(kAskForBoostPercent) && workerModificator_->isEmpty())
            askForBoost(*this);
    }
    runAction(GxSequence::create({soundAction("jumpSound.mp3"), GxJumpTo::create(1, spot, 5, 1)}));
}

void Worker::playHitSoundForWp(int wp, float progress) const {
    // The cap keeps the index inside the table: 300 wp make 5 points, cut to 3, for the last
    // sound. Below one whole point nothing is played.
    const int points = std::min<int>(wp / kSecondsPerMinute, std::size(kHitSounds));
    if (const float nearness = isOnScreen(); nearness > 0 && points > 0)
        GxAudio::get()->playEffect(kHitSounds[points - 1], false, progress + 0.5f, 0.5f, nearness);
}

void Worker::stopWorking() {
    currentWorkingCar_ = 0;
    jumpToFloor(0.5f, 10, 2);
    figure_->joltHelmet();
}

// The milder exit: a single low hop, with no jolt to the helmet and currentWorkingCar_ left as it
// is.
void Worker::cancelWorking() {
    jumpToFloor(0.2f, 4, 1);
}

void Worker::jumpToFloor(float seconds, float height, int jumps) {
    const GxPointer<Worker> keptAlive = this;
    // Comes before the early return, so a hungry or resting worker gives up his target too.
    leaveTarget();
    // Chests and building sites still list those who have dropped out: they stay where they are.
    if (curState_ == kHungry || isRest_)
        return;
    curState_ = kLeaving;
    standStill();
    const GxPoint floor{getPosition().x + randomBetween(-20, 20), randomBetween(-55, -45)};
    runAction(GxSequence::create(
        {GxJumpTo::create(seconds, floor, height, jumps), GxCallFunc::create(this, &Worker::setIdleSequence)}));
}

// Only a car's pool is cleared, which frees his place in it for another worker.
void Worker::leaveTarget() {
    if (const auto* product = as<Car>(workingTarget_))
        RHArray(product->getCarWorkerPool()).removeObject(this);
    workingTarget_ = nullptr;
}

float Worker::calculateSpeedFactorForCar(Car* car) const {
    return TargetFactors::forProduct(model(), car->getCarToBuild(), TargetFactors::kAllFields).speed;
}

float Worker::calculateSpeedFactorOfMovingToChest() const {
    return TargetFactors::forChest(model(), TargetFactors::kAllFields).speed;
}

// Adds the walking ratio, the speed times the factor, and the bonus: 60 + 80 * 1.5 + 20 = 200, so
// a node 300 away takes 1.5 seconds.
float Worker::calculateTimeToReachNode(GxNode* node, float speedFactor) const {
    return distanceToNode(node) / (workerWalkingPixelRatio_ + static_cast<float>(stats_.speed) * speedFactor +
                                   static_cast<float>(bonus_.speed));
}

// Straight-line distance, meaningful while both positions are in the same parent's coordinates.
float Worker::distanceToNode(const GxNode* node) const {
    return (node->getPosition() - getPosition()).length();
}
