/*
 * Shows the state of a product on the factory floor: progress bar, light ray, arrows, rising
 * labels for the workers' blows, and the alert that points to it. The bar and the ray are built
 * once, on the first call of createProgressBarInstance, and from then on the bar is shown and
 * hidden by its scale. The methods that show, hide or update the bar need it to be built, while
 * those that use the ray test for it. Each blow enters through displayMinusWorkingPoint, which
 * picks a normal or a critical label, and both kinds go up through raiseLabel.
 */
#include "products/Car.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarMotion.h"
#include "research/ResearchManager.h"
#include "scene/GxDirector.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "workers/Worker.h"

using namespace CarMotion;

namespace {

// Lets the arrow's growth be stopped alone, without ending other actions that run on it.
constexpr int kArrowGrowthTag = 99;
constexpr int kCriticalHitPercent = 2;
/// In front of the machines, behind the arrow.
constexpr int kRaisedLabelZ = 30;
/// A worker's points are those of a minute; a blow shows those of a second.
constexpr int kBlowsPerMinute = 60;

constexpr GxColor3B kOrange{255, 127, 0};

// No space is put between number and unit, so the translated text has to bring its own if one is
// wanted.
std::string pointsText(int points) {
    return std::to_string(points) + GxLocalize("msg_working_point");
}

} // namespace

// Can be called again for each build step: the nodes are reused, and just the label, the ray and
// the state are refreshed.
void Car::createProgressBarInstance(float workingPoints) {
    if (!barBack_)
        buildProgressBar();
    workingPointLabel_->setString(pointsText(getPointsToShow(workingPoints)));
    if (raySprite_)
        raySprite_->setOpacity(200);
    isFinishBuilding_ = false;
    if (isRunning()) // What is restored is silent.
        GxAudio::get()->playEffect("click.mp3", false, 1 + 4 * (carBuildingStep_ / 16), 1, 4);
    displayProgressBar();
    hideSpeedUp();
}

// 0 stands for the product's own requirement. The label never reads 0: if both are 0, it shows 1.
int Car::getPointsToShow(float workingPoints) const {
    const int points = gxSaturatedInt(workingPoints == 0 ? requiredWorkingPoint_ : workingPoints);
    return points == 0 ? 1 : points;
}

void Car::buildProgressBar() {
    // Starts at scale 0, so nothing shows until displayProgressBar. Gears, label and speed-up
    // button are its children and vanish with it.
    barBack_ = addSprite(masterNode_, "loadBarBack.png", {0, -30}).z(200).scale(0);
    // Anchored at its lower left corner, so that it fills from left to right.
    barFill_ = addSprite(barBack_, "loadBar.png", {0, 0}).z(9).anchor(0, 0);
    largeGear_ = addSprite(barBack_, "whiteGear.png", {0, 0}).z(10).scale(0.25f);
    // Half the scaled gear's size, so that the gear starts at the bar's corner: a box of 10 by 10
    // puts the axle at (5, 7).
    const GxPoint axle = largeGear_->getBoundingBox().size.center() + GxPoint(0, 2);
    largeGear_->setPosition(axle);
    smallGear_ = addSprite(barBack_, "whiteGear.png", axle + GxPoint(5, 5))
                     .z(10)
                     .scale(0.15f)
                     .color({10, 200, 255})
                     .rotation(22.5f);
    workingPointLabel_ = addLabel(barBack_, pointsText(100), 8, centered()).z(10).scale(0.5f).color({67, 89, 89});
    speedUpButton_ = addSprite(barBack_, "speedUpFrame1.png", {25, 80}).z(200);
    launchClickArrowAnim(speedUpButton_);

    // A child of the robot and not of the bar, so hiding the bar leaves the ray alone. Anchored at
    // the bottom, it grows upwards.
    raySprite_ = addSprite(lowerRobot_, "carRay.png", ofParent(0.5f, 0) + GxPoint(0, 10)).anchor(0.5f, 0);
    raySprite_->setBlendFunc(kGxBlendAdditive);

    if (Player::get()->useVertexZ()) {
        barBack_->setVertexZ(7.5f);
        speedUpButton_->setVertexZ(20);
    }
}

// Does nothing before the bar is first built, or while the player has no workers in the pool.
void Car::lightUp() {
    if (!raySprite_ || Player::get()->getWorkerPool()->isEmpty())
        return;
    raySprite_->runAction(GxScaleTo::create(0.2f, 1));
    raySprite_->setOpacity(128);
}

void Car::displayProgressBar() {
    barBack_->setScale(1);
    barFill_->setScale(1);
}

void Car::hideProgressBar() {
    barBack_->setScale(0);
    barFill_->setScale(0);
}

// The gears turn in opposite directions: at rate 1, half a second turns the large one by 10
// degrees and the small one by -22.5.
void Car::updateProgressBar(float progress, float rate, float seconds) {
    largeGear_->setRotation(largeGear_->getRotation() + rate * 20 * seconds);
    smallGear_->setRotation(smallGear_->getRotation() - rate * 45 * seconds);
    const GxSize bar = barBack_->getContentSize();
    // The picture is cropped, not squeezed: a progress of 0.25 on a bar 80 wide shows its left 20.
    barFill_->setTextureRect({0, 0, bar.width * progress, bar.height});
}

void Car::displayMinusWorkingPoint(int amount, Worker* worker) {
    updateWpPointInCarSlot();
    // With 2 percent, the rolls 98 and 99 out of 0 to 99 are critical.
    if (gxRandomBelow(100) >= 100 - kCriticalHitPercent) {
        displayCriticalHit(amount, worker);
        return;
    }
    // The fraction is the chance of one point more, so that the numbers add up to the work.
    const bool roundsUp = gxRandomFraction() * kBlowsPerMinute < amount % kBlowsPerMinute;
    // Example: an amount of 90 gives 1 with a remainder of 30, so half the blows show 2 and the
    // mean is 1.5. With an amount of 20, two blows in three show 0.
    const int points = amount / kBlowsPerMinute + roundsUp;
    // The sound goes by the rounded points, turned back into those of a minute. Rounding up can
    // exceed the amount, so the product is formed as a double, where it cannot overflow.
    worker->playHitSoundForWp(gxSaturatedInt(double(points) * kBlowsPerMinute), getProgress());
    if (raySprite_) {
        HDLabelTTF* label = raiseLabel(pointsText(points), getWpLabelColor(), points);
        GxSpriteExt::makeSpriteBlink(label, kGxWhite, getWpLabelColor(), 1, 0.15f);
    }
}

void Car::displayCriticalHit(int amount, Worker* worker) {
    showCriticalHit(amount, worker);
    if (raySprite_)
        GxSpriteExt::makeSpriteBlink(raySprite_, kGxWhite, kOrange, 3, 0.2f);
}

void Car::showCriticalHit(int amount, Worker* worker) {
    worker->makeGreenFire();
    worker->playHitSoundForWp(amount, getProgress());
    // The strength merely hurries the label. The division cuts off first: 150 gives 2, then 4.
    HDLabelTTF* label = raiseLabel(GxLocalize("lbl_car_critical_hit"), kOrange, amount / kBlowsPerMinute * 2);
    GxSpriteExt::makeSpriteBlink(label, kBrightGold, kOrange, 3, 0.1f);
}

HDLabelTTF* Car::raiseLabel(const std::string& text, GxColor3B color, int strength) {
    GxPoint start;
    if (raySprite_) {
        const float x = raySprite_->getPosition().x + scatter(10);
        const float y = lowerRobot_->getContentSize().height + raySprite_->getContentSize().height * 0.35f + scatter(4);
        start = {x, y};
    }
    // The start is reckoned in the robot's space but the label hangs on the master node, so it
    // does not follow the robot's moves.
    start = masterNode_->convertToNodeSpace(lowerRobot_->convertToWorldSpace(start));
    HDLabelTTF* label = addEdgedLabel(masterNode_, text, 8, start).color(color).z(kRaisedLabelZ);

    // At least 1, since it divides below. Two workers and a strength of 3 make 5, so the label
    // rises in 1.1 seconds; the slowest takes 1.5.
    const int haste = std::max(1, static_cast<int>(carWorkerPool_->count()) + strength);
    label->runAction(GxMoveBy::create(1 + 0.5f / haste, {0, 40}));
    // Runs beside the rise and removes the label after 1.1 seconds, even if the rise is not over.
    // Callers should use the returned label at once and not keep it.
    label->runAction(GxSequence::create({GxDelay::create(0.6f), GxFadeOut::create(0.5f), GxRemoveSelf::create()}));
    return label;
}

GxColor3B Car::getWpLabelColor() {
    return {46, 119, 137};
}

void Car::createClickArrow() {
    clickArrow_ = GxSprite::createOrEmpty("greenArrow.png");
}

void Car::setClickArrowVisible(bool visible) {
    clickArrow_->setScale(visible ? 1 : 0);
}

void Car::workOnCarClickArroVisibility(GxArray* workers) {
    const bool hasRoom = static_cast<int>(workers->count()) < ResearchManager::get()->getMaxWorkerPerCar();
    setClickArrowVisible(hasRoom && takesWorkers());
}

// An earlier growth is stopped first, so that two do not set the scale at the same time.
void Car::makeArrowAppear() {
    clickArrow_->stopActionByTag(kArrowGrowthTag);
    clickArrow_->runAction(GxEase::elasticOut(GxScaleTo::create(0.6f, 1)), kArrowGrowthTag);
}

void Car::makeArrowDisappear() {
    // A growth still under way would pull the arrow up again after it has shrunk.
    clickArrow_->stopActionByTag(kArrowGrowthTag);
    clickArrow_->runAction(GxScaleTo::create(0.1f, 0));
}

// The move is relative and is undone each round, so the node does not drift from where it was
// placed.
void Car::launchClickArrowAnim(GxNode* arrow) {
    arrow->runAction(GxRepeatForever::create(thereAndBack(GxMoveBy::create(0.5f, {0, 2}))));
}

// Clears the product's earlier alert first, so it has at most one. Example: with a window middle
// of 240, a node at 300 and no offset, the camera position is 240 - 600 = -360.
void Car::setToolAlert() {
    removeToolAlert();
    const GxPoint middle = GxDirector::get()->getWinSize().center();
    // Where the camera has it in the middle; the floor is drawn at twice its scale.
    const double cameraX = double(middle.x) - 2 * masterNode_->getPosition().x - Player::get()->getRavoOffSetX();
    const RHDict alert = RHDict::create();
    alert.setString("alertPosition", gxFormat("{%f,%f}", cameraX, middle.y));
    // removeToolAlert finds the alert again by this entry.
    alert.setNode("sender", this);
    Player::get()->getToolAlertPool()->addObject(alert);
}

void Car::removeToolAlert() {
    GxArray* alerts = Player::get()->getToolAlertPool();
    for (const GxDictionary* alert : GxForeach<GxDictionary>(alerts)) {
        if (alert->objectForKey("sender") == this)
            alerts->removeObject(alert);
    }
}

// The label hangs on the car and moves with it, and removes itself after 1.6 seconds.
void Car::displayName() {
    const std::string name = CarLockManager::get()->getLocalizedCarNameForIndex(carToBuild_)->getText();
    addEdgedLabel(carNode_, name, 8, {35, 45})
        .z(100)
        .anchor(0.5f, 0)
        .color({255, 128, 0})
        .run(GxSequence::create(
            {GxFadeIn::create(0.3f), GxDelay::create(1), GxFadeOut::create(0.3f), GxRemoveSelf::create()}));
}

void Car::removeSelectLabel() {
    if (selectLabel_)
        selectLabel_->removeFromParent();
    // Cleared so that a second call does not touch a label that is already removed.
    selectLabel_ = nullptr;
}

void Car::removeBuildPreview() {
    if (buildPreviewSprite_)
        buildPreviewSprite_->removeFromParent();
    buildPreviewSprite_ = nullptr;
}
