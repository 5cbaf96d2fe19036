/*
 * Dresses the empty lot with a tree that moves in the wind and a bulldozer that shakes while
 * construction is pending. `drawBuildButton` makes the sprites and collects the machine's parts;
 * `shakeBuldozer` sets those parts and the smoke going, and `buildTimeIsFinished` stops both.
 */
#include "dino/shops/DinoCommercialEmptyLot.h"

#include "actions/GxActions.h"
#include "dino/DinoPlayer.h"
#include "graphics/GxParticleSystem.h"
#include "graphics/GxSpriteFrameCache.h"
#include "ui/Layout.h"

namespace {

constexpr float kJiggleSeconds = 0.1f;

} // namespace

DinoCommercialEmptyLot* DinoCommercialEmptyLot::create() {
    return gxCreate<DinoCommercialEmptyLot>();
}

void DinoCommercialEmptyLot::drawBuildButton() {
    CommercialEmptyLot::drawBuildButton();
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("dino/shop/empty_lot/buldozer.plist");
    WindAnimator& wind = static_cast<DinoPlayer*>(Player::get())->getWindAnimator();
    wind.addToLayer(initSprite("trunk.png"), WindAnimator::LAYER::Trunks);
    wind.addToLayer(initSprite("leaves.png"), WindAnimator::LAYER::Crowns);

    // The shadow isn't among the parts, so it lies still while they shake.
    initSprite("buldozer_shadow.png");
    for (const char* frame : {"buldozer_back_wheel.png", "buldozer_back.png", "buldozer_front.png",
                              "buldozer_elevator.png", "buldozer_front_wheel.png"})
        buldozerParts_.emplace_back(initSprite(frame));
    smoke_ = addAt(this, GxParticleSystem::create("dino/shop/empty_lot/smoke.plist"), {310, 123}).scale(0.2f);
    if (smoke_)
        smoke_->stopSystem();
}

GxSprite* DinoCommercialEmptyLot::initSprite(const std::string& frame) {
    // The sprites share one position and corner, which lets `buildTimeIsFinished` put the parts
    // back with a single constant.
    return addSprite(this, frame, kGroundPosition).anchor(0, 0);
}

void DinoCommercialEmptyLot::displayPendingConstructionInterface() {
    CommercialEmptyLot::displayPendingConstructionInterface();
    shakeBuldozer();
}

void DinoCommercialEmptyLot::shakeBuldozer() {
    float delay = 0;
    for (GxSprite* part : buldozerParts_) {
        // The delays run from 0.1 to 0.5 seconds over the five parts. A jolt and its reverse take
        // 0.2 seconds together, so neighbours move in opposite directions.
        delay += kJiggleSeconds;
        GxMoveBy* jolt = GxMoveBy::create(kJiggleSeconds, {-1, 0});
        part->runAction(GxSequence::create(
            {GxDelay::create(delay), GxRepeatForever::create(GxSequence::create({jolt, jolt->reverse()}))}));
    }
    if (smoke_)
        smoke_->resetSystem();
}

void DinoCommercialEmptyLot::buildTimeIsFinished() {
    CommercialEmptyLot::buildTimeIsFinished();
    for (GxSprite* part : buldozerParts_) {
        part->stopAllActions();
        // Stopping can catch a part in mid-jolt, up to a point to the left.
        part->setPosition(kGroundPosition);
    }
    if (smoke_)
        smoke_->stopSystem();
}
