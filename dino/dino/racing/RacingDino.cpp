/*
 * Runs a racing dinosaur as a small state machine on top of `SimpleCar`. `startEngine` works out
 * the speed and time of a gear and starts the acceleration; `update` then drives `updateState`
 * frame by frame through the perfect-shift window into the slowdown, and moves the figure by
 * `m_speed`. The percentage getters read the three phase clocks, which is why a new gear resets
 * them together. After a full round of gears a rest holds the state machine still, though the
 * figure keeps rolling at its present speed.
 */
#include "dino/racing/RacingDino.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "dino/figure/DinoPuppet.h"
#include "dino/racing/RaceArt.h"
#include "ext/GxCallLambda.h"
#include "ext/GxForeach.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "racing/RacingManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>

namespace {

constexpr int kBoostFrames = 7;
constexpr float kStridesPerPoint = 0.007f;
constexpr float kFastestStride = 15;
constexpr float kNoRest = -1;

float shareLeft(float used, float duration) {
    // With 1 second used of 4 the share is 0.75. The comparison also keeps a duration of 0 from
    // being divided by: it yields 0.
    return used < duration ? 1 - used / duration : 0;
}

} // namespace

RacingDino* RacingDino::createSimpleCar(int carIndex, int indexOfColor, bool updatesItself, bool singlePicture) {
    if (!isColorChosen(indexOfColor, "static RacingDino *RacingDino::createSimpleCar(int, int, bool, bool)"))
        return nullptr;
    return gxCreate<RacingDino>(carIndex, indexOfColor, createRandomDriver(), updatesItself, singlePicture);
}

RacingDino* RacingDino::createSimpleCarWithDic(int carIndex, int indexOfColor, GxDictionary* rider,
                                               bool updatesItself) {
    return gxCreate<RacingDino>(carIndex, indexOfColor, rider, updatesItself, /*singlePicture*/ false);
}

RacingDino::RacingDino() = default;
RacingDino::~RacingDino() = default;

bool RacingDino::init(int carIndex, int indexOfColor, GxDictionary* rider, bool updatesItself, bool) {
    initActor(carIndex, indexOfColor, rider, updatesItself);
    m_carData = CarLockManager::get()->getCarData(m_carIndex);
    addEffects();

    m_dinoPuppet = DinoPuppet::create();
    m_dinoPuppet->initWithArgs(m_carData);
    m_dinoPuppet->stence();
    addAt(m_bodyNode, m_dinoPuppet.data(), {0, -boundingBox().size.height / 2});
    seatRider(m_customerDic);
    GxSprite* avatar = CarRenderer::get()->renderAvatarOfCar(m_bodyNode, m_carIndex, 0, false, false);
    // An empty sprite stands in when there is no avatar. Either way it stays hidden, because the
    // puppet is what shows.
    m_carSprite = avatar ? avatar : GxSprite::create();
    m_carSprite->setVisible(false);

    const RHDict data = RacingManager::get()->getAllDragRacingData();
    m_minSpeed = static_cast<float>(data.getDouble("min_speed"));
    m_coolDown = static_cast<float>(data.getDouble("cooldown"));
    // The sum of the gears' speeds, without power or perfect-shift boosts; reaching it lights the
    // fire in `update`. Gears of 50, 40 and 30 give 120.
    for (const RHDict gear : GxForeach<GxDictionary>(m_gears))
        m_theoricalMaxSpeed += static_cast<float>(gear.getDouble("speed"));
    return true;
}

void RacingDino::addEffects() {
    m_boostParticles =
        addStoppedParticles(this, "dino/ui/drag_racing/boost_particles.plist", {0, 0}).scale(0.1f).z(-1).get();

    DiskDataManager::addSpriteFramesWithEncryptedFile("dino/ui/drag_racing/boost_anim.plist");
    std::vector<std::string> frames;
    for (int frame = 1; frame <= kBoostFrames; ++frame)
        frames.push_back(gxFormat("FxDinoSpeed%i.png", frame));
    m_boostAnimator.init(frames, 0.1f, /*loops*/ 1, /*loopDelay*/ 0);
    addAt(this, m_boostAnimator.getAnimatedSprite(), {0, 0}).visible(false).z(-1);

    m_fireParticles =
        addStoppedParticles(this, "dino/ui/drag_racing/fire_particles.plist", {0, -25}).scale(0.1f).z(-1).get();
}

void RacingDino::seatRider(const RHDict& look) {
    m_rider = CustomerManager::get()->generateCustomerFrame(look);
    if (m_rider)
        m_rider->setAnchorPoint({0.5f, 0});
    m_dinoPuppet->setCustomer(m_rider);
}

void RacingDino::setAsPlayerCar() {
    m_isPlayerCar = true;
    addShiftNowLabel(m_dinoPuppet, boundingBox().size);
    // The pointers are compared, not the contents: another dictionary means a new rider, even with
    // equal looks.
    if (GxDictionary* avatar = Player::get()->getPlayerAvatarDic(); avatar != m_customerDic.data())
        seatRider(avatar);
}

// Running

void RacingDino::startEngine() {
    wakeOpponent();
    // Read before the state is overwritten below: a shift counts as perfect just when it comes in
    // the hold phase.
    const bool isPerfect = m_runState == RunStatePerfectShift;
    const RHDict gear = getGear();
    const double boost = isPerfect ? gear.getDouble("perfect_shift_boost") * m_power : 0;
    showBoost(isPerfect && m_particlesActive);

    // The gear's speed adds to the present one. At 100 km/h, a gear of 40 with a boost of 10 aims
    // at 150 before `withPower` adjusts it.
    const auto [target, seconds] =
        withPower(gear.getDouble("speed") + getKMHspeed() + boost, gear.getDouble("duration"));
    gxLog("duration of speed %f", seconds);
    m_shiftTime = m_perfectShiftTime = m_decelTime = 0;
    m_runState = RunStateAccelerating;
    accelerateToSpeed(target, seconds);
    m_dinoPuppet->walk();
    m_dinoPuppet->setAnimSpeedFactor(std::min(target / 100, kFastestStride));
}

void RacingDino::update(float seconds) {
    // A rest freezes the phases but not the motion below. The remainder starts at 0, which counts
    // as rest, so a fresh dinosaur's first update skips the phases.
    if (!isInCoolDown())
        updateState(seconds);
    // Switched just on a change, because a reset in every frame would keep starting the fire
    // afresh.
    if (m_particlesActive && isAtTheoricalMaxSpeed() != m_fireParticles->isActive())
        isAtTheoricalMaxSpeed() ? m_fireParticles->resetSystem() : m_fireParticles->stopSystem();
    m_measuredMaxSpeed = std::max(m_measuredMaxSpeed, m_speed);
    // The action of `moveCarBy` sets the position, so adding speed here would move the figure
    // twice. The rest doesn't run down meanwhile.
    if (m_runState == RunStateMoving)
        return;
    m_dinoPuppet->setAnimSpeedFactor(std::min(m_speed * kStridesPerPoint, kFastestStride));
    setPositionX(getPosition().x + m_speed * seconds);
    m_coolDownRemaining -= seconds;
}

void RacingDino::updateState(float seconds) {
    switch (m_runState) {
    case RunStateIdle:
        if (m_speed == 0)
            m_dinoPuppet->stence();
        break;
    case RunStateAccelerating:
        updateSpeed(seconds);
        m_shiftTime += seconds;
        if (m_currentPercentage >= 1) {
            shiftAfterHandicap();
            m_perfectShiftTime = 0;
            m_runState = RunStatePerfectShift;
        }
        break;
    case RunStatePerfectShift:
        m_perfectShiftTime += seconds;
        if (m_perfectShiftTime >= getPerfectShiftDuration()) {
            // The clocks are set to their full durations, so that the overshoot of the last frame
            // doesn't show in the percentages.
            m_perfectShiftTime = getPerfectShiftDuration();
            m_shiftTime = getShiftDuration();
            // The order matters: `slowDownTo` zeroes the progress that `updateSpeed` works with,
            // and the start speed is put in last so that the slowdown begins at the speed just
            // reached.
            const float reached = updateSpeed(seconds);
            slowDownTo(m_minSpeed * getPowerFactor());
            m_startSpeed = reached;
        }
        break;
    case RunStateDecelerating:
        m_decelTime += seconds;
        updateSpeed(seconds);
        if (m_currentPercentage >= 1) {
            setCarSpeed(m_targetSpeed);
            m_runState = RunStateIdle;
        }
        break;
    case RunStateMoving:
        break;
    }
}

float RacingDino::updateSpeed(float seconds) {
    m_currentPercentage = std::min(m_currentPercentage, 1.0f);
    return advanceAcceleration(seconds);
}

void RacingDino::slowDownTo(float kmh) {
    m_runState = RunStateDecelerating;
    m_currentPercentage = 0;
    m_decelTime = 0;
    setAcceleration(kmh, getDecelDuration());
}

void RacingDino::playerShiftUp() {
    if (isInLastGear())
        return;
    // The remainder leaves out the last gear. With five gears it goes 0, 1, 2, 3 and back to 0,
    // which starts the rest.
    const int gear = (m_curShift + 1) % (getGearsCount() - 1);
    if (gear == 0)
        m_coolDownRemaining = m_coolDown;
    beginGear(gear);
}

void RacingDino::crossFinishLine() {
    stopAllActions();
    stopReplay();
    // A rest still running would hold back the slowdown.
    m_coolDownRemaining = kNoRest;
    slowDownTo(0);
}

void RacingDino::stopEngine() {
    m_dinoPuppet->stopAllActions();
    SimpleCar::stopEngine();
}

void RacingDino::moveCarBy(GxPoint offset, float seconds) {
    m_dinoPuppet->walk();
    m_runState = RunStateMoving;
    runAction(GxSequence::create({GxEase::inOut(GxMoveBy::create(seconds, offset), 2),
                                  GxCallLambda::create([this] { m_runState = RunStateIdle; })}));
}

// The phases of a gear

float RacingDino::getShiftDuration() const {
    return static_cast<float>(getGear().getDouble("duration")) * getPowerFactor();
}

float RacingDino::getPerfectShiftDuration() const {
    return static_cast<float>(getGear().getDouble("perfect_shift")) * getPowerFactor();
}

// Unlike the other two phases, this one isn't scaled by the power factor.
float RacingDino::getDecelDuration() const {
    return static_cast<float>(getGear().getDouble("decel_duration"));
}

float RacingDino::getShiftPercentage() const {
    return shareLeft(m_shiftTime, getShiftDuration());
}

float RacingDino::getPerfectShiftPercentage() const {
    return shareLeft(m_perfectShiftTime, getPerfectShiftDuration());
}

float RacingDino::getDecelShiftPercentage() const {
    return shareLeft(m_decelTime, getDecelDuration());
}

float RacingDino::getTotalPercentage() const {
    // With phases of 2, 1 and 1 seconds and 2.5 seconds on the clocks, 0.375 is left and 0.625
    // used.
    return 1 - shareLeft(m_shiftTime + m_perfectShiftTime + m_decelTime, getTotalDuration());
}

float RacingDino::getCoolDownProgress() const {
    // With 1 of 4 seconds left this is 0.75. The remainder goes on below 0 after the rest, hence
    // the cap; where no rest is set it is 1.
    return m_coolDown > 0 ? std::min(1.0f, 1 - m_coolDownRemaining / m_coolDown) : 1;
}

// Looks

GxSprite* RacingDino::getSpeaker() {
    return m_rider;
}

GxRect RacingDino::boundingBox() const {
    return m_dinoPuppet->boundingBox();
}

void RacingDino::showBoost(bool shown) {
    m_boostAnimator.pause();
    m_boostAnimator.getAnimatedSprite()->setVisible(shown);
    if (!shown)
        return m_boostParticles->stopSystem();
    m_boostParticles->resetSystem();
    m_boostAnimator.play();
}

void RacingDino::stopParticles() {
    m_particlesActive = false; // Or the next frame would light the fire again.
    m_fireParticles->stopSystem();
    showBoost(false);
}

void RacingDino::pause() {
    m_dinoPuppet->pause();
}

void RacingDino::resume() {
    m_dinoPuppet->resume();
}
