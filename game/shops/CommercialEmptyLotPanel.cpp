/*
 * Draws the plot's panel and answers its touches. The panel has two faces:
 * drawNewBuildingInterface makes it with the build button, and displayPendingConstructionInterface
 * turns the same panel into a progress display, so it needs the first to have run. While work goes
 * on, updateDisplayedTime refreshes the texts and also carries the progress into the player's
 * saved data. Touches lead to the store when nothing is built, otherwise to the workers or the
 * offer to finish now.
 */
#include "shops/CommercialEmptyLot.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHDict.h"
#include "factory/LayerBuilder.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "scene/GxDirector.h"
#include "shops/StreetShows.h"
#include "store/CarShopLayer.h"
#include "store/StoreCategory.h"
#include "ui/Flourishes.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"
#include "ui/Plate.h"
#include "workers/Worker.h"

namespace {

constexpr GxColor3B kLightBlue{92, 222, 255};
constexpr GxColor3B kLockedGrey{166, 166, 166};
constexpr float kArrowScale = 2;

// Longer texts shrink to fit: 14 characters get 0.5, 15 get 0.42 and 16 or more 0.4.
float progressTextScale(const std::string& text) {
    const std::size_t length = gxCountCharacters(text);
    return length >= 16 ? 0.4f : length == 15 ? 0.42f : 0.5f;
}

} // namespace

// While nothing is built

void CommercialEmptyLot::drawBuildButton() {
    drawNewBuildingInterface();
}

void CommercialEmptyLot::drawNewBuildingInterface() {
    const float middle = backgroundSprite_->getContentSize().width / 2;
    GxSprite* panel = addSprite(this, "finishNowWindow.png", {middle, 130}).scale(0.5f).shadow().z(10);
    buildZonePanel_ = panel;
    arrowSprite_ = addSprite(panel, "greenArrow.png", ofParent(0.5f, 0) + GxPoint(0, -20))
                       .scale(kArrowScale)
                       .z(10)
                       .run(StreetShows::makeArrowBounce());
    titleLabel_ = addLabel(panel, GxLocalize("lbl_commercial_empty_build_zone"), 12, ofParent(0.5f, 0.75f));
    actionButton_ =
        addButton(panel, "greenButton.png", GxLocalize("btn_commercial_empty_build"), 16, ofParent(0.5f, 0.3f));

    if (Player::get()->isTutorialFinished("carIsReadyToSale"))
        return;
    // The button stays locked until the tutorial step is done. The listener looks up the button
    // only when called, so it unlocks the one that stands there then.
    setBuildButtonLocked(true);
    tutorialListener_.beginListen("tutorial_carIsReadyToSale", [this] { setBuildButtonLocked(false); });
}

// The opacity is more than looks: onTouchBegan takes touches only at 255, so a locked button also
// keeps the plot from reacting. The arrow is hidden by opacity here, since updateDisplayedTime
// uses its scale.
void CommercialEmptyLot::setBuildButtonLocked(bool locked) {
    actionButton_->setOpacity(locked ? 100 : 255);
    actionButton_->setColor(locked ? kLockedGrey : kGxWhite);
    arrowSprite_->setOpacity(locked ? 0 : 255);
}

void CommercialEmptyLot::makeAStarForBuildButton() {
    GxSprite* stars = Player::get()->makeRotatingStarsForSprite(actionButton_);
    stars->setScale(stars->getScale() / 2);
}

// During a construction

void CommercialEmptyLot::displayPendingConstructionInterface() {
    GxSprite* panel = buildZonePanel_;
    const RHDict construction = Player::get()->getPendingConstructionData();
    actionButton_->removeFromParent();
    titleLabel_->removeFromParent();

    addLabel(panel, GxLocalize("lbl_commercial_empty_soon_here"), 8, ofParent(0.5f, 0.87f)).color(kLightBlue);
    addLabel(panel, construction.getLocalizedString("name"), 16, ofParent(0.5f, 0.7f) + GxPoint(0, 2));
    addProgressBar();
    addSprite(panel, "workerHelmet.png", ofParent(0.9f, 0.5f) + GxPoint(0, 2)).scale(1.5f);
    workerCountLabel_ =
        addLabel(panel, "", 8, ofParent(0.9f, 0.5f) + GxPoint(0, -10)).anchor(0.5f, 1).color(kLightBlue);
    actionButton_ = addButton(panel, "greenButton.png", GxLocalize("btn_finish_now"), 8, ofParent(0.5f, 0.05f));

    // updateDisplayedTime draws no text that equals the last one shown. Cleared, it draws the
    // first text of this construction in any case.
    shownProgress_.clear();
    updateDisplayedTime();
    updateProgressBar();
}

void CommercialEmptyLot::addProgressBar() {
    const float width = buildZonePanel_->getContentSize().width;
    addPlate(buildZonePanel_, {0.65f * width, 40}, {22, 41, 74}, ofParent(0.5f, 0.4f) + GxPoint(0, 2), 7);
    progressBarBackground_ =
        addPlate(buildZonePanel_, {0.6f * width, 12}, kGxWhite, ofParent(0.5f, 0.4f) + GxPoint(0, -7), 4).z(10);
    // Starts without a size, which updateProgressBar gives it. Anchored at the background's lower
    // left corner, it grows to the right.
    progressBar_ = addPlate(progressBarBackground_, {}, {255, 150, 40}, {0, 0}, 4).anchor(0, 0).z(9);
}

// Half the points on a background 120 wide make a bar of 60. workOnBuilding calls this each frame,
// more often than the texts change.
void CommercialEmptyLot::updateProgressBar() {
    const GxSize full = progressBarBackground_->getContentSize();
    progressBar_->setTextureRect({0, 0, full.width * getProgress(), full.height});
}

void CommercialEmptyLot::updateDisplayedTime() {
    const int workers = countWorkers();
    // The arrow points at the plot only while nobody works there.
    arrowSprite_->setScale(workers > 0 ? 0 : kArrowScale);
    workerCountLabel_->setString(gxFormat("%i/%i", workers, ResearchManager::get()->getMaxWorkerPerBuilding()));

    const std::string progress = gxFormat("%i &O/%i%s", gxSaturatedInt(currentWorkingPoint_), constructionPoint_,
                                          GxLocalize("msg_working_point").c_str());
    // Stored on each call, before the early return, because speedUp and a restart rely on the
    // exact value. A save is asked for only when the text changes: going from 12.1 to 12.3 points
    // shows the same number and asks for none.
    RHDict(Player::get()->getPendingConstructionData()).setDouble("currentWorkingPoint", currentWorkingPoint_);
    if (progress == shownProgress_)
        return;
    Player::get()->setShallSavePlayerData(true);
    shownProgress_ = progress;
    updateProgressText();
}

void CommercialEmptyLot::updateProgressText() {
    // The text is made anew at each change. Before the first one there is nothing to remove.
    if (progressText_)
        progressText_->removeFromParent();
    progressText_ = addColoredText(buildZonePanel_, shownProgress_, 24, ofParent(0.5f, 0.55f) + GxPoint(0, -7),
                                   1.9f * buildZonePanel_->getContentSize().width, {kLightBlue})
                        .scale(progressTextScale(shownProgress_))
                        .z(100);
}

void CommercialEmptyLot::displayMinusWorkingPoint(int, Worker* worker) {
    if (!worker || !worker->getWorkerSprite())
        return;
    // The amount passed in isn't used; the worker's own points count. With 200 the text shows 3,
    // and the sound gets the rounded 180.
    const int pointsPerSecond = gxSaturatedInt(worker->getCurentWp() / 60);
    worker->playHitSoundForWp(pointsPerSecond * 60, getProgress());

    const std::string text = gxFormat("%i%s", pointsPerSecond, GxLocalize("msg_working_point").c_str());
    showBlowPoints(worker->getWorkerSprite(), text);
}

void CommercialEmptyLot::makeSpeedUpRayParticles() {
    addChild(GxParticleSpeedUpRay::create());
}

// Touches

bool CommercialEmptyLot::onTouchBegan(const GxTouch& touch) {
    // Either the ground or the panel will do, but a popup above or a locked button turns the touch
    // away.
    return isRunning() && GuiInfo::isOnGuiLevel(0) && actionButton_->getOpacity() == 255 &&
           (GxSpriteExt::doStandardCheck(backgroundSprite_, touch) ||
            GxSpriteExt::doStandardCheck(buildZonePanel_, touch));
}

void CommercialEmptyLot::onTouchEnded(const GxTouch& touch) {
    // Asked again, as a popup may have opened since the touch began.
    if (!GuiInfo::isOnGuiLevel(0))
        return;
    if (isBuilding()) {
        if (GxSpriteExt::doStandardCheck(actionButton_, touch))
            offerToFinishNow();
        // No else here: where the button lies over the ground, one touch makes the offer and calls
        // workers too.
        if (GxSpriteExt::doStandardCheck(backgroundSprite_, touch))
            callWorkers();
    } else if (GxSpriteExt::doStandardCheck(buildZonePanel_, touch)) {
        // The whole panel counts as the build button, while a touch released on the ground alone
        // does nothing.
        GxSpriteExt::validateButton(actionButton_, this, &CommercialEmptyLot::buildZone);
        actionButton_->removeChildByTag(MarkTags::kStars);
    }
}

void CommercialEmptyLot::buildZone() {
    GxScene* scene = LayerBuilder::get()->createShopLayer();
    // Asked for after the layer is created and set before the scene is pushed, so the store comes
    // up on its buildings.
    if (CarShopLayer* store = Player::get()->getShopScene())
        store->setActiveCategory(kBuildingsCategory);
    GxDirector::get()->pushScene(scene);
}
