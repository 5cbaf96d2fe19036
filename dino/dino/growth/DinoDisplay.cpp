/*
 * Draws the dinosaur's surroundings: nest, arrows, waiting eggs, progress bar and light.
 * initSprite builds on the nodes of the base class and must run before the arrow and egg methods,
 * which use what it creates. Two arrows share the work: the large one asks for a tap, and the
 * small one replaces it while work is under way and more workers fit in. The bar and the light are
 * made when work begins. The last methods serve the growth steps, which add their pictures and the
 * quality screen through them.
 */
#include "dino/growth/Dino.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "dino/figure/SpeciesFiles.h"
#include "dino/growth/DinoProgressBar.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"

namespace {

// In the master node
constexpr GxPoint kCarNodePosition{-40, -19};
constexpr GxPoint kPlatformPosition{0, -31};
constexpr GxPoint kArrowPosition{0, 42};
constexpr GxPoint kArrowBelowQualityScreen{-24, 12};
constexpr float kSecondsUntilQualityScreenIsGone = 4.5f; // It stays for 3.9, and longer after a long frame.
constexpr GxPoint kSecondArrowPosition{0, 30};
constexpr GxPoint kWaitingEggs{33, -27};
constexpr int kMostWaitingEggs = 3;

// The pointer is taken by value so that it holds the node while it has no parent. Removal without
// cleanup keeps the node's actions.
void moveInto(GxNode* parent, GxPointer<GxNode> node, int zOrder) {
    node->removeFromParentAndCleanup(false);
    parent->addChild(node, zOrder);
}

} // namespace

void Dino::initSprite(GxPoint position) {
    Car::initSprite(position);
    carNode_->setPosition(kCarNodePosition);
    lowerRobotNode_->setPosition(kPlatformPosition);
    upperRobot_->setVisible(false);

    clickArrow_->setPosition(kArrowPosition);
    secondArrow_ = addSprite(masterNode_, "greenArrow.png", kSecondArrowPosition).z(40);
    setClickArrowVisible(false);

    const GxPoint nest = kPlatformPosition + GxPoint(0, 2);
    // The straw lies at depths 11 and 9, so whatever is drawn at 10 in the master node appears to
    // sit inside the nest.
    registry_.registerObject(FRONT_RAIL, addSprite(masterNode_, "trail01PailleA.png", nest).z(11).get());
    registry_.registerObject(BACK_RAIL, addSprite(masterNode_, "trail01PailleB.png", nest).z(9).get());
    moveArrow_->setZOrder(12); // Before the straw.

    waitingEggs_ = addAt(masterNode_, GxNode::create(), kWaitingEggs);

    moveInto(masterNode_, selectLabel_.data(), 12);
    selectLabel_->setPosition({0, 10});
}

void Dino::updateRobotDisplayFrame() {
    // Created only when empty, so later calls keep the sprite, and with it the light that
    // replaceLight attaches.
    if (!lowerRobot_)
        lowerRobot_ = GxSprite::createOrEmpty("trail01.png");
}

void Dino::loadCarSprite() {
    if (!loadModelData())
        return;
    carNode_->setPosition(kCarNodePosition);
    lowerRobotNode_->setPosition(kPlatformPosition);
    // Stopped first, or a second bobbing motion would run on top of the one already there.
    clickArrow_->stopAllActions();
    launchClickArrowAnim(clickArrow_);
    updateDataInCarSlotProduction();
}

GxPoint Dino::getWorkingPosition() {
    return masterNode_->getPosition() + GxPoint(getRandomWorkingPosX(), lowerRobotNode_->getPosition().y + 2);
}

/// Beside the machines, which are up to 30 points wide to either side.
float Dino::getRandomWorkingPosX() {
    // For a fraction from 0 to 1 the right side gives 34 to 50 and the left side -50 to -34. At
    // least 4 points stay free beside a machine that reaches out 30.
    const float side = gxRandom() % 2 == 0 ? 1 : -1;
    return side * 42 - 8 + gxRandomFraction() * 16;
}

// ---- The arrows

void Dino::placeClickArrow() {
    clickArrow_->setPosition(qualityScreen_ ? kArrowBelowQualityScreen : kArrowPosition);
}

void Dino::makeArrowAppear() {
    if (!waitToMove_ && !goToParking_) {
        clickArrow_->stopAllActions();
        placeClickArrow(); // Or each interrupted bob would leave it a little higher.
        launchClickArrowAnim(clickArrow_);
        Car::makeArrowAppear();
    }
    // Only the scale changes here, and the bobbing goes on, so workOnCarClickArroVisibility can
    // show the arrow again without restarting it.
    secondArrow_->setScale(0);
}

void Dino::setClickArrowVisible(bool visible) {
    Car::setClickArrowVisible(visible);
    if (visible) {
        placeClickArrow();
    } else {
        secondArrow_->setScale(0);
        // With its actions stopped, the arrow counts as idle, and the next showing puts it back in
        // place and starts it afresh.
        secondArrow_->stopAllActions();
    }
}

void Dino::workOnCarClickArroVisibility(GxArray* workers) {
    Car::workOnCarClickArroVisibility(workers);
    const bool hasRoom = static_cast<int>(workers->count()) < ResearchManager::get()->getMaxWorkerPerCar();
    if (!hasRoom || !workHasStarted_)
        return;
    clickArrow_->stopAllActions();
    // Hidden by its scale, not by its visibility, so that the smaller arrow stands alone.
    clickArrow_->setScale(0);
    secondArrow_->setScale(0.75f);
    // Only an idle arrow is started, so repeated calls don't pile up motions.
    if (secondArrow_->numberOfRunningActions() == 0) {
        secondArrow_->setPosition(kSecondArrowPosition);
        launchClickArrowAnim(secondArrow_);
    }
}

// Runs on every update, but adds pictures only when some are lacking. If fewer eggs wait than are
// shown, all are removed and the next call fills up again: with 3 shown and 2 waiting, this call
// leaves none and the next adds 2, at x = 0 and 8.
void Dino::showWaitingEggs() {
    const RHArray queue = Player::get()->getCarToBuildPool();
    const bool hasNest = carSlotPosition_ == 0 && carToBuild_ != 0;
    const int waiting = hasNest ? std::min(queue.count(), kMostWaitingEggs) : 0;
    int shown = static_cast<int>(waitingEggs_->getChildren().size());
    if (waiting < shown)
        waitingEggs_->removeAllChildren();
    for (; shown < waiting; ++shown) {
        const RHDict species = CarLockManager::get()->getCarData(queue.getIntAt(shown));
        const std::string picture = species.getDictionaryEx(STEPS).getString(STEP_EGG_FINAL);
        addAt(waitingEggs_, createSpriteName(picture, false), {shown * 8.0f, 0}).anchor(0.5f, 0).scale(0.4f);
    }
}

// ---- The progress bar

void Dino::createProgressBarInstance(float workingPoints) {
    // The bar is made once and reused for later steps; only its total changes.
    if (!progressBar_)
        progressBar_ = addAt(masterNode_, DinoProgressBar::create(), {0, -50.8f}).scale(0.5f).z(200);
    progressBar_->updateWorkingTime(getPointsToShow(workingPoints));
    progressBar_->setSpeedUpPosition({0, 190});

    Car::createProgressBarInstance(workingPoints); // Its own bar stays hidden.
    replaceLight();
}

void Dino::replaceLight() {
    if (raySprite_)
        raySprite_->removeFromParent();
    // Starts out transparent; startBuildingSequence fades it in, and buildWithWorkersTimeEnded
    // fades it out.
    raySprite_ = addSprite(lowerRobot_, "light.png", ofParent(0.5f, 0) + GxPoint(5, 76)).opacity(0).get();
}

void Dino::displayProgressBar() {
    progressBar_->setVisible(true);
}

void Dino::hideProgressBar() {
    progressBar_->setVisible(false);
}

void Dino::updateProgressBar(float progress, float rate, float seconds) {
    progressBar_->updateProgress(progress, rate, seconds);
}

void Dino::displaySpeedUp() {
    if (qualityScreen_)
        return; // The button would cover the verdict.
    Car::displaySpeedUp();
    progressBar_->setSpeedUpButtonVisible(true);
}

void Dino::hideSpeedUp() {
    Car::hideSpeedUp();
    progressBar_->setSpeedUpButtonVisible(false);
}

bool Dino::speedUpTouched(const GxTouch& touch) {
    return isSpeedUpOffered_ && GuiInfo::isOnGuiLevel(0) &&
           Player::get()->touchCheckForSprite(progressBar_->getSpeedUpBtn(), touch, 1);
}

// ---- For the steps

GxSprite* Dino::createSpriteName(const std::string& fileName, bool addToCarNode) {
    // Without addToCarNode the picture has no parent yet, and the caller has to add it to a node.
    GxSprite* picture = createSpeciesSprite(fileName);
    if (addToCarNode)
        carNode_->addChild(picture);
    return picture;
}

void Dino::removePreview() {
    removeBuildPreview();
    removeSelectLabel();
}

void Dino::addQualityScreen(GxNode* screen) {
    carNode_->addChild(screen);
    // Must be set before placeClickArrow, which chooses the arrow's place by it. The delayed
    // second call moves the arrow back up if the screen is gone by then.
    qualityScreen_ = screen;
    placeClickArrow();
    gxAfter(this, kSecondsUntilQualityScreenIsGone, &Dino::placeClickArrow);
}

void Dino::growUp(GxNode* oldFigure, GxNode* newFigure, std::function<void()> done, float small, float full) {
    oldFigure->runAction(GxFadeOut::create(0.1f));
    newFigure->setScale(0.5f);
    // `done` runs after the whole bounce, 0.6 seconds in, long after the old figure has faded.
    newFigure->runAction(GxSequence::create({createBounce(small, full), GxCallLambda::create(std::move(done))}));
}

GxAction* Dino::createBounce(float small, float full) {
    // One wobble takes 0.2 seconds. With 0.8 and 1, a figure that starts at 0.5 grows to 1, then
    // goes to 0.8, 1, 0.8 and 1.
    GxAction* wobble = GxSequence::create({GxScaleTo::create(0.1f, small), GxScaleTo::create(0.1f, full)});
    return GxSequence::create({GxScaleTo::create(0.2f, full), GxRepeat::create(wobble, 2)});
}
