/*
 * Assembles a decor from sprites that are children of one node, with trees and animations both
 * placed through initSprite. Tree parts are also handed to the wind animator, so the current
 * player has to be a DinoPlayer when they are added.
 */
#include "dino/shops/DinoShop.h"

#include "dino/DinoPlayer.h"
#include "dino/figure/Animator.h"
#include "graphics/GxSpriteFrameCache.h"
#include "shops/ShopPicture.h"
#include "ui/Layout.h"

void DinoShop::initWithParams(const std::string& gfxFile) {
    background_ = makeShopPicture(gfxFile);
    addChild(background_);
}

void DinoShop::addTrees(const std::string& sheet, const std::vector<Tree>& trees) {
    GxSpriteFrameCache::get()->addSpriteFramesWithFile(sheet);
    // Two passes add all trunks before the first crown: two trees give trunk 1, trunk 2, crown 1,
    // crown 2.
    for (const Tree& tree : trees)
        initTree(tree.trunk, WindAnimator::LAYER::Trunks);
    for (const Tree& tree : trees)
        initTree(tree.crown, WindAnimator::LAYER::Crowns);
}

void DinoShop::initTree(const std::string& frame, WindAnimator::LAYER layer) {
    GxSprite* part = initSprite(GxSprite::createOrEmpty(frame));
    static_cast<DinoPlayer*>(Player::get())->getWindAnimator().addToLayer(part, layer);
}

GxSprite* DinoShop::initSprite(GxSprite* sprite, GxPoint offset) {
    return addAt(this, sprite, kShopPictureCorner + offset).anchor(0, 0);
}

void DinoShop::addAnimation(const std::vector<std::string>& frames, float secondsPerFrame, float pause) {
    Animator animator;
    animator.init(frames, secondsPerFrame, Animator::kEndless, pause);
    initSprite(animator.getAnimatedSprite());
    animator.play();
}
