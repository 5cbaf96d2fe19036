/*
 * Plays the teenager's stages of growth, each with its own equipment: measuring, a bath, a heat
 * lamp, a scan, a lesson and a meal. Each `init` first asks for the teenager that `BabyBrushStep`
 * leaves in the registry, then brings in the equipment and starts its loop once it is in place.
 * `launchAnim` takes the equipment away with an animation, and `end` removes it at once. Only the
 * meal changes the figure: it registers a hidden adult, which takes the teenager's place.
 */
#include "dino/growth/TeenagerSteps.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "dino/figure/DinoPuppet.h"
#include "dino/figure/LifeAnimator.h"
#include "dino/growth/BabySteps.h"
#include "dino/growth/Dino.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"

namespace {

// How far each machine comes down, and goes up again.
constexpr float kDeviceTravel = 210;
constexpr float kLampTravel = 180;
constexpr float kScanHeadTravel = 190;
constexpr float kBoardTravel = 210;
constexpr float kBowlTravel = 220;
constexpr float kTravelSeconds = 0.2f;

// Both lines use it, one for its vertical way and the other for its horizontal one.
constexpr float kMeasureSweep = 68;
constexpr int kBubbleCount = 10;
constexpr float kSecondsPerSign = 0.2f;

/// Both halves of the ring begin with the same picture.
std::vector<std::string> ringFrames(const char* half) {
    // With half "b" the list goes on with trail4Step04aAnim02b.png and ends with
    // trail4Step04aAnim11b.png, eleven frames in all.
    std::vector<std::string> frames{"trail4Step04aAnim01.png"};
    for (int number = 2; number <= 11; ++number)
        frames.push_back(gxFormat("trail4Step04aAnim%02d%s.png", number, half));
    return frames;
}

std::vector<std::string> beamFrames() {
    std::vector<std::string> frames;
    for (int number = 1; number <= 10; ++number)
        frames.push_back(gxFormat("trail4Step04cAnim%02d.png", number));
    return frames;
}

} // namespace

// ---- TeenagerMeasureStep

void TeenagerMeasureStep::init() {
    rebuildIfMissing<BabyBrushStep>(Dino::STEP_TEENAGER);
    measureDevice_ = hang("trail4Step01a.png", 30);
    GxNode* level = createLine(0, {50, 5});
    GxNode* upright = createLine(90, {80, 45});
    // As children of the device the lines come down, go up and disappear with it, so no other
    // method has to handle them.
    measureDevice_->addChild(level);
    measureDevice_->addChild(upright);
    // The sweeps start only when the device has arrived.
    lower(measureDevice_, kTravelSeconds, kDeviceTravel, [level, upright] {
        moveToAndFro(level, 0.6f, {0, kMeasureSweep});
        moveToAndFro(upright, 0.6f, {-kMeasureSweep, 0});
    });
}

GxNode* TeenagerMeasureStep::createLine(float angle, GxPoint position) {
    // The line is an empty node that holds the picture and its glow. The sweep moves the node, so
    // both travel together while the glow flickers on its own.
    GxNode* line = GxNode::create();
    line->setPosition(position);
    addSprite(line, "trail4Step01b.png", {0, 0}).rotation(angle);
    GxSprite* glow = addSprite(line, "trail4Step01c.png", {0, 0}).rotation(angle).opacity(0);
    loop(glow, {GxFadeIn::create(0.1f), GxFadeOut::create(0.1f)});
    return line;
}

void TeenagerMeasureStep::launchAnim() {
    DinoBuildStep::launchAnim();
    sendAway(measureDevice_, kTravelSeconds, kDeviceTravel);
}

void TeenagerMeasureStep::end() {
    DinoBuildStep::end();
    measureDevice_->removeFromParent();
}

// ---- TeenagerBrushStep

void TeenagerBrushStep::init() {
    rebuildIfMissing<BabyBrushStep>(Dino::STEP_TEENAGER);
    bathTub_ = addProp("trail4Step02a.png", {40, 10}).opacity(0);
    duck_ = addSprite(bathTub_, "canard.png", {20, 13});
    overlayBack_ = addSprite(bathTub_, "trail4Step02b.png", {3, 2}).anchor(0, 0).opacity(0);
    overlayFront_ = addSprite(bathTub_, "trail4Step02c.png", {2, 13}).anchor(0, 0).opacity(0);

    // The bubbles start at x 0 to 60 in the tub and rise 5 to 15 points, without end, as `repeat`
    // keeps its default.
    bubbles_.init({bathTub_, {30, 10}, {60, 10}});
    for (int bubble = 0; bubble < kBubbleCount; ++bubble)
        bubbles_.addParticle(createFlipBook({"trail4Step02d.png", "trail4Step02e.png", "trail4Step02f.png"}, 0.3f));
    // The water layers and the duck's swim wait until the tub has faded in.
    bathTub_->runAction(GxSequence::create({GxFadeIn::create(0.2f), call([this] { fillTub(); })}));
}

void TeenagerBrushStep::fillTub() {
    overlayBack_->runAction(GxFadeTo::create(0.2f, 127));
    overlayFront_->runAction(GxFadeIn::create(0.2f));
    // A scale of -1 turns the duck round before it hops 30 points to the right in two seconds;
    // then it turns back and returns. The two ways cancel out, so the duck doesn't drift however
    // often the loop of 4.2 seconds repeats.
    loop(duck_, {GxScaleTo::create(0.1f, -1, 1), GxJumpBy::create(2, {30, 0}, 5, 5), GxScaleTo::create(0.1f, 1, 1),
                 GxJumpBy::create(2, {-30, 0}, 5, 5)});
}

void TeenagerBrushStep::launchAnim() {
    DinoBuildStep::launchAnim();
    // The bubbles go first, because each new cycle would set them to full opacity again while the
    // tub fades.
    bubbles_.clearParticles();
    for (GxSprite* layer : {overlayBack_, overlayFront_})
        layer->runAction(GxFadeTo::create(0.2f, 0));
    // The tub fades where it stands instead of going up, and then `end` does the cleaning up and
    // closes the step.
    bathTub_->runAction(GxSequence::create({GxFadeOut::create(0.2f), call([this] { end(); })}));
}

void TeenagerBrushStep::end() {
    DinoBuildStep::end();
    bubbles_.clearParticles();
    bathTub_->removeFromParent();
}

// ---- TeenagerHeatStep

void TeenagerHeatStep::init() {
    rebuildIfMissing<BabyBrushStep>(Dino::STEP_TEENAGER);
    heatLamp_ = hang("trail4Step03a.png", 45);
    // The glow is a prop beside the lamp, not its child. It doesn't travel with the lamp, so it
    // stays dark until `switchOn` and has to be removed separately.
    heatGlow_ = addProp("trail4Step03b.png", {45, 55}).opacity(0);
    lower(heatLamp_, 0.3f, kLampTravel, [this] { switchOn(); });
}

void TeenagerHeatStep::switchOn() {
    // The pulse begins only after the first fade-in, so the two don't set the opacity at the same
    // time. It then swings between 127 and 255, 0.4 seconds a round.
    const auto pulse = [this] { loop(heatGlow_, {GxFadeTo::create(0.2f, 127), GxFadeTo::create(0.2f, 255)}); };
    heatGlow_->runAction(GxSequence::create({GxFadeIn::create(0.2f), call(pulse)}));
}

void TeenagerHeatStep::launchAnim() {
    DinoBuildStep::launchAnim();
    sendAway(heatLamp_, kTravelSeconds, kLampTravel);
    // The endless pulse must stop, or it would keep lighting up the glow during the fade-out.
    heatGlow_->stopAllActions();
    heatGlow_->runAction(GxSequence::create({GxFadeOut::create(kTravelSeconds), GxRemoveSelf::create()}));
}

void TeenagerHeatStep::end() {
    DinoBuildStep::end();
    heatGlow_->removeFromParent();
    heatLamp_->removeFromParent();
}

// ---- TeenagerScanStep

void TeenagerScanStep::init() {
    rebuildIfMissing<BabyBrushStep>(Dino::STEP_TEENAGER);
    scanHead_ = hang("trail4Step04a.png", 37);
    // The z orders put one half of the ring at the back, the beam just before it and the other
    // half in front, so the ring seems to go round the beam.
    addRays(ringFrames("b"), {37, 50}, -10);
    addRays(beamFrames(), {37, 55}, -9);
    addRays(ringFrames("a"), {37, 50}, 0);
    lower(scanHead_, kTravelSeconds, kScanHeadTravel, [this] {
        // The rays don't hang on the head but stand at their final place from the start, so they
        // are hidden until the head has come down to them.
        for (GxSprite* rays : rays_)
            rays->setVisible(true);
    });
}

void TeenagerScanStep::addRays(const std::vector<std::string>& frames, GxPoint position, int zOrder) {
    rays_.emplace_back(addAt(getCarNode(), createFlipBook(frames, 0.1f), position).z(zOrder).visible(false).get());
}

void TeenagerScanStep::launchAnim() {
    DinoBuildStep::launchAnim();
    // The rays would stay behind in the air when the head goes up, so they are taken away first.
    removeRays();
    sendAway(scanHead_, kTravelSeconds, kScanHeadTravel);
}

void TeenagerScanStep::end() {
    DinoBuildStep::end();
    removeRays();
    scanHead_->removeFromParent();
}

void TeenagerScanStep::removeRays() {
    for (GxSprite* rays : rays_)
        rays->removeFromParent();
}

// ---- TeenagerLearnStep

void TeenagerLearnStep::init() {
    rebuildIfMissing<BabyBrushStep>(Dino::STEP_TEENAGER);
    blackboard_ = hang("trail4Step05a.png", 93);
    // The signs must exist before the board arrives, because `startWriting` builds its sequence
    // from the children it finds then.
    addLesson();
    lower(blackboard_, kTravelSeconds, kBoardTravel, [this] { startWriting(); });
}

void TeenagerLearnStep::addLesson() {
    /// The next sign stands that share of this one's width further on, and the gap.
    constexpr struct {
        const char* picture;
        // A share of the width: 1 puts the next sign behind this one, 0.5 puts it over the middle.
        float advance;
        // Added after the advance. Its y part also moves all the signs that follow up or down.
        GxPoint gap;
    } kSigns[] = {{"trail4Step05b.png", 0.5f, {-3, -4}},
                  {"trail4Step05c.png", 1, {2, 0}},
                  {"trail4Step05d.png", 1, {0, 0}},
                  {"trail4Step05e.png", 1, {4, 0}},
                  {"trail4Step05f.png", 0, {0, 0}}};

    GxPoint place{12, 13};
    for (const auto& [picture, advance, gap] : kSigns) {
        const GxSprite* sign = addSprite(blackboard_, picture, place).opacity(0);
        // If the first picture is 20 wide, the second sign stands at x 12 + 20 * 0.5 - 3 = 19 and
        // y 13 - 4 = 9. The last sign has no successor, so its values are zero.
        place += GxPoint(sign->getContentSize().width * advance, 0) + gap;
    }
}

void TeenagerLearnStep::startWriting() {
    // Each round begins by wiping the board, as the signs are still visible from the round before.
    std::vector<GxAction*> lesson{call([this] {
        for (GxNode* sign : blackboard_->getChildren())
            sign->setOpacity(0);
    })};
    for (GxNode* sign : blackboard_->getChildren()) {
        // The call only starts the fade on the sign and returns at once; the delay after it makes
        // the next sign wait. Five signs and the closing pause take 5 * 0.2 + 0.2 = 1.2 seconds a
        // round.
        lesson.push_back(call([sign] { sign->runAction(GxFadeIn::create(kSecondsPerSign)); }));
        lesson.push_back(GxDelay::create(kSecondsPerSign));
    }
    lesson.push_back(GxDelay::create(kSecondsPerSign));
    loop(blackboard_, lesson);
}

void TeenagerLearnStep::launchAnim() {
    DinoBuildStep::launchAnim();
    sendAway(blackboard_, kTravelSeconds, kBoardTravel);
}

void TeenagerLearnStep::end() {
    DinoBuildStep::end();
    blackboard_->removeFromParent();
}

// ---- TeenagerFeedStep

void TeenagerFeedStep::init() {
    rebuildIfMissing<BabyBrushStep>(Dino::STEP_TEENAGER);
    // The adult is built now but stays invisible. It has to be registered before `feed` or `end`,
    // since both look it up without a check.
    addAdult();
    feedBowl_ = hang("trail4Step06a.png", 87);
    lower(feedBowl_, kTravelSeconds, kBowlTravel);
}

void TeenagerFeedStep::addAdult() {
    DinoPuppet* adult = DinoPuppet::create();
    adult->initWithArgs(dino_.getCarData());
    adult->stence();
    adult->setShadowVisible(false);
    addAt(getCarNode(), adult, getPlace(Dino::STEP_ADULT)).anchor(0.5f, 0).visible(false);
    registry_.registerObject(Dino::STEP_ADULT, adult);
    // The puppet's paint colour index is passed to the dinosaur, so that it matches the figure
    // shown from now on.
    dino_.setPaintColorIndex(adult->getPaintColorIndex());
}

void TeenagerFeedStep::launchAnim() {
    DinoBuildStep::launchAnim();
    // The bowl may still be on its way down, and that move would work against the way up.
    feedBowl_->stopAllActions();
    feedBowl_->runAction(GxSequence::create(
        {GxMoveBy::create(kTravelSeconds, {0, kBowlTravel}), GxRemoveSelf::create(), call([this] { feed(); })}));
}

void TeenagerFeedStep::feed() {
    auto* adult = registered<DinoPuppet>(Dino::STEP_ADULT);
    // Thirty pieces start at x 5 to 85 and rise 10 to 30 points, in the colour of the adult that
    // is still hidden.
    StepParticlesParam meal{getCarNode(), {45, 20}, {80, 20}, 30};
    meal.color = adult->getColor();
    food_.init(meal);
    food_.addParticles("trail4Step07a.png");
    // The food cycles are endless, so this timer ends the meal: at 0.7 seconds `growIntoAdult`
    // clears the pieces during their first cycle.
    gxAfter(adult, 0.7f, whileAlive([this] { growIntoAdult(); }));
}

void TeenagerFeedStep::growIntoAdult() {
    auto* adult = registered<DinoPuppet>(Dino::STEP_ADULT);
    adult->setVisible(true);
    // The callback holds the registry and not the step, so it needs only the registry to be alive
    // when it runs.
    grow(registered<LifeAnimator>(Dino::STEP_TEENAGER), adult,
         [&registry = registry_] { registry.unregisterObject(Dino::STEP_TEENAGER); });
    food_.clearParticles();
    setAnimFinished();
}

void TeenagerFeedStep::end() {
    DinoBuildStep::end();
    // This is the result without the growing: the teenager goes, and the adult prepared in `init`
    // is simply shown.
    removeFigure(Dino::STEP_TEENAGER);
    registered<DinoPuppet>(Dino::STEP_ADULT)->setVisible(true);
    feedBowl_->removeFromParent();
}
