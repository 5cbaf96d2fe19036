#pragma once

#include "dino/figure/Animator.h"
#include "racing/SimpleCar.h"

class DinoPuppet;
class GxParticleSystem;

/// A racing dinosaur with its rider. In each gear it speeds up, holds its speed for a moment in which a shift is
/// perfect, and then tires. A rider's gears go round, with a rest after each round; only the computer reaches the last.
class RacingDino : public SimpleCar {
public:
    enum RunState {
        RunStateIdle = 0,
        RunStateAccelerating = 1,
        RunStatePerfectShift = 2,
        RunStateDecelerating = 3,
        RunStateMoving = 4
    };

    static RacingDino* createSimpleCar(int carIndex, int indexOfColor, bool updatesItself, bool singlePicture);
    static RacingDino* createSimpleCarWithDic(int carIndex, int indexOfColor, GxDictionary* rider, bool updatesItself);
    RacingDino();
    ~RacingDino() override;
    using SimpleCar::init;
    bool init(int carIndex, int indexOfColor, GxDictionary* rider, bool updatesItself, bool singlePicture) override;
    void setAsPlayerCar() override;

    // Running
    void startEngine() override;
    void accelerateToSpeed(float kmh, float seconds) override { setAcceleration(kmh, seconds); }
    void update(float seconds) override;
    void playerShiftUp() override;
    /// It slows to a stop, and shifts no more.
    void crossFinishLine();
    void stopEngine() override;
    void moveCarBy(GxPoint offset, float seconds) override;
    void stopCarTo(GxPoint offset, float seconds) override {}
    RunState getRunState() const { return m_runState; }

    // The three phases of the present gear: their seconds, and the share of each that is left.
    float getShiftDuration() const;
    float getPerfectShiftDuration() const;
    float getDecelDuration() const;
    float getTotalDuration() const { return getShiftDuration() + getPerfectShiftDuration() + getDecelDuration(); }
    float getShiftPercentage() const;
    float getPerfectShiftPercentage() const;
    float getDecelShiftPercentage() const;
    /// The share of the three that is used up.
    float getTotalPercentage() const;
    int getGearsCount() const { return m_gears.count(); }
    int getCurrentGear() const { return m_curShift; }

    // The rest
    bool isInCoolDown() const { return m_coolDownRemaining >= 0; }
    /// The seconds left.
    float getCoolDownDuration() const { return m_coolDownRemaining; }
    float getCoolDownProgress() const;

    // Speeds
    static float convertToMPHSpeed(float kmh) { return kmh * 0.621f; }
    float getKMHspeed() const { return convertMsinKmh(m_speed); }
    float getMPHspeed() const { return convertToMPHSpeed(getKMHspeed()); }
    /// In miles an hour.
    float getMeasuredMaxSpeed() const { return convertToMPHSpeed(convertMsinKmh(m_measuredMaxSpeed)); }
    bool isAtTheoricalMaxSpeed() const { return getKMHspeed() >= m_theoricalMaxSpeed; }

    // Looks
    DinoPuppet* getDinoPuppet() const { return m_dinoPuppet; }
    GxSprite* getSpeaker() override;
    /// The figure's.
    GxRect boundingBox() const;
    /// Whether a perfect shift and the top speed show their effects.
    void activateParticles(bool active) { m_particlesActive = active; }
    void stopParticles();
    /// Freezes the figure.
    void pause();
    void resume();

private:
    void addEffects();
    void seatRider(const RHDict& look);
    void showBoost(bool shown);
    void updateState(float seconds);
    float updateSpeed(float seconds);
    void slowDownTo(float kmh);

    GxWeakRef<DinoPuppet> m_dinoPuppet;
    GxWeakRef<GxSprite> m_rider;
    GxPointer<GxParticleSystem> m_boostParticles;
    GxPointer<GxParticleSystem> m_fireParticles;
    Animator m_boostAnimator;
    bool m_particlesActive = false;

    RunState m_runState = RunStateIdle;
    float m_shiftTime = 0;
    float m_perfectShiftTime = 0;
    float m_decelTime = 0;
    float m_coolDown = 0;
    /// Negative when it doesn't rest.
    float m_coolDownRemaining = 0;
    float m_minSpeed = 0;
    float m_theoricalMaxSpeed = 0;
    float m_measuredMaxSpeed = 0;
};
