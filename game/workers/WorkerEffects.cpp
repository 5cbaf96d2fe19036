/*
 * Shows what happens to a worker on the floor or in battle: smoke, running dust, changes of size
 * and green puffs that bring down neighbors. An item's consequence drives much of it:
 * specialTrigger selects a kind of puff or a scale, and duration tells how long puffs repeat.
 * takeSizeOfEffects derives targetScale_ from the effects in workerModificator_, and resize
 * animates towards it. Tags let later calls find and stop a running resize or puff sequence.
 */
#include "workers/Worker.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "battle/Battle.h"
#include "ext/GxCallLambda.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <map>

namespace {

constexpr int kSmokePercent = 30;
constexpr int kCloudsAtOnce = 3;
/// All but the last few clouds lean forward at first.
constexpr int kUprightClouds = 5;

// The numbers matter: makeAFart replaces kAnyFart by randomTake(3) and passes the result to
// JumpingIcon as a plain int.
enum FartKind { kAnyFart, kCoinFart, kXpFart, kDonutFart };
constexpr int kAnyFartTrigger = 3;
const std::map<int, FartKind> kFartsByTrigger = {
    {kAnyFartTrigger, kAnyFart}, {11, kCoinFart}, {12, kXpFart}, {13, kDonutFart}};
constexpr int kFartsTag = 890;
constexpr float kSecondsBetweenFarts = 6.5f;
constexpr float kFartReach = 50;

GxParticleSystem* createGreenPuff() {
    GxParticleSystem* puff = GxParticleSmokeTrail::create(3);
    puff->settings().startColor.value = {0.2f, 1, 0.2f, 0.1f};
    puff->settings().endColor.value = {0.2f, 1, 0.2f, 0};
    puff->setBlendAdditive(false);
    return puff;
}

void knockDownNeighborsOf(const Worker& culprit) {
    for (Worker* neighbor : roster()) {
        // The reach is exclusive, so a neighbor exactly 50 away is spared, as are those already
        // resting.
        if (neighbor == &culprit || neighbor->getIsRest() || !(culprit.distanceToNode(neighbor) < kFartReach))
            continue;
        GxSpriteExt::makeSpriteBlink(neighbor->getWorkerSprite(), {255, 0, 0}, kGxWhite, 1, 1);
        // A neighbor at work and one still on its way leave their task by different calls, before
        // being made hungry.
        if (neighbor->getCurState() == Worker::kWorking)
            neighbor->stopWorking();
        else if (neighbor->getCurState() == Worker::kGoing)
            neighbor->cancelWorking();
        neighbor->makeWorkerHungry();
    }
}

} // namespace

void Worker::spawnCloud() {
    // A fighter without a battle scene has no floor to put the cloud on, so it gets none.
    GxNode* floor = !isBattleWorker_ ? Player::get()->getRavo()
                    : battleScene_   ? battleScene_->getBattleNode()
                                     : nullptr;
    if (!floor)
        return;
    // The cast gives both branches of the conditional one common type, since each creates a
    // different particle class.
    GxParticleSystem* cloud = withChance(kSmokePercent)
                                  ? static_cast<GxParticleSystem*>(GxParticleSmokeTrail::create(1))
                                  : GxParticleMetalSparkles::create(1);
    addAt(floor, cloud, getPosition() + GxPoint(5, 5)).z(100)->setBlendAdditive(true);
}

// Adds to what is still to come, so a second call during a run prolongs the trail.
void Worker::addRunningCloud(int count) {
    runningClouds_ += count;
    if (runningClouds_ > 0)
        schedule(&Worker::spawnRunningCloud, 0.02f);
}

void Worker::spawnRunningCloud() {
    if (runningClouds_ < 1 || !getParent()) {
        unschedule(&Worker::spawnRunningCloud);
        return;
    }
    // Places the dust at the worker's back, to the right when the figure is flipped, and also
    // gives the direction of the spin.
    const float behind = figure_->isFlipped() ? 10 : -10;
    // Clouds come in threes, so the count can drop below zero: 4 goes to 1, then to -2, and the
    // following tick ends the schedule.
    for (int number = 0; number < kCloudsAtOnce; ++number) {
        const GxPoint place = getPosition() + GxPoint(behind + randomBetween(-2, 2), 5 + randomBetween(-2, 2));
        const float growing = randomBetween(0.1f, 0.4f);
        GxAction* rise = GxEase::exponentialOut(GxMoveBy::create(0.5f, {0, randomBetween(10, 60)}));
        // The cloud removes itself after at most 0.7 seconds, which cuts off the rise and the
        // rotation before their end.
        GxSprite* cloud = addSprite(getParent(), "walkingCloud.png", place)
                              .z(getZOrder() - 1)
                              .scale(0)
                              .flipX(figure_->isFlipped())
                              .run(GxSequence::create({GxScaleTo::create(growing, randomBetween(0.5f, 0.7f)),
                                                       GxScaleTo::create(0.3f, 0), GxRemoveSelf::create()}))
                              .run(GxSequence::create({GxDelay::create(growing), rise}))
                              .run(GxRotateBy::create(1, behind));
        // Tested after counting down: of nine clouds the first three see 8, 7 and 6 and lean, the
        // other six see 5 to 0 and stay upright.
        if (--runningClouds_ > kUprightClouds) {
            cloud->setSkewY(-45);
            cloud->runAction(GxSkewTo::create(0.1f, 0, 0));
        }
    }
}

void Worker::makeGreenFire() {
    figure_->showFlame("workerFire.png");
}

void Worker::resize() {
    // Stops an earlier resize first, so that two actions don't pull the scale to different
    // targets.
    stopActionByTag(kResizeTag);
    const float scale = isBattleWorker_ ? kFighterScale * targetScale_ : targetScale_;
    if (isRest_ || getScale() == scale)
        return;
    // A giant needs a finer picture.
    runAction(GxSequence::create({GxScaleTo::create(2, scale), GxCallFunc::create(this, &Worker::refreshSprite)}),
              kResizeTag);
}

void Worker::applyItemAnimation(GxDictionary* item) {
    Player* player = Player::get();
    Placed(player->makeRayOfLight2ForSprite(figure_->body)).color({255, 0, 255}).scale(0.4f);
    GxSprite* secondRay = player->makeRayOfLight2ForSprite(figure_->body);
    // Turned four degrees further than its own start, so the two rays don't move as one.
    Placed(secondRay).color({255, 128, 0}).scale(0.4f).rotation(secondRay->getRotation() + 4);
    playSound("powerUp.mp3");
    resize();
    GxSpriteExt::makeSpriteBlink(figure_->body, kBrightGreen, kGxWhite, 2, 0.1f);

    const RHDict consequence = workerConsequenceOf(item);
    // A trigger that isn't in the map starts no sequence.
    if (const auto farts = kFartsByTrigger.find(consequence.getInt("specialTrigger")); farts != kFartsByTrigger.end())
        startFartSequence(farts->second, consequence.getInt("duration"));
}

void Worker::startFartSequence(int kind, int seconds) {
    makeAFart(kind);
    // The lambda keeps the kind as given, so kAnyFart draws a new kind on each round.
    GxAction* next = GxSequence::create(
        {GxDelay::create(kSecondsBetweenFarts), GxCallLambda::create([this, kind] { makeAFart(kind); })});
    // The first puff has already happened, so only whole intervals are repeated: 60 seconds give 9
    // more, the last at 58.5.
    figure_->body->runAction(
        GxRepeat::create(next, static_cast<int>(static_cast<float>(seconds) / kSecondsBetweenFarts)), kFartsTag);
}

void Worker::makeAFart(int kind) {
    if (kind == kAnyFart)
        kind = randomTake(3);
    const int amount = static_cast<int>(kind == kDonutFart ? 1 + gxRandomBelow(2) : 100 + gxRandomBelow(100));
    JumpingIcon::create(getParent(), getPosition() + GxPoint(10 * direction_, 20), kind, amount);

    GxSpriteExt::makeSpriteBlink(figure_->body, kBrightGreen, kGxWhite, 1, 0.2f);
    GxAudio::get()->playEffect(gxFormat("fart%d.mp3", randomTake(3)));
    addAt(this, createGreenPuff(), {15, 10});
    figure_->joltHelmet();
    // Neighbors are spared while this worker rests or once safetyFart is acquired.
    if (!isRest_ && !ResearchManager::get()->isTechnologyAcquired("safetyFart", 1))
        knockDownNeighborsOf(*this);
}

/// The latest that changes it counts. Fighters are all of one size.
void Worker::takeSizeOfEffects() {
    if (isBattleWorker_)
        return;
    // Starts from normal size on each call, so an effect that is gone leaves no trace. Effects
    // with scales 1.5, 1 and 0.5 give 0.5, as a scale of 1 doesn't override an earlier one.
    targetScale_ = 1;
    for (GxDictionary* effect : GxForeach<GxDictionary>(workerModificator_)) {
        const float scale =
            WorkerManager::getTargetScaleForSpecialTrigger(workerConsequenceOf(effect).getInt("specialTrigger"));
        if (scale != 1)
            targetScale_ = scale;
    }
    resize();
}

void Worker::resetEffect(GxDictionary* effect) {
    // Recomputes from workerModificator_, so the effect must have left that array beforehand for
    // its size to wear off.
    takeSizeOfEffects();
    GxSpriteExt::makeSpriteBlink(figure_->body, {255, 127, 0}, kGxWhite, 2, 0.1f);
    // The repeating action sits on the body under its tag and would otherwise run until its count
    // is used up.
    if (workerConsequenceOf(effect).getInt("specialTrigger") == kAnyFartTrigger)
        figure_->body->stopActionByTag(kFartsTag);
}
