/*
 * Keeps a dog moving in an endless round: goTo ends each walk in seatDog, which after two seconds
 * calls walkDog for the next random place. walking_ links movement and picture, as updateAnim
 * reads it every 0.2 seconds to choose between walking and seated frames. sniffAtPosition breaks
 * into the round with a move of its own, which also ends in seatDog.
 */
#include "workers/WorkerDog.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/RHDict.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

constexpr float kSecondsPerFrame = 0.2f;
constexpr float kPointsPerSecond = 24;
constexpr float kRange = 600;
constexpr float kSecondsSeated = 2;
constexpr float kSecondsToSniff = 2;

} // namespace

WorkerDog* WorkerDog::create(int type) {
    return gxCreate<WorkerDog>(type);
}

bool WorkerDog::init(int type) {
    type_ = type;
    DiskDataManager::addSpriteFramesWithEncryptedFile("workerDogs.plist");
    sprite_ = addSprite(this, gxFormat("dog%iwalk1.png", type), {0, 0}).scale(0.5f).get();
    // Comes before walkDog, which measures its way from this position.
    addAt(Player::get()->getRavo(), this, {0, -25}).z(200);
    scheduleUpdate();
    schedule(&WorkerDog::updateAnim, kSecondsPerFrame);
    walkDog();
    frame_ = 1;
    Player::get()->getWorkerDogPool()->addObject(this);
    return true;
}

void WorkerDog::update(float) {
    const float y = getPosition().y;
    // A dog lower on the floor is nearer and must cover what is behind it: y -30 gives z 30, y -10
    // gives 10.
    setZOrder(static_cast<int>(-y));
    if (Player::get()->useVertexZ())
        setVertexZ(-(2 * y + 10) / 2);
}

void WorkerDog::updateAnim() {
    // Walking alternates 1, 2, 1; sitting leaves 2, so the next walk begins with frame 1.
    frame_ = walking_ ? frame_ % 2 + 1 : 2;
    const std::string picture =
        walking_ ? gxFormat("dog%iwalk%i.png", type_, frame_) : gxFormat("dog%iseat%i.png", type_, 1);
    sprite_->setDisplayFrame(GxSpriteFrameCache::get()->spriteFrameByName(picture));
}

void WorkerDog::walkDog() {
    walking_ = true;
    const GxPoint place{gxRandomFraction() * kRange, -30};
    // Dividing by the speed keeps the pace even: 240 points take 10 seconds.
    goTo(place, (place - getPosition()).length() / kPointsPerSecond);
}

void WorkerDog::seatDog() {
    walking_ = false;
    gxAfter(this, kSecondsSeated, &WorkerDog::walkDog);
}

void WorkerDog::sniffAtPosition(GxPoint point) {
    // Also drops the seatDog call at the end of the interrupted walk.
    stopAllActions();
    goToPosition(makeDicForPosition({point.x, -10}, kSecondsToSniff));
}

GxDictionary* WorkerDog::makeDicForPosition(GxPoint location, float seconds) {
    const RHDict move = RHDict::create();
    move.setPoint("location", location);
    move.setDouble("duration", seconds);
    return move;
}

void WorkerDog::goToPosition(GxDictionary* move) {
    goTo(RHDict(move).getPoint("location"), static_cast<float>(RHDict(move).getDouble("duration")));
}

void WorkerDog::goTo(GxPoint location, float seconds) {
    getPosition().x > location.x ? setDirectionLeft() : setDirectionRight();
    runAction(GxSequence::create({GxMoveTo::create(seconds, location), GxCallFunc::create(this, &WorkerDog::seatDog)}));
}

void WorkerDog::setDirectionLeft() {
    sprite_->setFlipX(true);
}

void WorkerDog::setDirectionRight() {
    sprite_->setFlipX(false);
}
