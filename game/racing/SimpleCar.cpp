/*
 * Moves a car to the right, through the gears of a race or along a scripted offset. In a race,
 * startEngine turns the present gear into a target speed and a duration, update carries speed and
 * position on, and reachTarget decides what follows. A computer's car then waits for its handicap
 * and shifts itself, while a ridden one hangs at the limit until playerShiftUp or a recorded input
 * comes. Recordings are played by doUpdate, which calls update itself, so a car stepped that way
 * must not be scheduled as well. Scripted drives run as actions and leave m_speed alone.
 */
#include "racing/SimpleCar.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kMaxOverrun = 1.1f;
constexpr double kMaxMalus = 3.5;
/// A frame that would take more than the first share of a gear is shortened to the second.
constexpr float kLongStep = 0.2f;
constexpr float kShortenedStep = 0.15f;
constexpr int kLimiterSteps = 5;
constexpr float kBumpsPerSecond = 2.4f;

// Squares the percentage of the gear that was left, so a slightly early shift costs little and a
// very early one much. At 0.9 the malus is 10 * 10 / 500 = 0.2, at 0.8 it is 0.8, and below about
// 0.58 the cap of 3.5 holds.
float malusForShiftAt(float progress) {
    return progress < 1 ? static_cast<float>(std::min(kMaxMalus, std::pow(100 - 100.0 * progress, 2) / 500)) : 0;
}

GxAction* createNoseDive(float driveSeconds) {
    return GxSequence::create(
        {GxRotateBy::create(driveSeconds / 5, 2), GxEase::bounceOut(GxRotateTo::create(driveSeconds / 4, 0))});
}

} // namespace

// Life

SimpleCar* SimpleCar::createSimpleCar(int carIndex, int indexOfColor, bool updatesItself, bool singlePicture) {
    if (!isColorChosen(indexOfColor, "static SimpleCar *SimpleCar::createSimpleCar(int, int, bool, bool)"))
        return nullptr;
    return gxCreate<SimpleCar>(carIndex, indexOfColor, createRandomDriver(), updatesItself, singlePicture);
}

SimpleCar* SimpleCar::createSimpleCarWithDic(int carIndex, int indexOfColor, GxDictionary* driver, bool updatesItself) {
    return gxCreate<SimpleCar>(carIndex, indexOfColor, driver, updatesItself, /*singlePicture*/ false);
}

bool SimpleCar::isColorChosen(int indexOfColor, const char* factory) {
    if (indexOfColor == -1)
        gxLogError("ASSERTION FAILURE IN %s: '%s'", factory, "BUG: SimpleCar's indexOfColor == -1. Why?");
    return indexOfColor != -1;
}

GxDictionary* SimpleCar::createRandomDriver() {
    return CustomerManager::get()->generateRandomCustomerDictionary();
}

bool SimpleCar::init(int carIndex, int indexOfColor, GxDictionary* driver, bool updatesItself, bool singlePicture) {
    // Has to come first: it swaps car index 0 for 1, stores the driver and creates the body node,
    // which the next call uses.
    initActor(carIndex, indexOfColor, driver, updatesItself);
    initUsableSpriteForCar(m_carIndex, indexOfColor, m_bodyNode, singlePicture);
    // The shadow hangs on the car and not on its body, so it stays level while the body tilts. Its
    // width is taken from the picture, which must exist by now.
    const Placed<GxSprite> shadow = addSprite(this, "robotShadow.png", {30, -22}).z(-1).opacity(100).tag(kShadowTag);
    shadow->setScaleX(m_carSprite->getContentSize().width / shadow->getContentSize().width);
    return true;
}

void SimpleCar::initActor(int carIndex, int indexOfColor, GxDictionary* driver, bool updatesItself) {
    m_carIndex = carIndex == 0 ? 1 : carIndex;
    m_colorIndex = indexOfColor;
    m_customerDic = driver;
    m_bodyNode = GxNode::create();
    addChild(m_bodyNode);
    initData();
    if (updatesItself)
        scheduleUpdate();
}

void SimpleCar::initData() {
    m_gears = RHDict(RacingManager::get()->getAllDragRacingData()).getArray("speedAndDuration");
}

void SimpleCar::eraseObject() {
    unscheduleAllSelectors();
    stopAllActions();
    removeFromParent();
}

void SimpleCar::checkWhenToKill() {
    if (getPosition().x > Player::get()->getLastRoomX() * 0.5f)
        eraseObject();
}

// Who drives

void SimpleCar::setPower(int power) {
    // The lower bound keeps the square root in getPowerFactor defined.
    m_power = std::clamp(power, 0, race::kMaxPower);
}

float SimpleCar::getPowerFactor() const {
    return static_cast<float>(2 - std::sqrt(m_power) / 40);
}

void SimpleCar::setAsPlayerCar() {
    m_isPlayerCar = true;
    addShiftNowLabel(m_carSprite, m_carSprite->getContentSize());
}

void SimpleCar::addShiftNowLabel(GxNode* parent, GxSize size) {
    m_shiftNowLabel =
        addLabel(parent, GxLocalize("lbl_simple_car_shift_now"), 16, {size.width / 2, size.height}).scale(0).get();
}

void SimpleCar::setAsNotPlayer() {
    m_isPlayerCar = false;
    discard(m_shiftNowLabel);
}

void SimpleCar::loadRecordedRace(GxArray* inputs) {
    m_recordedRace = inputs;
}

void SimpleCar::playRecordedRace() {
    m_isReplaying = true;
    m_replaySeconds = 0;
    m_playedInputs = 0;
}

void SimpleCar::doUpdate(float seconds) {
    // Plays all inputs that fall due up to half a frame ahead, before the car moves. With the
    // clock at 1.00 and a frame of 0.02 s, a shift recorded at 1.005 is played now.
    while (m_isReplaying && playNextInput(m_replaySeconds + seconds / 2)) // Recorded times are rounded.
        continue;
    m_replaySeconds += seconds;
    update(seconds);
}

/// False when none is due.
bool SimpleCar::playNextInput(double now) {
    const RHArray input = RHArray(m_recordedRace).getArrayAt(m_playedInputs);
    if (input.isNull() || input.getStringAt(1)->doubleValue() > now)
        return false;
    ++m_playedInputs;
    const int code = input.getIntAt(0);
    if (code != race::kShiftUp && code != race::kShiftDown) {
        gxLogError("ASSERTION FAILURE IN %s: '%s'", "void SimpleCar::playRecordedRace()", "callShift == nullptr");
        stopReplay();
        return false;
    }
    code == race::kShiftUp ? playerShiftUp() : playerShiftDown();
    return true;
}

// Gears

void SimpleCar::startEngine() {
    wakeOpponent();
    makeSmoke();
    const RHDict gear = getGear();
    const auto [target, seconds] =
        withPower(gear.getDouble("speed"), gear.getDouble("duration") * (1 + m_durationMalus));
    accelerateToSpeed(target, seconds);
}

void SimpleCar::wakeOpponent() {
    if (!m_isPlayerCar && !isRunning())
        resumeSchedulerAndActions();
}

// More power raises the target and shortens the time. With power 100 the factor is 1.75, so a gear
// of 100 km/h in 4 s becomes 100 / 0.875 = 114.3 km/h in 7 s; with 1600 it is 1, which gives 200
// km/h in 4 s.
std::pair<float, float> SimpleCar::withPower(float kmh, float seconds) const {
    const float factor = getPowerFactor();
    const float target = kmh / (factor / 2);
    gxLog("goToSpeed from plist : %f", kmh);
    gxLog("new goToSpeed / powerFactor: %f / %f", target, factor);
    return {target, target < convertMsinKmh(m_speed) ? kBrakingSeconds : seconds * factor};
}

void SimpleCar::accelerateToSpeed(float kmh, float seconds) {
    setAcceleration(kmh, seconds);
    const float tiltSeconds = std::min(seconds / 15, 0.2f);
    m_bodyNode->runAction(
        GxSequence::create({GxRotateTo::create(tiltSeconds, -2), GxRotateTo::create(tiltSeconds, 0)}));
}

// Progress is not reset here; beginGear has done that before its call gets this far. The lower
// limit on the duration keeps the rate finite.
void SimpleCar::setAcceleration(float kmh, float seconds) {
    constexpr float kShortestSeconds = 1e-4f;
    m_startSpeed = convertMsinKmh(m_speed);
    m_targetSpeed = kmh;
    m_accelerationRate = 1 / std::max(seconds, kShortestSeconds);
    m_isAccelerating = true;
}

float SimpleCar::advanceAcceleration(float seconds) {
    m_currentPercentage += m_accelerationRate * seconds;
    const float kmh = m_startSpeed + m_currentPercentage * (m_targetSpeed - m_startSpeed);
    setCarSpeed(kmh);
    return kmh;
}

void SimpleCar::update(float seconds) {
    // Shortens the whole step, distance included. In a gear of 2 s the rate is 0.5, so a frame of
    // 0.5 s, a quarter of the gear, counts as 0.3 s. While the rate is still 0 the division is not
    // reached.
    if (m_accelerationRate * seconds > kLongStep)
        seconds = kShortenedStep / m_accelerationRate;
    if (m_isAccelerating) {
        m_currentPercentage = std::min(m_currentPercentage, kMaxOverrun);
        if (advanceAcceleration(seconds) < 0)
            gxLog("m_startSpeed : %d / %f / %d", static_cast<int>(m_startSpeed), m_currentPercentage,
                  static_cast<int>(m_targetSpeed));
        if (m_currentPercentage >= 1)
            reachTarget(seconds);
    }

    const float distance = m_speed * seconds;
    setPositionX(getPosition().x + distance);
    for (GxSprite* wheel : getWheels())
        wheel->setRotation(wheel->getRotation() + distance / 360 * m_wheelSpeed * 600);
    // The chance grows with the frame's length, so bumps come about equally often at any frame
    // rate: 0.04 for a frame of 1/60 s.
    if (m_speed > 0 && gxRandomFraction() < kBumpsPerSecond * seconds && m_carSprite->numberOfRunningActions() == 0)
        m_carSprite->runAction(GxSequence::create({GxMoveBy::create(0.05f, {0, 1}), GxMoveBy::create(0.1f, {0, -1})}));
}

void SimpleCar::reachTarget(float seconds) {
    // A ridden car below its last gear is thrown back by five frames' worth of progress, so its
    // speed flutters around the limit until it shifts. With a rate of 0.5 and a step of 0.02 s,
    // progress returns to 0.95.
    if (isRidden() && !isInLastGear()) {
        m_currentPercentage = 1 - kLimiterSteps * m_accelerationRate * seconds;
        return;
    }
    m_isAccelerating = false;
    shiftAfterHandicap();
}

void SimpleCar::shiftAfterHandicap() {
    if (!isRidden() && !isInLastGear())
        gxAfter(this, m_cpuHandicap, &SimpleCar::shiftUp);
}

void SimpleCar::beginGear(int gear) {
    m_curShift = gear;
    m_currentPercentage = 0;
    m_isAccelerating = true;
    startEngine();
}

void SimpleCar::shiftUp() {
    if (!isInLastGear())
        beginGear(m_curShift + 1);
}

void SimpleCar::playerShiftUp() {
    if (isInLastGear())
        return;
    // Has to be read before beginGear sets the progress to 0.
    m_durationMalus = malusForShiftAt(m_currentPercentage);
    gxLog("DURATION MALUS %f", m_durationMalus);
    beginGear(m_curShift + 1);
}

void SimpleCar::playerShiftDown() {
    gxLog("Cur shift %f", static_cast<double>(m_curShift));
    if (m_curShift > 0) {
        const auto lowerTop = static_cast<float>(m_gears.getDictionaryExAt(m_curShift - 1).getDouble("speed"));
        setSpeed(std::min(m_speed, convertKmhInMs(lowerTop)));
        beginGear(m_curShift - 1);
    }
    gxLog("Cur shift Now %f", static_cast<double>(m_curShift));
}

// Clearing m_isAccelerating keeps the next update from setting a speed again. Gear and progress
// stay as they were, so a new race from the first gear needs both reset.
void SimpleCar::stopEngine() {
    stopReplay();
    m_carSprite->stopAllActions();
    stopAllActions();
    m_bodyNode->stopAllActions();
    m_targetSpeed = 0;
    m_isAccelerating = false;
    setCarSpeed(0);
}

// Scripted drives

void SimpleCar::moveCarBy(GxPoint offset, float seconds) {
    runAction(GxEase::inOut(GxMoveBy::create(seconds, offset), 2));
    driveWheels(offset, seconds);
    m_bodyNode->runAction(GxSequence::create({GxRotateTo::create(seconds / 3, -2), GxRotateTo::create(seconds / 3, 0),
                                              GxDelay::create(seconds / 5), createNoseDive(seconds)}));
}

void SimpleCar::stopCarTo(GxPoint offset, float seconds) {
    runAction(GxEase::out(GxMoveBy::create(seconds, offset), 2));
    driveWheels(offset, seconds);
    m_bodyNode->runAction(GxSequence::create({GxDelay::create(seconds / 3), createNoseDive(seconds)}));
}

void SimpleCar::driveWheels(GxPoint offset, float seconds) {
    // Whole turns only, so a wheel ends at the angle where it began: 500 points in 3 s give 3.33,
    // thus 3 turns. A drive to the right at under 50 points a second turns none.
    const float turns = seconds > 0 ? std::floor(offset.x / seconds * 0.02f) : 0;
    for (GxSprite* wheel : getWheels())
        wheel->runAction(GxEase::inOut(GxRotateBy::create(seconds, turns * 360), 2));
}
