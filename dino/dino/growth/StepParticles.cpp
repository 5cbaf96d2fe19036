/*
 * Runs small sprites through cycles of appearing, moving and fading. `init` sets the parameters,
 * then each sprite added waits briefly and repeats its cycle, in which the chosen method object
 * places and moves it. The emitter counts the finished cycles of all its sprites together to know
 * when to call back. The running actions point to the emitter, so it stops them when it is cleared
 * or destroyed.
 */
#include "dino/growth/StepParticles.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"

namespace {

constexpr float kStartDelay = 0.2f;
constexpr float kFadeSeconds = 0.5f;
constexpr float kJumpHeight = 40;
constexpr int kHayKinds = 6;
constexpr int kHayBits = 24;

// Up to half the width to either side, and 0.5 to 1.5 times the height: a spread of {100, -20}
// gives x from -50 to 50 and y from -10 to -30.
GxPoint drawTravel(GxSize spread) {
    const float sideways = (gxRandomFraction() - 0.5f) * spread.width;
    return {sideways, (gxRandomFraction() + 0.5f) * spread.height};
}

// Up to 0.1 seconds shorter or longer than asked, so that the particles don't move in step.
// Durations should therefore be above 0.1.
float drawTravelTime(float duration) {
    return duration - 0.1f + gxRandomFraction() * 0.2f;
}

} // namespace

void SPUp::animMethod(GxSprite* sprite, const StepParticlesParam& param) const {
    const GxPoint travel = drawTravel(param.size);
    // The cycle before ended with a fade, so the sprite must be made visible again.
    sprite->setOpacity(255);
    // The sideways part goes into the starting point, and the motion itself is straight up or
    // down.
    sprite->setPosition(param.position + GxPoint(travel.x, 0));
    sprite->runAction(GxMoveBy::create(drawTravelTime(param.duration), {0, travel.y}));
}

void SPJump::animMethod(GxSprite* sprite, const StepParticlesParam& param) const {
    const GxPoint target = param.position + drawTravel(param.size);
    sprite->setOpacity(255);
    sprite->setPosition(param.position);
    sprite->runAction(GxSequence::create(
        {GxJumpTo::create(drawTravelTime(param.duration), target, kJumpHeight, 1), GxFadeOut::create(0.1f)}));
}

void StepParticles::addParticles(const std::string& frameName) {
    if (!param_.parent) {
        gxLog("unable to add particles since parent is null");
        return;
    }
    for (int index = 0; index < param_.count; ++index) {
        GxSprite* sprite = GxSprite::createOrEmpty(frameName);
        sprite->setColor(param_.color);
        addParticle(sprite);
    }
}

void StepParticles::addParticle(GxSprite* sprite) {
    param_.parent->addChild(sprite);
    // Hidden until the first cycle places it, as it has no position of its own yet.
    sprite->setOpacity(0);
    particles_.emplace_back(sprite);
    gxAfter(sprite, kStartDelay, [this, sprite] { startCycles(sprite); });
}

void StepParticles::throwHay(GxNode* parent, GxPoint position) {
    // This replaces all the parameters given to `init` before.
    StepParticlesParam param{parent, position, {100, -20}};
    param.setAnimMethod<SPJump>();
    param.repeat = 1;
    param.duration = 0.2f;
    init(param);
    for (int bit = 0; bit < kHayBits; ++bit)
        addParticle(GxSprite::createOrEmpty(gxFormat("foin%02d.png", bit % kHayKinds + 1)));
}

void StepParticles::startCycles(GxSprite* sprite) {
    GxAction* cycle =
        GxSequence::create({GxCallLambda::create([this, sprite] { param_.method->animMethod(sprite, param_); }),
                            GxDelay::create(param_.duration), GxFadeOut::create(kFadeSeconds),
                            GxCallLambda::create([this] { countCycle(); })});
    if (param_.repeat == StepParticlesParam::kEndless)
        sprite->runAction(GxRepeatForever::create(cycle));
    else
        sprite->runAction(GxRepeat::create(cycle, param_.repeat));
}

void StepParticles::countCycle() {
    // The test for equality lets the callback run only once, though further sprites go on
    // counting. An endless repeat is -1, which a count that goes up from 0 doesn't meet.
    if (++finishedCycles_ == param_.repeat && param_.callback)
        param_.callback();
}

void StepParticles::clearParticles() {
    for (GxSprite* sprite : particles_) {
        // The actions hold a bare pointer to this emitter, so they mustn't run on after it.
        sprite->stopAllActions();
        sprite->removeFromParent();
    }
    particles_.clear();
}
