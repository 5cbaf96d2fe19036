/*
 * Turns taps into work on the chest, and work into progress. A tap on the chest calls workers,
 * shows the bar and schedules workOnTreasureChest, which adds up what they achieve and opens the
 * chest once enough points are reached. A tap on the sign above the bar opens a popup instead,
 * whose answers open the chest at once or add points at the latest working speed. Each change of
 * currentPoints_ is copied to chestData_, from which the chest is saved.
 */
#include "factory/TreasureChest.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "store/SpeedUpPrices.h"
#include "store/finishNowLayer.h"
#include "ui/Flourishes.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

constexpr float kSecondsToComeOver = 4;

std::string describePoints(int points) {
    return gxFormat("%i%s", points, GxLocalize("msg_working_point").c_str());
}

float getChestFactor(const Worker& worker) {
    const RHDict model = recordOf(&worker).getDictionary("workerModelData");
    const TargetFactors factors = TargetFactors::forChest(model, /*minFields*/ 2);
    if (factors.isStrong)
        gxLog("CHEST BONUS");
    return factors.work;
}

} // namespace

// Touches

bool TreasureChest::onTouchBegan(const GxTouch& touch) {
    return active_ &&
           (GxSpriteExt::doStandardCheck(picture_, touch) || GxSpriteExt::doStandardCheck(speedUpSign_, touch));
}

void TreasureChest::onTouchEnded(const GxTouch& touch) {
    // Tested again on release, because the chest may have ended since the press, or a popup may
    // now be on top.
    if (!active_ || !GuiInfo::isOnGuiLevel(0))
        return;
    if (GxSpriteExt::doStandardCheck(picture_, touch))
        callWorkers();
    else if (GxSpriteExt::doStandardCheck(speedUpSign_, touch))
        offerSpeedUp();
}

void TreasureChest::callWorkers() {
    const int atWork = RHArray(Player::get()->getWorkerWorkingOnId(this)).count();
    // Only free places are filled, so repeated taps do not exceed the limit: with 5 allowed and 2
    // at work, 3 are called.
    Player::get()->callSomeWorker(ResearchManager::get()->getMaxWorkerPerChest() - atWork, this, kSecondsToComeOver);
    schedule(&TreasureChest::workOnTreasureChest);
    // Must happen in the same tap as the scheduling, since workOnTreasureChest moves the bar, the
    // gears and the sign that this creates.
    displayProgressBar(static_cast<float>(chestData_.getInt("wp")));
}

// The bar

void TreasureChest::displayProgressBar(float points) {
    if (!bar_)
        drawProgressBar();
    // Zero points fall back on the chest's requirement, and the label shows at least 1.
    const int shown = gxSaturatedInt(points != 0 ? points : requiredPoints_);
    pointsLabel_->setString(describePoints(shown != 0 ? shown : 1));
    // Hidden until workOnTreasureChest finds workers on the chest.
    speedUpSign_->setScale(0);
}

void TreasureChest::drawProgressBar() {
    bar_ = addSprite(getParent(), "loadBarBack.png", getPosition() + GxPoint{0, -8}).z(1500);
    barFill_ = addSprite(bar_, "loadBar.png", {0, 0}).anchor(0, 0).z(9);
    firstGear_ = addSprite(bar_, "whiteGear.png", {0, 0}).scale(0.25f).z(10);
    // The bounding box includes the scale, so the gear sits in the bar's lower left corner: a
    // picture of 40 by 40 shrinks to 10 by 10 and lands at {5, 7}.
    firstGear_->setPosition(firstGear_->getBoundingBox().size.center() + GxPoint{0, 2});
    secondGear_ = addSprite(bar_, "whiteGear.png", firstGear_->getPosition() + GxPoint{5, 5})
                      .scale(0.15f)
                      .color({10, 200, 255})
                      .z(10);
    pointsLabel_ = addLabel(bar_, describePoints(100), 8, centered()).scale(0.5f).color({67, 89, 89}).z(10);

    GxMoveBy* rise = GxMoveBy::create(0.5f, {0, 2});
    speedUpSign_ = addSprite(bar_, "speedUpFrame1.png", {25, 80})
                       .z(200)
                       .run(GxRepeatForever::create(GxSequence::create({rise, rise->reverse()})));
    if (Player::get()->useVertexZ())
        speedUpSign_->setVertexZ(20);
    // The ray belongs to the chest's picture, not to the bar, so it remains when finish removes
    // the bar and fades from view only with the chest's end.
    GxSprite* ray = addSprite(picture_, "carRay.png", ofParent(0.5f, 0) + GxPoint{0, 10})
                        .anchor(0.5f, 0)
                        .scale(2)
                        .opacity(200)
                        .z(-1);
    ray->setBlendFunc(kGxBlendAdditive);
}

// Work

double TreasureChest::getShareDone() const {
    // The last step or a skip can overshoot the requirement, hence the upper limit. A chest that
    // requires nothing counts as 0, which avoids dividing by zero.
    return requiredPoints_ > 0 ? std::clamp(currentPoints_ / requiredPoints_, 0.0, 1.0) : 0;
}

void TreasureChest::workOnTreasureChest(float seconds) {
    GxArray* workers = Player::get()->getWorkerWorkingOnId(this);
    lastFrameGain_ = 0;
    for (Worker* worker : GxForeach<Worker>(workers)) {
        // Workers assigned to the chest but not in the working state add nothing. Two that yield
        // 30 and 50 over a step of 0.05 seconds add 0.05 * 80 = 4 points.
        if (worker->getCurState() == Worker::getStateIsWorking())
            lastFrameGain_ += seconds * worker->workOnCar(seconds);
    }
    currentPoints_ += lastFrameGain_;
    chestData_.setDouble("currentWorkingPoint", currentPoints_);
    // The speed is renewed only when something was gained, so it keeps its last value while the
    // workers pause. In the example it is 4 / 0.05 = 80.
    if (lastFrameGain_ > 0) {
        pointsPerSecond_ = lastFrameGain_ / seconds;
        Player::get()->setShallSaveBrandData(true);
    }

    if (!workers->isEmpty())
        speedUpSign_->setScale(0.5f);
    // The gears turn against each other, the smaller one twice as fast, and stand still when
    // nothing is gained.
    firstGear_->setRotation(firstGear_->getRotation() + 15 * lastFrameGain_);
    secondGear_->setRotation(secondGear_->getRotation() - 30 * lastFrameGain_);
    const GxSize full = bar_->getContentSize();
    // The fill is cropped, not stretched: a quarter done on a bar 80 wide shows its first 20.
    barFill_->setTextureRect({0, 0, full.width * getShareDone(), full.height});

    // Kept last, because opening removes the bar that the lines above still use.
    if (currentPoints_ >= requiredPoints_)
        openSucceed();
}

void TreasureChest::displayMinusWorkingPoint(int points, Worker* worker) {
    if (!worker)
        return;
    Player::get()->shakeSprite(picture_, 1, 2 * gxRandomFraction(), 0.1f);
    // Points are shown in units of 60: a worker with 120 and a factor of 1.5 shows 3, and the
    // sound is chosen for 60 * 3 = 180.
    const int shown = gxSaturatedInt(worker->getCurentWp() * getChestFactor(*worker) / 60);
    worker->playHitSoundForWp(gxSaturatedInt(60.0 * shown), static_cast<float>(getShareDone()));
    showBlowPoints(worker->getWorkerSprite(), describePoints(shown));
}

// Paying instead

void TreasureChest::offerSpeedUp() {
    // While the workers are on their way, half an hour would bring nothing.
    GxCallFunc* skip = lastFrameGain_ > 0 ? GxCallFunc::create(this, &TreasureChest::skipTime) : nullptr;
    // Time and price are functions, so the popup can ask again while work goes on. With 600 points
    // missing at 20 per second, 30 seconds remain; without a known speed, 1 point per second is
    // assumed.
    finishNowPopup_ = finishNowLayer::create(
        GxCallFunc::create(this, &TreasureChest::speedUp), skip,
        [this] { return getMissingPoints() / (pointsPerSecond_ > 0 ? pointsPerSecond_ : 1); },
        [this] { return SpeedUpPrices::ofChest(getMissingPoints(), chestData_.getInt("wpPerCash")); });
    Player::get()->addPopupWindow(finishNowPopup_, 0);
}

void TreasureChest::speedUp() {
    // openSucceed would ignore an ended chest by itself, but the event must not be logged for it
    // either.
    if (finished_)
        return;
    openSucceed();
    GameManager::get()->logGameEvent("CHESTSPEEDUP");
}

void TreasureChest::skipTime() {
    if (finished_)
        return;
    // Only adds the points. If they are enough, the next run of workOnTreasureChest opens the
    // chest.
    currentPoints_ += finishNowLayer::kSecondsPerVideo * pointsPerSecond_;
    chestData_.setDouble("currentWorkingPoint", currentPoints_);
    Player::get()->setShallSaveBrandData(true);
}
