/*
 * Plays a side-scrolling jump: the runner keeps his x, and the landscape moves left past him. Once
 * a second a timer adds a hole, a column and a block above it to obstacles_. Every frame, update
 * tests these against the runner, passes the height he can stand on to the movement, and then
 * scrolls them. A crash sets gameOver_, which ends this work, and two seconds later the start-up
 * screen takes over.
 */
#include "events/MoonJumper.h"

#include "actions/GxActions.h"
#include "app/FactoryTeardown.h"
#include "app/StartUpLayer.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "factory/JumpingIcon.h"
#include "graphics/GxRenderTexture.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <cmath>

namespace {

// Points and seconds
constexpr float kGroundHeight = 74;
constexpr float kScrollSpeed = 180;
constexpr float kSpawnInterval = 1;
constexpr float kGravity = 800;
constexpr float kThrust = 500;
constexpr float kFuelUse = 240;
constexpr float kFuelRefill = 200;
constexpr float kHoleWidth = 60;
constexpr int kBlockWidth = 60;
constexpr float kBlockShift = 30;
constexpr float kGapMin = 70;
constexpr float kGapMax = 96;
/// A column that differs more from the one before is pulled towards it.
constexpr float kGentleStep = 50;
constexpr float kSecondsToSeeResult = 2;

constexpr int kRunnerZ = 100;
constexpr int kSkyZ = -1500;
constexpr GxColor3B kYellow{255, 255, 0};

// Takes the position for the lower left corner, so whatever goes into obstacles_ needs the anchor
// (0, 0).
GxRect boxOf(const GxNode& obstacle) {
    const auto [x, y] = obstacle.getPosition();
    return {x, y, obstacle.getContentSize().width, obstacle.getContentSize().height};
}

} // namespace

int randomBetween(int low, int high) {
    return low + static_cast<int>(gxRandomBelow(std::max(high - low, 0)));
}

int randomInRange(Range range) {
    return randomBetween(static_cast<int>(range.minimum), static_cast<int>(range.maximum));
}

int randomAround(int center, int width) {
    return randomBetween(center - width / 2, center + width / 2);
}

GxScene* MoonJumper::scene() {
    GxScene* scene = GxScene::create();
    addAt(scene, create(), {0, 0}).tag(100);
    return scene;
}

bool MoonJumper::init() {
    if (!GxLayer::init())
        return false;
    for (const char* sheet : {"interface_default.plist", "customerSpriteSheet_default.plist"})
        DiskDataManager::addSpriteFramesWithEncryptedFile(sheet);
    addSprite(this, "arenaMoon.png", {0, 0}).anchor(0, 0).z(kSkyZ);
    // Before the update is scheduled, since update uses runner_ without testing it.
    if (!addRunner())
        return false;
    drawScores();
    schedule(&MoonJumper::spawnStandardGameObjects, kSpawnInterval);
    scheduleUpdate();
    return true;
}

void MoonJumper::onEnter() {
    GxLayer::onEnter();
    touchCapture_.capture();
}

void MoonJumper::onExit() {
    touchCapture_.release();
    GxLayer::onExit();
}

bool MoonJumper::addRunner() {
    constexpr int kArmTag = 11, kToolTag = 15;
    const RHDict monsters = RHDict(WorkerManager::get()->getAllMonsterData()).getDictionary("MonsterPool");
    Worker* runner = Worker::createWithModel(1, {}, true, monsters.getDictionaryEx("spaceWorkerZombie").copy(), true);
    if (!runner)
        return false;
    runner_ = addAt(this, runner, {screenSize().width / 4, kGroundHeight}).z(kRunnerZ).scale(1.5f);
    if (const GxNode* arm = runner->getWorkerSprite()->getChildByTag(kArmTag))
        Placed(arm->getChildByTag(kToolTag)).scale(0);
    runner->runAction(GxRepeatForever::create(
        GxSequence::create({GxCallFunc::create(runner, &Worker::updateAnim), GxDelay::create(0.25f)})));
    return true;
}

void MoonJumper::drawScores() {
    Player& player = *Player::get();
    scoreLabel_ =
        addLabel(this, "0", 16, ofScreen(1, 1) + GxPoint{-20, -50}).anchor(1, 0.5f).z(2000).color({255, 255, 212});
    addLabel(this, gxFormatText(GxLocalize("lbl_moon_best"), player.getMoonJumperBestScore()), 16,
             ofScreen(1, 1) + GxPoint{-20, -20})
        .anchor(1, 0.5f)
        .z(2000)
        .color({255, 174, 0});
    GxSprite* bar = player.getProgressBarWitdh(screenSize().width / 2, 20, {0, 0, 0, 255}, {0, 128, 255, 255},
                                               {0, 255, 255, 255}, {0, 1});
    fuelBar_ = addAt(this, bar, {screenSize().width / 2, 20}).z(1000);
    player.updateBarPercentage(bar, 1, 0);
}

void MoonJumper::update(float seconds) {
    runner_->setZOrder(kRunnerZ);
    if (gameOver_)
        return;
    scoreLabel_->setString(std::to_string(score_));
    Player::get()->updateBarPercentage(fuelBar_, fuel_ / kMaxFuel, 0);
    const float walkingHeight = checkCollision();
    // checkCollision can have ended the run just now. Going on would move the runner off the
    // ground where spaceManIsHurt has put him.
    if (gameOver_)
        return;
    accelerate(seconds);
    move(seconds, walkingHeight);
    scroll(seconds);
    if (runner_->getPosition().y > screenSize().height + 20)
        spaceManIsHurt();
}

// The landscape

void MoonJumper::spawnStandardGameObjects() {
    // Raised first, because generateBottomSurface prints the score on the column and the block:
    // the first pair bears a 1.
    ++score_;
    addHole(kHoleWidth);
    GxSprite* column = createRandomWalkingSurface();
    obstacles_.emplace_back(column);
    obstacles_.emplace_back(createMeteorForWalkingSurface(*column));
}

// The band ends at 64, ten points below the ground. checkCollision reports that as the height to
// stand on, so the runner sinks into the hole without crashing there.
void MoonJumper::addHole(float width) {
    obstacles_.emplace_back(addBand(this, {width, kGroundHeight - 10}, kGxBlack, ofScreen(1, 0)).anchor(0, 0).get());
}

GxSprite* MoonJumper::createRandomWalkingSurface() {
    auto height = static_cast<float>(randomInRange({kGroundHeight + 15, screenSize().height - kGapMin}));
    // After a column of 100, a drawn height of 200 differs by 100, and a quarter of that is taken
    // off: 175. A height of 140 would stay as it is.
    if (const float step = height - lastColumnHeight_; lastColumnHeight_ > 0 && std::abs(step) > kGentleStep)
        height -= step / 4;
    GxSprite* column = generateBottomSurface(randomInRange({60, 80}), static_cast<int>(height));
    lastColumnHeight_ = column->getContentSize().height;
    return addAt(this, column, {screenSize().width + kHoleWidth, 0});
}

// Hangs the block so that 70 to 95 points stay free between the column's top and the block's lower
// edge; the runner has to pass through this gap.
GxSprite* MoonJumper::createMeteorForWalkingSurface(const GxSprite& column) {
    GxSprite* block = generateBottomSurface(kBlockWidth, randomInRange({30, screenSize().height / 2}));
    const float top = column.getContentSize().height;
    const float x = column.getPosition().x + static_cast<float>(randomInRange({-kBlockShift, kBlockShift}));
    return addAt(this, block, {x, randomInRange({top + kGapMin, top + kGapMax})}).z(kSkyZ);
}

// Tiles an 8-point strip across a canvas and makes a sprite of the result. A width of 60 takes
// strips at 0 to 56; what hangs over the edge falls outside the canvas.
GxSprite* MoonJumper::generateBottomSurface(int width, int height) const {
    constexpr int kStripWidth = 8;
    GxSprite* strip = Placed(GxSprite::createOrEmpty("moonJumperWalkingSurface.png")).anchor(0, 1);
    GxRenderTexture* canvas = GxRenderTexture::create(width, height, /*density*/ 2);
    canvas->beginWithClear(1, 1, 1, 1);
    for (int x = 0; x < width; x += kStripWidth) {
        strip->setPosition(GxPoint(x, height));
        canvas->draw(strip);
    }
    canvas->end();

    GxSprite* surface = Placed(GxSprite::createWithTexture(canvas->getTexture())).anchor(0, 0);
    // A render texture comes out upside down, so the sprite turns it back.
    surface->setFlipY(true);
    addLabel(surface, std::to_string(score_), 18, centered());
    return surface;
}

void MoonJumper::addJumpingIcon(float x, float y) {
    if (JumpingIcon* icon = JumpingIcon::create(this, {x, y}, /*kind*/ 1, /*amount*/ 10)) {
        icon->leaveSave();
        icons_.emplace_back(icon);
    }
}

void MoonJumper::scroll(float seconds) {
    for (auto* things : {&obstacles_, &icons_}) {
        for (GxNode* thing : *things) {
            thing->setPositionX(thing->getPosition().x - kScrollSpeed * seconds);
            if (thing->getPosition().x + thing->getContentSize().width < 0)
                thing->removeFromParent();
        }
        // The lists own what they hold, so a removed thing lives until here, and the loop above
        // runs over an unchanged list. This also drops what left its parent in some other way.
        things->erase(std::remove_if(things->begin(), things->end(), [](GxNode* thing) { return !thing->getParent(); }),
                      things->end());
    }
}

// The runner

float MoonJumper::checkCollision() {
    const auto [x, y] = runner_->getPosition();
    const auto [width, height] = runner_->getWorkerSprite()->getContentSize();
    // Reaches below the runner's own position if his sprite is more than 20 high, so that in a
    // fall he touches a column before y is under its top.
    const GxRect body{x - width / 2, y - height / 2 + 10, width, height};
    float walkingHeight = kGroundHeight;
    for (const GxNode* obstacle : obstacles_) {
        const GxRect box = boxOf(*obstacle);
        if (!body.intersectsRect(box))
            continue;
        // His position decides, not the rectangle: with a top at 150, a y of 150 or more stands on
        // it and 149 crashes.
        if (y < box.maxY())
            spaceManIsHurt();
        else
            walkingHeight = box.maxY();
    }
    return walkingHeight;
}

void MoonJumper::accelerate(float seconds) {
    if (thrusting_) {
        // Thrust grows with the speed: at 100 the gain is 550 a second, and in a fall at -200 it
        // is 400.
        verticalSpeed_ += (verticalSpeed_ / 2 + kThrust) * seconds;
        runner_->addRunningCloud(static_cast<int>(2 * fuel_ / kMaxFuel));
        runner_->switchState(Worker::kIdle);
        fuel_ -= kFuelUse * seconds;
        // Tested before fuel_ is cut to 0, since the cut value would always pass. An empty tank
        // ends the thrust until the next touch.
        thrusting_ = fuel_ >= 0;
        fuel_ = std::max(fuel_, 0.0f);
    } else {
        // Also on the ground: this pull takes him just below walkingHeight, and move then stops
        // him, sets him going and refills the tank.
        verticalSpeed_ -= kGravity * seconds;
    }
    if (verticalSpeed_ < -10)
        runner_->switchState(Worker::kInTheAir);
}

void MoonJumper::move(float seconds, float walkingHeight) {
    float y = runner_->getPosition().y;
    // Below walkingHeight, as when he comes out of a hole, he is lifted to it whatever his speed.
    if (y >= walkingHeight)
        y += verticalSpeed_ * seconds;
    if (y < walkingHeight) {
        y = walkingHeight;
        verticalSpeed_ = 0;
        runner_->switchState(Worker::kGoing);
        fuel_ = std::min(fuel_ + kFuelRefill * seconds, kMaxFuel);
    }
    runner_->setPositionY(y);
    runner_->setRotation(verticalSpeed_ / -24);
}

// The end

void MoonJumper::spaceManIsHurt() {
    // Sets the flag and tests its old value in one step, so that several hits give one ending.
    if (std::exchange(gameOver_, true))
        return;
    unschedule(&MoonJumper::spawnStandardGameObjects);
    flashBGWhite();
    runner_->setPositionY(kGroundHeight);
    runner_->makeWorkerHungry();
    showResult();
    gxAfter(this, kSecondsToSeeResult, &MoonJumper::reset);
}

void MoonJumper::flashBGWhite() {
    GxSprite* flash =
        addBand(this, screenSize(), kGxWhite, {0, 0}).anchor(0, 0).z(5000).opacity(40).run(GxFadeTo::create(0.1f, 0));
    flash->setBlendFunc(kGxBlendAdditive);
    gxAfter(flash, 0.1f, [flash] { flash->removeFromParent(); });
}

void MoonJumper::showResult() {
    if (score_ > Player::get()->getMoonJumperBestScore()) {
        constexpr GxColor3B kOrange{255, 127, 0};
        Player::get()->setMoonJumperBestScore(score_);
        GxNode* record = addLabel(this, GxLocalize("lbl_moon_new_best"), 32, ofScreen(0.5f, 0.6f)).z(1000);
        GxSpriteExt::makeSpriteBlink(record, kOrange, kYellow, 4, 0.1f);
        record->setColor(kOrange);
    }
    // The label already bears the final score, since update writes it before the collision test.
    Placed(scoreLabel_.data())
        .anchor(0.5f, 0.5f)
        .run(GxMoveTo::create(0.2f, ofScreen(0.5f, 0.5f)))
        .run(GxScaleTo::create(0.2f, 2));
    GxSpriteExt::makeSpriteBlink(scoreLabel_, kGxWhite, kYellow, 4, 0.1f);
}

void MoonJumper::reset() {
    // The start-up screen loads the factory anew.
    const int bestScore = Player::get()->getMoonJumperBestScore();
    Player::get()->saveAfterExit();
    tearDownFactory();
    // Carried across the teardown in a local variable and written back, whatever the teardown did
    // to the player's data.
    Player::get()->setMoonJumperBestScore(bestScore);

    removeFromParent();
    GxDirector::get()->pushScene(StartUpLayer::scene());
}
