/*
 * Takes the dinosaur from the hatched egg to a teenager: the baby appears, is scanned and
 * caressed, and a brushing turns it into the next figure. Figures, shell pieces and rails are
 * passed from step to step through the registry, under keys of Dino. Each init calls
 * rebuildIfMissing for the figure it builds on before it sets up machines and particles.
 * launchAnim, where there is one, plays the change, and end puts the final state in place
 * directly.
 */
#include "dino/growth/BabySteps.h"

#include "actions/GxActions.h"
#include "dino/figure/LifeAnimator.h"
#include "dino/growth/Dino.h"
#include "dino/growth/EggSteps.h"
#include "ext/GxCallLambda.h"

namespace {

constexpr float kBottleTravel = 215;
constexpr float kBrushTravel = 210;

// The node is found through its entry, so the entry goes last. The key must still be registered.
void removeRegistered(tulvex::QVObjectRegisterer& registry, const char* key) {
    registry.getRegisteredObject<GxSprite*>(key)->removeFromParent();
    registry.unregisterObject(key);
}

} // namespace

// ---- ShowBabyStep

void ShowBabyStep::init() {
    rebuildIfMissing<HatchEggStep>(Dino::STEP_BABY_EGG);
    // One below the shell's parent, so that the baby is drawn behind the shell until that drops.
    const int behindShell = registered<GxSprite>(Dino::EGG_PART_BOTTOM_2)->getParent()->getZOrder() - 1;
    baby_ = addFigure(Dino::STEP_BABY).z(behindShell);
    machine_ = hang("trail2Step01a.png", 74);
    lower(machine_, 0.5f, kBottleTravel);
}

void ShowBabyStep::launchAnim() {
    DinoBuildStep::launchAnim();
    dropShell(Dino::EGG_PART_BOTTOM_1, -1);
    dropShell(Dino::EGG_PART_BOTTOM_2, 1);
    baby_->setOpacity(255);
    // The step counts as finished only in this callback, when the growing is over; the shell
    // pieces keep their own time.
    grow(registered<LifeAnimator>(Dino::STEP_BABY_EGG), baby_, whileAlive([this] {
             bringToLife(Dino::STEP_BABY, baby_);
             machineEndAnim();
             setAnimFinished();
         }));
    hay_.throwHay(baby_, {20, 20});
}

// With side -1 the piece slides to x -10 and tips to -40 degrees. It leaves scene and registry
// after 0.1 + 0.1 + 0.2 + 0.5 + 0.3 = 1.2 seconds.
void ShowBabyStep::dropShell(const char* part, float side) {
    registered<GxSprite>(part)->runAction(GxSequence::create(
        {GxMoveTo::create(0.1f, {10 * side, 0}), GxMoveTo::create(0.1f, {10 * side, -5}),
         GxRotateTo::create(0.2f, 40 * side), GxDelay::create(0.5f), GxFadeOut::create(0.3f),
         GxCallLambda::create([&registry = registry_, part] { removeRegistered(registry, part); })}));
}

void ShowBabyStep::end() {
    DinoBuildStep::end();
    baby_->setOpacity(255);
    bringToLife(Dino::STEP_BABY, baby_);
    removeFigure(Dino::STEP_BABY_EGG);
    removeRegistered(registry_, Dino::EGG_PART_BOTTOM_1);
    removeRegistered(registry_, Dino::EGG_PART_BOTTOM_2);
    machineEndAnim();
}

void ShowBabyStep::machineEndAnim() {
    hay_.clearParticles();
    sendAway(machine_, 0.1f, kBottleTravel);
}

// ---- BabyScanStep

void BabyScanStep::init() {
    rebuildIfMissing<ShowBabyStep>(Dino::STEP_BABY);
    scanner_.launchScan(getCarNode(), {registered<LifeAnimator>(Dino::STEP_BABY)->getBreathe()});
}

void BabyScanStep::end() {
    DinoBuildStep::end();
    scanner_.endScan();
}

// ---- BabyLoveStep

void BabyLoveStep::init() {
    rebuildIfMissing<BabyScanStep>(Dino::STEP_BABY);
    machine_ = hang({}, 25);
    // Anchored at the middle of its top edge, the arm swings like a pendulum. As a child of
    // machine_ it comes and goes with it.
    GxSprite* arm = addSprite(machine_, "trail3Step02a.png", {12, -33}).anchor(0.5f, 1);
    addSprite(machine_, "trail3Step02b.png", {0, 0});

    hearts_.init({getCarNode(), {45, 20}, {20, 20}});
    for (const char* heart : {"trail3Step02c.png", "trail3Step02d.png", "trail3Step02e.png"})
        hearts_.addParticles(heart);
    lower(machine_, 0.5f, 202, [arm] { loop(arm, {GxRotateTo::create(0.2f, -20), GxRotateTo::create(0.2f, 20)}); });
}

void BabyLoveStep::launchAnim() {
    DinoBuildStep::launchAnim();
    sendAway(machine_, 0.5f, 210);
    hearts_.clearParticles();
    setAnimFinished();
}

void BabyLoveStep::end() {
    DinoBuildStep::end();
    machine_->removeFromParent();
    hearts_.clearParticles();
}

// ---- BabyBrushStep

void BabyBrushStep::init() {
    rebuildIfMissing<ShowBabyStep>(Dino::STEP_BABY);
    teenager_ = addFigure(Dino::STEP_TEENAGER).scale(0.5f);
    leftBrush_ = addBrush(20, 1);
    rightBrush_ = addBrush(55, -1);
    overlay_ = addProp("trail3Step03e.png", {40, 10}).opacity(0).run(GxFadeTo::create(0.2f, 150));

    washParticles_.init({getCarNode(), {45, 20}, {40, 20}});
    for (const char* bubble : {"trail3Step03b.png", "trail3Step03c.png", "trail3Step03d.png"})
        washParticles_.addParticles(bubble);
}

GxSprite* BabyBrushStep::addBrush(float x, float side) {
    GxSprite* brush = hang("trail3Step03a.png", x).scale(side, 1);
    // The side reverses the stroke as well: the offset is -10 for the left brush and 10 for the
    // right, so they move in opposite directions.
    lower(brush, 0.2f, kBrushTravel, [brush, side] { moveToAndFro(brush, 0.2f, {0, -10 * side}); });
    return brush;
}

void BabyBrushStep::launchAnim() {
    DinoBuildStep::launchAnim();
    teenager_->setOpacity(255);
    grow(registered<LifeAnimator>(Dino::STEP_BABY), teenager_, whileAlive([this] {
             registry_.unregisterObject(Dino::STEP_BABY);
             bringToLife(Dino::STEP_TEENAGER, teenager_);
         }));

    for (GxSprite* brush : {leftBrush_, rightBrush_}) {
        // Ends the brushing first, whose own moves would disturb the lift.
        brush->stopAllActions();
        brush->runAction(GxSequence::create({GxMoveBy::create(0.2f, {0, kBrushTravel}), GxRemoveSelf::create()}));
    }
    StepParticlesParam burst{getCarNode(), {45, 20}, {60, 40}, 10};
    burst.repeat = 1;
    burstParticles_.init(burst);
    burstParticles_.addParticles("trail3Step04a.png");
    washParticles_.clearParticles();

    overlay_->stopAllActions();
    // clearNest runs after 0.1 + 0.2 = 0.3 seconds. Removing the overlay comes last, since that
    // ends its actions.
    overlay_->runAction(GxSequence::create(
        {GxFadeOut::create(0.1f), GxDelay::create(0.2f), call([this] { clearNest(); }), GxRemoveSelf::create()}));
}

void BabyBrushStep::clearNest() {
    burstParticles_.clearParticles();
    // Makes a new sequence for each rail, as one action can't run on two nodes.
    const auto fade = [] { return GxSequence::create({GxDelay::create(0.2f), GxFadeOut::create(0.2f)}); };
    registered<GxSprite>(Dino::BACK_RAIL)->runAction(fade());
    // Both rails fade alike, so the front one alone reports the finish, 0.2 + 0.2 = 0.4 seconds
    // from here.
    registered<GxSprite>(Dino::FRONT_RAIL)->runAction(GxSequence::create({fade(), call([this] {
                                                                              setAnimFinished();
                                                                              hay_.clearParticles();
                                                                          })}));
    hay_.throwHay(teenager_, {30, 0});
}

void BabyBrushStep::end() {
    DinoBuildStep::end();
    // clearNest only fades the rails, so they are still registered here.
    removeRegistered(registry_, Dino::FRONT_RAIL);
    removeRegistered(registry_, Dino::BACK_RAIL);
    removeFigure(Dino::STEP_BABY);
    teenager_->setOpacity(255);
    // init halved the scale, and end may come before the growing is over.
    teenager_->setScale(1);
    bringToLife(Dino::STEP_TEENAGER, teenager_);
    for (GxSprite* prop : {leftBrush_, rightBrush_, overlay_})
        prop->removeFromParent();
    washParticles_.clearParticles();
}
