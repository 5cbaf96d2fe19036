#pragma once

#include "app/FrameBufferOwner.h"
#include "base/GxWeakRef.h"
#include "ext/RHArray.h"
#include "graphics/GxSprite.h"

/// A product that drives to the right: in a race through a table of gears, elsewhere at a set speed or along a move.
/// Dinosaurs race with the gears of `RacingDino`.
/// Speeds are km/h, but for `getSpeed` and `setSpeed`, which count points a second.
class SimpleCar : public GxNode, public FrameBufferOwner {
public:
    static constexpr int kShadowTag = 50;

    // ---- Life and motion (SimpleCar.cpp)

    /// With a driver of a random look. Null for the colour -1.
    static SimpleCar* createSimpleCar(int carIndex, int indexOfColor, bool updatesItself, bool singlePicture);
    static SimpleCar* createSimpleCarWithDic(int carIndex, int indexOfColor, GxDictionary* driver, bool updatesItself);
    using GxNode::init;
    virtual bool init(int carIndex, int indexOfColor, GxDictionary* driver, bool updatesItself, bool singlePicture);
    void eraseObject();
    /// Removes it once it has left the street.
    void checkWhenToKill();

    void setPower(int power);
    int getPerfomance() const { return m_power; }
    /// In a battle: what its blow takes beyond its own power.
    void setCrewDamage(int points) { m_crewDamage = points; }
    int getCrewDamage() const { return m_crewDamage; }
    /// Scales every duration: 2 without power, 1 at 1600.
    float getPowerFactor() const;
    /// The seconds that the computer waits before each shift.
    void setCpuHandicap(float seconds) { m_cpuHandicap = seconds; }
    void setCpuHandicapArray(GxArray* handicaps) { m_cpuHandicapArray = handicaps; }
    virtual void setAsPlayerCar();
    void setAsNotPlayer();
    void loadRecordedRace(GxArray* inputs);
    /// Null for a computer's racer and a player's.
    GxArray* getRecordedRace() const { return m_recordedRace; }
    /// The recording's times count from this call.
    void playRecordedRace();

    virtual void startEngine();
    virtual void accelerateToSpeed(float kmh, float seconds);
    void isInAcceleration(float) {}
    /// A step of a race: what the recording has for it, and the motion.
    void doUpdate(float seconds);
    void update(float seconds) override;
    void shiftUp();
    /// An early shift lengthens the next gear.
    virtual void playerShiftUp();
    void playerShiftDown();
    virtual void stopEngine();

    // Scripted drives, both by an offset
    virtual void moveCarBy(GxPoint offset, float seconds);
    virtual void stopCarTo(GxPoint offset, float seconds);
    void goToArrival() { stopCarTo({500, 0}, 3); }

    // The way back divides by 25, not by 25.6: a speed gains 2.4 % on each round trip, and the gears are tuned to it.
    static float convertKmhInMs(float kmh) { return kmh / 3600 * 1000 * 25.6f; }
    static float convertMsinKmh(float speed) { return speed * 3600 / 1000 / 25; }
    void setCarSpeed(float kmh) { m_speed = convertKmhInMs(kmh); }
    float getSpeed() const { return m_speed; }
    void setSpeed(float speed) { m_speed = speed; }
    /// From 0 at the start of an acceleration to 1 at its target, and a little beyond.
    float getCurrentPercentage() const { return m_currentPercentage; }
    void setCurrentPercentage(float progress) { m_currentPercentage = progress; }
    int getCurShift() const { return m_curShift; }
    void setCurShift(int gear) { m_curShift = gear; }
    float getWheelSpeed() const { return m_wheelSpeed; }
    void setWheelSpeed(float factor) { m_wheelSpeed = factor; }
    int getCarIndex() const { return m_carIndex; }
    void setCarIndex(int carIndex) { m_carIndex = carIndex; }

    // ---- Its look (SimpleCarLook.cpp). A model without a sheet of parts is shown as its avatar.

    GxSprite* getCarSprite() const { return m_carSprite; }
    void setCarSprite(GxSprite* sprite) { m_carSprite = sprite; }
    /// What its speech bubbles are added to.
    virtual GxSprite* getSpeaker() { return m_carSprite; }
    bool isBike() const { return m_bike; }
    void setBike(bool bike) { m_bike = bike; }
    /// Of the picture and the wheels.
    void setOpacity(std::uint8_t opacity) override;
    /// For a reflection. Each call lifts the wheels.
    void setFlipY(bool flipped);
    void flipX();
    void makeSmoke();
    /// In the air it casts none on what lies behind.
    void setShadowVisible(bool visible);
    /// A new sprite; an empty one when the model shows no engine.
    GxSprite* getEngineSprite() const;
    void refreshTexture() override {}

protected:
    /// A gear whose target lies below the present speed takes this long.
    static constexpr float kBrakingSeconds = 0.2f;

    /// Logs the fault in the name of `factory`.
    static bool isColorChosen(int indexOfColor, const char* factory);
    static GxDictionary* createRandomDriver();
    void initActor(int carIndex, int indexOfColor, GxDictionary* driver, bool updatesItself);
    void initData();
    RHDict getGear() const { return m_gears.getDictionaryExAt(m_curShift); }
    bool isInLastGear() const { return m_curShift >= m_gears.count() - 1; }
    void beginGear(int gear);
    /// The gear's target and duration for this power.
    std::pair<float, float> withPower(float kmh, float seconds) const;
    void setAcceleration(float kmh, float seconds);
    /// Moves the present acceleration on and gives the speed that it has reached.
    float advanceAcceleration(float seconds);
    void wakeOpponent();
    void stopReplay() { m_isReplaying = false; }
    /// Now, or when the recording was made. The computer's racers shift by themselves.
    bool isRidden() const { return m_isPlayerCar || m_recordedRace; }
    void shiftAfterHandicap();
    void addShiftNowLabel(GxNode* parent, GxSize size);

    float m_currentPercentage = 0;
    float m_speed = 0;
    int m_curShift = 0;
    float m_targetSpeed = 0;
    float m_startSpeed = 0;
    float m_accelerationRate = 0;
    bool m_isAccelerating = false;
    float m_durationMalus = 0;
    RHArray m_gears;
    int m_power = 100;
    int m_crewDamage = 0;
    bool m_isPlayerCar = false;

    int m_carIndex = 0;
    int m_colorIndex = 0;
    RHDict m_carData;
    RHDict m_customerDic;
    GxWeakRef<GxNode> m_bodyNode;
    GxPointer<GxSprite> m_carSprite;

private:
    static constexpr GxPoint kCarSpriteOffset{26, 8};

    bool playNextInput(double now);
    void reachTarget(float seconds);
    void driveWheels(GxPoint offset, float seconds);
    std::vector<GxSprite*> getWheels() const;

    void initUsableSpriteForCar(int carIndex, int indexOfColor, GxNode* body, bool singlePicture);
    void assembleParts(int indexOfColor, GxNode* body, bool singlePicture);
    void seatDriver(const std::string& framePrefix, GxPoint partOffset);
    bool addAllFrameToCache();
    GxDictionary* convertDicToUseUniqueSpriteFrameName(GxDictionary* sheet) const;

    float m_wheelSpeed = 1;
    float m_cpuHandicap = 0;
    GxPointer<GxArray> m_cpuHandicapArray = GxArray::create();
    GxPointer<GxArray> m_recordedRace;
    bool m_isReplaying = false;
    double m_replaySeconds = 0;
    int m_playedInputs = 0;

    bool m_bike = false;
    GxWeakRef<GxSprite> m_wheel1;
    GxWeakRef<GxSprite> m_wheel2;
    GxWeakRef<GxSprite> m_engineSprite;
    GxWeakRef<GxNode> m_shiftNowLabel;
};
