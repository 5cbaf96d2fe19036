/*
 * Plays the egg stages of a dinosaur's growth, from a small egg to a hatchling in a broken shell.
 * The steps hand their figures on through the registry: the egg registered by the first is scaled
 * by the second and removed by the last, which registers the hatchling and the shell halves
 * instead. In each step `init` sets the scene, `launchAnim` plays the way out, and `end` goes
 * straight to the result. Each step but the first begins by asking for what the step before it
 * leaves behind.
 */
#include "dino/growth/EggSteps.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "dino/growth/Dino.h"
#include "ext/GxParticleEffects.h"

namespace {

constexpr float kIncubatorFrameDelay = 0.2f;
constexpr float kTinyEggScale = 0.8f;
constexpr float kUnbornScale = 0.45f;
constexpr GxPoint kHatchlingSeat{2, 5};
constexpr float kShellTilt = 10;

GxSprite* createEgg(Dino& dino) {
    return dino.createSpriteName(dino.getCarData().getDictionaryEx(Dino::STEPS).getString(Dino::STEP_EGG_FINAL), false);
}

} // namespace

// ---- TinyEggStep

void TinyEggStep::init() {
    dino_.removePreview();
    dino_.getMasterNode()->addChild(GxParticleExplosionStars::create(40));

    // The holder starts 15 points low and at half height, and reaches its place and full height in
    // one second, so the pictures in it seem to rise out of the floor.
    eggHolder_ = addAt(getCarNode(), GxSprite::create(), {0, -15}).scale(1, 0.5f);
    // Three equal pictures lie on each other: the egg itself, an additive glow and a dark shade.
    // Only the first is registered, because the other two go when this step ends.
    registry_.registerObject(Dino::STEP_EGG, addEggPicture().get());
    glow_ = addEggPicture();
    glow_->setBlendFunc(kGxBlendAdditive);
    shade_ = addEggPicture().color(kGxBlack).opacity(140);
    incubator_.init(kIncubatorFrameDelay, eggHolder_);
    incubator_.introNoAnim();
    front_ = addProp("trail01Step01_front.png", {-6, 9}).anchor(0, 1).z(10);

    eggHolder_->runAction(GxTogether::create({GxMoveTo::create(1, {0, 0}), GxScaleTo::create(1, 1)}));
}

Placed<GxSprite> TinyEggStep::addEggPicture() {
    // The anchor is at the middle of the bottom edge, so the egg keeps standing on the same spot
    // when `GrowthEggStep` scales it from 0.8 to 1.
    return addAt(eggHolder_, createEgg(dino_), getPlace(Dino::STEP_EGG)).anchor(0.5f, 0).scale(kTinyEggScale);
}

void TinyEggStep::launchAnim() {
    DinoBuildStep::launchAnim();
    incubator_.outroAnim();
    front_->removeFromParent();

    const auto fade = [] { return GxSequence::create({GxDelay::create(0.2f), GxFadeTo::create(0.5f, 0)}); };
    shade_->runAction(fade());
    // Glow and shade fade alike, over 0.2 + 0.5 = 0.7 seconds, so the end of the glow's fade can
    // remove both and report the step as finished.
    glow_->runAction(GxSequence::create({fade(), call([this] {
                                             removeVeil();
                                             setAnimFinished();
                                         })}));
    particles_.init({getCarNode(), {45, 5}, {30, 10}, 10});
    particles_.addParticles("trail3Step04a.png");
}

void TinyEggStep::end() {
    DinoBuildStep::end();
    // The rise may still be running. It has to stop before the holder is set to its final scale
    // and place, or it would overwrite them.
    eggHolder_->stopAllActions();
    eggHolder_->setScale(1);
    eggHolder_->setPosition({0, 0});
    incubator_.outroAnim();
    front_->removeFromParent();
    removeVeil();
}

void TinyEggStep::removeVeil() {
    glow_->removeFromParent();
    shade_->removeFromParent();
}

// ---- GrowthEggStep

void GrowthEggStep::init() {
    rebuildIfMissing<TinyEggStep>(Dino::STEP_EGG);
    incubator_.init(kIncubatorFrameDelay, getCarNode());
    // The lights wait for the front part of the incubator to begin to move.
    incubator_.introAnim(whileAlive([this] { incubator_.blink(); }));
}

void GrowthEggStep::launchAnim() {
    DinoBuildStep::launchAnim();
    registered<GxSprite>(Dino::STEP_EGG)
        ->runAction(GxSequence::create({GxDelay::create(0.2f), Dino::createBounce(kTinyEggScale, 1)}));

    // With one cycle for each particle, the callback comes with the first cycle that ends: 0.2
    // seconds of start delay, 0.3 of motion and 0.5 of fading make one second.
    StepParticlesParam burst{getCarNode(), {40, 0}, {30, 30}, 15};
    burst.repeat = 1;
    burst.callback = [this] { setAnimFinished(); };
    particles_.init(burst);
    particles_.addParticles("trail4Step07a.png");
    machineEndAnim();
}

void GrowthEggStep::end() {
    DinoBuildStep::end();
    // Sets at once the scale to which the bounce in `launchAnim` leads.
    registered<GxSprite>(Dino::STEP_EGG)->setScale(1);
    machineEndAnim();
}

// The lights are sprites of their own, which `outroAnim` doesn't touch, so they are put out
// separately.
void GrowthEggStep::machineEndAnim() {
    incubator_.stopBlink();
    incubator_.outroAnim();
}

// ---- FinalEggStep

void FinalEggStep::init() {
    rebuildIfMissing<GrowthEggStep>(Dino::STEP_EGG);
    GxSprite* baby = dino_.createSpriteName(getAsset(Dino::STEP_BABY), false);
    baby->setScale(kUnbornScale);
    // Half of the width that scaling takes away, and half a point more: a baby 100 wide gets 100 *
    // 0.55 / 2 + 0.5 = 28.
    const GxPoint intoTheEgg{baby->getContentSize().width * (1 - kUnbornScale) / 2 + 0.5f, 5};
    // Neither sprite is added to the scene here, as the scanner makes outlines of its own from
    // them.
    scanner_.launchScan(getCarNode(), {createEgg(dino_), baby}, {{0, 0}, intoTheEgg});
}

void FinalEggStep::end() {
    DinoBuildStep::end();
    scanner_.endScan();
}

// ---- HatchEggStep

void HatchEggStep::init() {
    rebuildIfMissing<FinalEggStep>(Dino::STEP_EGG_FINAL); // Nobody registers it: the scanner leaves once more.
    // Hatchling and shell halves are prepared in a hidden layer, so the whole egg can stay in view
    // until `showHatchling` swaps them.
    layer_ = addAt(getCarNode(), GxNode::create(), getPlace(Dino::STEP_EGG)).visible(false);
    hatchling_ = addAt(layer_, dino_.createSpriteName(getAsset(Dino::STEP_BABY_EGG), false), {2, 0}).anchor(0.5f, 0);
    registry_.registerObject(Dino::STEP_BABY_EGG, hatchling_.data());
    bottomPart1_ = addBottomPart(Dino::EGG_PART_BOTTOM_1, -5);
    bottomPart2_ = addBottomPart(Dino::EGG_PART_BOTTOM_2, 5);
}

Placed<GxSprite> HatchEggStep::addShellPart(const char* part, GxPoint position) {
    const std::string picture = dino_.getCarData().getDictionaryEx(Dino::EGG_PARTS).getString(part);
    return addAt(layer_, dino_.createSpriteName(picture, false), position);
}

GxSprite* HatchEggStep::addBottomPart(const char* part, float x) {
    // The halves stand at z 1, before the hatchling, so it seems to sit inside the shell.
    GxSprite* half = addShellPart(part, {x, 0}).anchor(0.5f, 0).z(1);
    registry_.registerObject(part, half);
    return half;
}

void HatchEggStep::launchAnim() {
    DinoBuildStep::launchAnim();
    // The swap comes first, because the pieces thrown below are added to the layer and would be
    // hidden with it.
    showHatchling();
    hatchling_->runAction(GxMoveTo::create(0.2f, kHatchlingSeat));

    throwShellPart(Dino::EGG_PART_UP_1, {-5, 12});
    throwShellPart(Dino::EGG_PART_UP_2, {5, 12});
    for (const char* debris : {Dino::EGG_DEBRIS_1, Dino::EGG_DEBRIS_2, Dino::EGG_DEBRIS_3})
        throwShellPart(debris, {0, 0});
    hay_.throwHay(layer_, {20, 20});

    // `side` is -1 for the left half and 1 for the right: they move to x -3 and 3 and lean 10
    // degrees outwards.
    const auto tilt = [](float side) {
        return GxSequence::create({GxMoveTo::create(0.1f, {3 * side, 0}), GxRotateTo::create(0.2f, kShellTilt * side)});
    };
    bottomPart1_->runAction(tilt(-1));
    // The second half keeps the time for the whole step: after 0.1 + 0.2 + 0.1 = 0.4 seconds it
    // reports the end and clears the hay.
    bottomPart2_->runAction(GxSequence::create({tilt(1), GxDelay::create(0.1f), call([this] {
                                                    setAnimFinished();
                                                    hay_.clearParticles();
                                                })}));
}

void HatchEggStep::throwShellPart(const char* part, GxPoint position) {
    // A piece lands between 80 points left and 80 right of the layer's origin, 20 below it, after
    // an arc 20 to 60 high. It isn't registered, since it removes itself after fading.
    const GxPoint landing{gxRandomFraction() * 160 - 80, -20};
    const float height = 20 + gxRandomFraction() * 40;
    const int jumps = static_cast<int>(gxRandomBelow(3));
    addShellPart(part, position)
        .run(GxSequence::create(
            {GxJumpTo::create(0.4f, landing, height, jumps), GxFadeOut::create(0.5f), GxRemoveSelf::create()}));
}

void HatchEggStep::end() {
    DinoBuildStep::end();
    hatchling_->setPosition(kHatchlingSeat);
    showHatchling();
    bottomPart1_->setRotation(-kShellTilt);
    bottomPart2_->setRotation(kShellTilt);
}

// Both `launchAnim` and `end` come here, so the egg may already be gone; `hideFinalEgg` then
// returns early.
void HatchEggStep::showHatchling() {
    hideFinalEgg();
    layer_->setVisible(true);
    bringToLife(Dino::STEP_BABY_EGG, hatchling_);
}

void HatchEggStep::hideFinalEgg() {
    if (!registry_.hasObjectRegistered(Dino::STEP_EGG))
        return;
    // The sprite is looked up by its key, so it must leave the scene before the key is dropped.
    registered<GxSprite>(Dino::STEP_EGG)->removeFromParent();
    registry_.unregisterObject(Dino::STEP_EGG);
}
