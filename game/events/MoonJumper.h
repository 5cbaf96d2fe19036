#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxLayer.h"

#include <vector>

class GxScene;
class GxSprite;
class HDLabelTTF;
class Worker;

struct Range {
    float minimum, maximum;
};

// Whole numbers; the upper end is left out. An empty range gives its lower end.
int randomBetween(int low, int high);
int randomInRange(Range range);
int randomAround(int center, int width);

/// An endless run on the Moon: a finger on the screen fires the jetpack, and the score is the seconds survived.
/// Nothing in this edition opens it.
class MoonJumper : public GxLayer {
public:
    static GxScene* scene();
    static MoonJumper* create() { return gxCreate<MoonJumper>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    bool onTouchBegan(const GxTouch& touch) override { return thrusting_ = true; }
    void onTouchEnded(const GxTouch& touch) override { thrusting_ = false; }
    void onTouchCancelled(const GxTouch& touch) override { thrusting_ = false; }

    /// A coin to collect, which drifts by with the landscape.
    void addJumpingIcon(float x, float y);

private:
    static constexpr float kMaxFuel = 1000;

    bool addRunner();
    void drawScores();

    // The landscape
    void spawnStandardGameObjects();
    void addHole(float width);
    GxSprite* createRandomWalkingSurface();
    GxSprite* createMeteorForWalkingSurface(const GxSprite& column);
    GxSprite* generateBottomSurface(int width, int height) const;
    void scroll(float seconds);

    // The runner
    /// The height of what he stands on. A crash ends the run.
    float checkCollision();
    void accelerate(float seconds);
    void move(float seconds, float walkingHeight);

    // The end
    void spaceManIsHurt();
    void flashBGWhite();
    void showResult();
    void reset();

    GxWeakRef<Worker> runner_;
    float verticalSpeed_ = 0;
    bool thrusting_ = false;
    float fuel_ = kMaxFuel;
    int score_ = 0;
    bool gameOver_ = false;

    std::vector<GxPointer<GxNode>> obstacles_, icons_;
    /// 0 before the first column.
    float lastColumnHeight_ = 0;
    GxWeakRef<HDLabelTTF> scoreLabel_;
    GxWeakRef<GxSprite> fuelBar_;
    TargetedTouchHandlerCapture touchCapture_{this, /*priority*/ 0, /*swallows*/ true};
};
