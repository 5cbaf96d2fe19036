/*
 * Lets the player finish a building step early. A tap on the button leads to offerSpeedUp(), whose
 * popup calls back either speedUp(), which fills the working points up completely, or skipTime(),
 * which adds a fixed stretch of work. Neither ends the step itself: they raise
 * currentWorkingPoint_ and schedule workOnCar(), which does. Both first check workHasStarted_,
 * because the step can end while the popup is open. speedUp() also plays a light show and drops
 * rewards.
 */
#include "products/Car.h"
#include "store/SpeedUpPrices.h"

#include "audio/GxAudio.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarMotion.h"
#include "scene/GxDirector.h"
#include "scene/GxLayer.h"
#include "services/GameManager.h"
#include "store/finishNowLayer.h"
#include "ui/Flourishes.h"
#include "ui/GuiInfo.h"
#include "ui/Palette.h"

using namespace CarMotion;

namespace {

constexpr int kMaxRewardBase = 10000;
constexpr float kRewardDropHeight = 200;
constexpr float kSecondsUntilImpact = 0.2f;

void addHalo(GxNode* show) {
    // The rotation has no end of its own and stops when the show node is removed.
    addSprite(show, "rayOfLight.png", {0, 0})
        .scale(4)
        .opacity(0)
        .color({255, 255, 0})
        .z(15)
        .run(GxRepeatForever::create(GxRotateBy::create(1, 360)))
        .run(GxSequence::create({GxFadeIn::create(0.2f), GxDelay::create(0.5f), GxFadeOut::create(0.5f)}))
        ->setBlendFunc(kGxBlendAdditive);
}

/// One picture holds the beam and, below it, the pool of light at its foot.
GxSprite* addRay(GxNode* show, const GxRect& part, GxPoint position) {
    return addAt(show, GxSprite::createOrEmpty("speedUpRay.png", part), position).scale(0.2f).z(-5);
}

GxAction* flicker(float x, float y) {
    // Five rounds of 0.05 seconds each way take half a second and end at the scale they began
    // with.
    return GxRepeat::create(thereAndBack(GxScaleBy::create(0.05f, x, y)), 5);
}

/// The word shoots in from the side.
void addWord(GxNode* show, const std::string& text, GxColor3B color, GxPoint scale, GxPoint from, GxPoint to) {
    addEdgedLabel(show, text, 24, from)
        .color(color)
        .scale(scale.x, scale.y)
        .z(100)
        .run(GxSequence::create(
            {GxEase::elasticOut(GxMoveTo::create(0.4f, to)), GxDelay::create(0.5f), GxMoveBy::create(0.2f, {0, 20})}));
}

void dropPurchaseRewards(GxPoint around, int carIndex) {
    // A tenth of the price, capped, is the base. A price of 60000 gives 6000, so 3000 XP, 1500
    // coins and one donut. From 100000 on it stays at 5000 and 2500. The divisions round down, so
    // a very cheap car can give amounts of zero.
    const int base = std::min(kMaxRewardBase, CarLockManager::get()->getCarPriceInCoins(carIndex) / 10);
    const std::pair<int, int> rewards[] = {
        {JumpingIcon::kXp, base / 2}, {JumpingIcon::kCoins, base / 4}, {JumpingIcon::kDonuts, 1}};
    for (const auto& [kind, amount] : rewards) {
        JumpingIcon::create(Player::get()->getWorldNode(), around + GxPoint(scatter(50), 0), kind, amount,
                            kRewardDropHeight, /*deferWhilePopup*/ false);
    }
}

} // namespace

void Car::displaySpeedUp() {
    isSpeedUpOffered_ = true;
    speedUpButton_->resumeSchedulerAndActions();
    speedUpButton_->setScale(0.5f);
}

void Car::hideSpeedUp() {
    isSpeedUpOffered_ = false;
    // The button stays in the scene at scale zero. Pausing keeps its own actions from changing
    // that scale until displaySpeedUp() resumes them.
    speedUpButton_->pauseSchedulerAndActions();
    speedUpButton_->setScale(0);
}

bool Car::speedUpTouched(const GxTouch& touch) {
    // The flag is needed because the hidden button is still there to be tested.
    return isSpeedUpOffered_ && GuiInfo::isOnGuiLevel(0) &&
           Player::get()->touchCheckForSprite(speedUpButton_, touch, 1);
}

void Car::offerSpeedUp() {
    if (workingPointRate_ <= 0)
        return;
    // Time and price are functions, so the popup can ask again as the seconds run down. They and
    // the callbacks point to this car, which must therefore live as long as the popup may call
    // them.
    finishNowPopup_ = finishNowLayer::create(
        GxCallFunc::create(this, &Car::speedUp), GxCallFunc::create(this, &Car::skipTime),
        [this] { return getSecondsLeft(); }, [this] { return SpeedUpPrices::ofGrowth(getSecondsLeft()); });
    Player::get()->addPopupWindow(finishNowPopup_, 0);
}

void Car::speedUp() {
    if (!workHasStarted_) // The step has ended meanwhile, and must not end twice.
        return;
    // Logged before the working points are filled up below, so that the completion is the one at
    // the moment of purchase.
    GameManager::get()->logGameEvent("SPEEDUP_CAR", {{"CAR_MODEL", std::to_string(carToBuild_)},
                                                     {"COMPLETION", std::to_string(getProgress() * 100.0)}});

    hideSpeedUp();
    if (auto* spray = dynamic_cast<GxParticleSystem*>(masterNode_->getChildByTag(kPaintSprayTag)))
        spray->stopSystem();
    // The crew's quality is counted before the next line sends the workers off the car.
    addQualityOfCrew();
    Player::get()->makeWorkerFinishWorkingOnId(this);
    currentWorkingPoint_ = requiredWorkingPoint_;
    schedule(&Car::workOnCar); // The next frame ends the step, also when the workers had left.
    updateDataInCarSlotProduction();
    Player::get()->setShallSaveProductionData(true);

    setClickArrowVisible(false);
    playSpeedUpShow();
    const GxPoint floor = masterNode_->getPosition() + GxPoint(0, -15);
    dropPurchaseRewards(floor, carToBuild_);
    dropQuestLoot(floor);
}

void Car::playSpeedUpShow() {
    GxAudio::get()->playEffect("speedUpRay.mp3", false, 1, 0.5f, 0.8f);
    GxAudio::get()->playEffect("superSpeedVoice.mp3", false, 1, 0.5f, 0.4f);
    GxNode* show = GxNode::create();
    masterNode_->addChild(show, -5);
    clickArrow_->setVisible(false); // It would ask for the next step in front of the words.

    GxLayer* backdrop = Player::get()->addBigBlackSquareToSelf(show, -10);
    const GxSize window = GxDirector::get()->getWinSize();
    backdrop->setScale(backdrop->getScale() / 2);
    backdrop->setPosition(backdrop->getPosition() - GxPoint(window.width, window.height));

    // The beam first shoots to its full length, then widens, flickers and fades: 0.2 + 0.2 + 0.5 +
    // 0.2 = 1.1 seconds. Then cleanRayNode() removes the whole show, so anything added to it has
    // to be done by that time.
    addRay(show, {0, 0, 64, 32}, {0, 140})
        ->runAction(GxSequence::create({GxScaleBy::create(0.2f, 1, 50), GxScaleBy::create(0.2f, 5, 1), flicker(1.1f, 1),
                                        GxFadeOut::create(0.2f), GxCallFunc::create(this, &Car::cleanRayNode, show)}));
    // Starts as the beam reaches full length and also ends after 1.1 seconds: 0.2 of waiting, 0.2
    // out, 0.5 of flicker and 0.2 back.
    GxAction* spread = GxScaleBy::create(0.2f, 10);
    addRay(show, {0, 34, 64, 30}, {0, -20})
        ->runAction(
            GxSequence::create({GxDelay::create(kSecondsUntilImpact), spread, flicker(1.1f, 1.1f), spread->reverse()}));
    addHalo(show);
    addWord(show, GxLocalize("lbl_car_super"), {128, 240, 100}, {0.7, 0.8}, {-160, 50}, {-5, 45});
    addWord(show, GxLocalize("lbl_car_speed"), kBrightGold, {0.5, 0.5}, {160, 30}, {5, 30});

    // Runs on the car and not on the show, so that removing the show cannot cut it off.
    runAction(GxSequence::create({GxDelay::create(kSecondsUntilImpact),
                                  GxCallFunc::create(Player::get(), &Player::shakeCamera),
                                  GxCallFunc::create(this, &Car::makeSpeedUpRayParticles)}));
}

void Car::makeSpeedUpRayParticles() {
    GxParticleSystem* stars = GxParticleSpeedUpRay::create();
    stars->setBlendAdditive(true);
    // Added beside the show, so the stars can outlast it.
    masterNode_->addChild(stars);
}

void Car::cleanRayNode(GxNode* show) {
    // Takes the beam, halo, words and backdrop along, as they are all children of the show. The
    // arrow hidden by playSpeedUpShow() can then come back.
    show->removeFromParent();
    clickArrow_->setVisible(true);
}

void Car::skipTime() {
    if (!workHasStarted_)
        return;
    // Pace times seconds: at 3 points a second, 10 seconds would add 30. The sum is not capped
    // here and may pass requiredWorkingPoint_.
    currentWorkingPoint_ += lastPace_ * finishNowLayer::kSecondsPerVideo;
    schedule(&Car::workOnCar); // It may end the step, also when the workers had left.
    updateWpPointInCarSlot();
}
