/*
 * Grants the prize of a draw and then plays a timed show of it. init grants and requests the save
 * before it builds the backdrop, the card and the car, so closing the show early costs the player
 * nothing. From then on timers drive the steps: the hit turns the card, and a worker then leaves
 * the card and the scene changes to his reveal. Other prizes wait for a tap on the turned card.
 * grantPrize fills workerModel_, and exitMenu reads it to choose between popping the scene and
 * replacing it.
 */
#include "gacha/GachaResult.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxParticleEffects.h"
#include "files/GxFileUtils.h"
#include "gacha/GachaResultCard.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "racing/SimpleCar.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerReveal.h"

namespace {

constexpr int kCarWithoutPool = 23;
constexpr float kDriveSeconds = 1.8f;
// Each moment is built on the one before, counted from init: the hit comes at 0.4 * 1.8 = 0.72 s,
// the transition at 4.32 s and the exit at 5.12 s. A longer drive shifts them all.
constexpr float kHitAt = 0.4f * kDriveSeconds;
constexpr float kTransitionAt = kHitAt + 3.6f;
constexpr float kExitAt = kTransitionAt + 0.8f;

// Rarity counts from 1, the pool from 0, and a rarity beyond the pool takes its last car. With
// three cars, rarity 2 gives entry 1 and rarity 5 gives entry 2. A rarity below 1 gives car 0
// itself, not the pool's first entry.
int carForRarity(const RHArray& pool, int rarity) {
    if (pool.count() == 0)
        return kCarWithoutPool;
    return rarity < 1 ? 0 : pool.getIntAt(std::min(rarity, pool.count()) - 1);
}

} // namespace

GxScene* GachaResult::scene(Gacha* machine, GxDictionary* prize) {
    GxScene* scene = GxScene::create();
    scene->addChild(gxCreate<GachaResult>(machine, RHDict(prize)));
    return scene;
}

// The initialiser reads the old clear colour before the body sets black, and the destructor puts
// it back.
GachaResult::GachaResult() : MenuScreen(/*touchPriority*/ 0), clearColorBefore_(GxDirector::get()->getClearColor()) {
    GxDirector::get()->setClearColor({0, 0, 0, 1});
}

GachaResult::~GachaResult() {
    GxDirector::get()->setClearColor(clearColorBefore_);
}

bool GachaResult::init(Gacha* machine, const RHDict& prize) {
    if (!MenuScreen::init())
        return false;
    result_ = prize;
    rarity_ = prize.getInt("rarity", 1);
    // A window that the prize opens stays behind in the scene below, so its GUI level must lie below ours.
    locker_.unlock();
    // Must run before makeCarEnter, because for a worker it replaces rarity_, which picks the car
    // here and the backdrop later.
    grantPrize();
    locker_.lock();
    saveAfterThisAction(); // Before he can wish for another prize.

    addBackdrop(this, "revealBg1.png").z(10);
    card_ = addAt(this, GachaResultCard::create(machine, prize), ofScreen(0.5f, 0.5f)).z(20).scale(0.8f);
    makeCarEnter(carForRarity(machine->getCarPool(), rarity_));
    return true;
}

void GachaResult::grantPrize() {
    switch (Gacha::typeOf(result_)) {
    case Gacha::ResultType::Worker:
        workerModel_ = WorkerManager::get()->getWorkerByName(result_.getString("worker"));
        // The worker's own rarity overrides the one in the prize.
        rarity_ = workerModel_.getInt("rarity", 1);
        return WorkerManager::get()->addWorkerByData(workerModel_, /*reveal*/ false);
    case Gacha::ResultType::Donuts:
        Player::get()->addPayingDonuts(result_.getInt("donuts")); // The draw was paid for, or an event's prize.
        return;
    case Gacha::ResultType::Consequence:
        return EventManager::get()->applyConsequence(result_.getDictionary("consequence"));
    case Gacha::ResultType::Nothing:
        return;
    }
}

void GachaResult::makeCarEnter(int carIndex) {
    const int color = CarLockManager::get()->getMenuColorIndexForCarIndex(carIndex);
    // Without a car the show still goes on: the collision below is timed on the screen itself, not
    // on the car.
    if (SimpleCar* car = SimpleCar::createSimpleCar(carIndex, color, /*updatesItself*/ true, /*singlePicture*/ false)) {
        addAt(this, car, ofScreen(-0.2f, 0.4f)).scale(1.3f).z(10);
        car->makeSmoke();
        car->moveCarBy(ofScreen(1.5f, 0), kDriveSeconds);
        gxAfter(car, kHitAt, &SimpleCar::makeSmoke);
    }
    gxAfter(this, kHitAt, &GachaResult::makeCarCardCollision);
    // Only a worker moves on by himself. For the rest no exit is scheduled, so onTouchEnded has to
    // close the screen.
    if (Gacha::typeOf(result_) == Gacha::ResultType::Worker) {
        gxAfter(this, kTransitionAt, &GachaResult::transitionToReveal);
        gxAfter(this, kExitAt, &GachaResult::exitMenu);
    }
}

void GachaResult::makeCarCardCollision() {
    addAt(this, GxParticleExplosionStars::create(40), card_->getPosition() - GxPoint{0, 50}).z(25).scale(1.5f);
    // Rarity 3 looks for revealBg3.png and falls back to revealBG.png if there is none. At z 15
    // the new backdrop fades in over the first one and the car, both at 10, but stays behind the
    // card at 20.
    const std::string ofRarity = gxFormat("revealBg%d.png", rarity_);
    addBackdrop(this, GxFileUtils::get()->isFileExist(ofRarity) ? ofRarity : "revealBG.png")
        .opacity(0)
        .z(15)
        .run(GxFadeIn::create(1));
    card_->revealCard();
}

void GachaResult::transitionToReveal() {
    // The strong pointer keeps the sprite alive between its two parents. Its world position must
    // be read before the removal, while it still has a parent to convert from.
    if (const GxPointer<GxSprite> worker = card_->getWorkerSprite()) {
        const GxPoint place = worker->getParent()->convertToWorldSpace(worker->getPosition());
        worker->removeFromParentAndCleanup(false);
        addAt(this, worker.data(), place)
            .scale(worker->getScale() * 1.5f)
            .z(25)
            .run(GxJumpTo::create(0.5f, {screenSize().width / 2, 150}, 30, 1))
            .run(GxScaleTo::create(0.5f, 3.5f));
    }
    card_->runAction(GxSequence::create({GxDelay::create(0.2f), GxMoveBy::create(1, {0, 600})}));
}

void GachaResult::onTouchEnded(const GxTouch& touch) {
    // The button's existence shows that the card has turned to a prize that needs collecting, but
    // the whole card takes the tap.
    if (card_->getBuyButton() && GxSpriteExt::doStandardCheck(card_->getCardSprite(), touch) && acceptsTouches())
        GxSpriteExt::validateButton(card_->getCardSprite(), this, &GachaResult::exitMenu);
}

void GachaResult::exitMenu() {
    // A timer or a tap may ask again after the screen has left its parent; then there is no scene
    // of ours left to pop.
    if (!getParent())
        return;
    // Taken out beforehand, so that nothing after the base class's exit reads a member of this
    // screen.
    const RHDict worker = workerModel_;
    MenuScreen::exitMenu();
    if (worker.isNull())
        GxDirector::get()->popScene();
    else
        GxDirector::get()->replaceScene(WorkerReveal::scene(worker, /*isNewWorker*/ false));
}
