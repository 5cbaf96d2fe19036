/*
 * Builds the wash from back to front: trees, picture, the first water animation, the bather, the
 * second water animation, then leaves, foam, bubbles and a last sprite. The order of the calls is
 * the order of the layers, so moving one changes what covers what.
 */
#include "dino/shops/DinoShopWash.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "dino/figure/DinoPuppet.h"
#include "ext/GxUtils.h"
#include "ext/RHDict.h"
#include "graphics/GxSpriteFrameCache.h"
#include "products/CarLockManager.h"

namespace {

constexpr int kBatherModel = 5;
constexpr int kRisingBubbles = 15;

} // namespace

void DinoShopWash::initWithParams(const std::string& gfxFile) {
    // Unlike in the other decors the trees go in before the picture, which puts them behind it.
    addTrees("dino/shop/dino_wash/dino_wash_trees.plist", {{"dinoWashTronc1.png", "dinoWashArbre1.png"},
                                                           {"dinoWashTronc2.png", "dinoWashArbre2.png"},
                                                           {"dinoWashTronc3.png", "dinoWashArbre3.png"}});
    DinoShop::initWithParams(gfxFile);

    // The sheet has to be loaded before the frames below are asked for by name.
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("dino/shop/dino_wash/dino_wash.plist");
    addAnimation({"dinoWashAnim1A.png", "dinoWashAnim2A.png", "dinoWashAnim3A.png", "dinoWashAnim4A.png"}, 0.1f);
    addBather();
    addAnimation({"dinoWashAnim1B.png", "dinoWashAnim2B.png", "dinoWashAnim3B.png", "dinoWashAnim4B.png"}, 0.1f);
    addAnimation({"dinoWashAnimFeuille1.png", "dinoWashAnimFeuille2.png", "dinoWashAnimFeuille3.png",
                  "dinoWashAnimFeuille4.png"},
                 0.2f);
    initBubble("dinoWashMousse1.png", {140, 90});
    initBubble("dinoWashMousse2.png", {190, 90});
    initBubble("dinoWashMousse3.png", {240, 85});
    initBubble("dinoWashMousse4.png", {265, 95});
    addRisingBubbles();
    initSprite(GxSprite::createOrEmpty("dinoWash+Pierres.png"));
}

void DinoShopWash::addBather() {
    DinoPuppet* bather = DinoPuppet::create();
    bather->initWithArgs(CarLockManager::get()->getCarData(kBatherModel));
    addChild(bather);
    // Needs the background, so the base class must have run first. With the picture at (0, 0) and
    // a bounding box of 60 by 80, the bather starts at (160, 110).
    bather->initIA(getBg()->getPosition() + toPoint(bather->boundingBox().size) + GxPoint(100, 30));
    bather->setShadowVisible(false);
}

void DinoShopWash::initBubble(const std::string& frame, GxPoint offset) {
    // Drawn once for each bubble, so that they swell out of step. A fraction of 0.5 gives 2.5
    // seconds of growing and 2.5 of shrinking, over and over.
    const float seconds = 2 + gxRandomFraction();
    GxAction* swell = GxSequence::create({GxScaleTo::create(seconds, 1.3f), GxScaleTo::create(seconds, 1)});
    initSprite(GxSprite::createOrEmpty(frame), offset)->runAction(GxRepeatForever::create(swell));
}

void DinoShopWash::addRisingBubbles() {
    StepParticlesParam param;
    param.parent = this;
    param.position = {220, 60};
    param.size = {140, 20};
    param.count = kRisingBubbles;
    param.duration = 1;
    bubbles_.init(param);
    bubbles_.addParticles("dinoWashBulle.png");
}
