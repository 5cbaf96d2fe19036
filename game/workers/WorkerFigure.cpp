/*
 * Animates one worker by running short actions on a drawn body and its tagged child sprites. The
 * constructor finds the parts and records where each rests; mirroring, steps and helmet jumps
 * reckon from there, so shifts don't add up from beat to beat. `pose` starts one beat of a state,
 * with actions running side by side on different parts. The other methods are single gestures, and
 * several stop running actions first.
 */
#include "workers/WorkerFigure.h"

#include "actions/GxActions.h"
#include "customers/FigureParts.h"
#include "ext/RHDict.h"
#include "ui/Layout.h"
#include "workers/Worker.h"

namespace {

constexpr GxPoint kBodyPosition{0, 7};
constexpr float kBodyScale = 1.08f;
/// How far mirrored legs and a mirrored hammer are moved.
constexpr float kLegShift = 3;
constexpr float kHammerShift = 15;

// A missing child, or one that isn't a sprite, gives a new sprite without a parent, so callers can
// use the result without a null test.
GxSprite* childOrEmpty(GxNode* parent, int tag) {
    auto* child = dynamic_cast<GxSprite*>(parent->getChildByTag(tag));
    return child ? child : GxSprite::create();
}

// Both angles are absolute, so the limb ends at `angleBack` whatever its angle was before.
void swing(const WorkerFigure::Part& limb, float angle, float seconds, float angleBack, float secondsBack) {
    limb->runAction(
        GxSequence::create({GxRotateTo::create(seconds, angle), GxRotateTo::create(secondsBack, angleBack)}));
}

/// The first limb swings forward while the second swings back.
void scissor(const WorkerFigure::Part& first, const WorkerFigure::Part& second, float angle, float seconds,
             float secondsBack) {
    swing(first, angle, seconds, -angle, secondsBack);
    swing(second, -angle, seconds, angle, secondsBack);
}

} // namespace

WorkerFigure::Part::Part(GxNode* parent, int tag) : sprite(childOrEmpty(parent, tag)), rest(sprite->getPosition()) {}

// Members are set up in the order of their declaration: the body before the parts looked up in it,
// the left arm before the hammer, its child. The body's anchor is the middle of its bottom edge,
// so he turns about his feet.
WorkerFigure::WorkerFigure(GxNode* worker, GxSprite* drawn, const RHDict& look, bool isFighter)
    : body(addAt(worker, drawn, kBodyPosition).anchor(0.5f, 0).scale(kBodyScale).get()),
      leg1(body, FigurePart::kLeftLeg), leg2(body, FigurePart::kRightLeg), helmet(body, FigurePart::kHelmet),
      leftArm(body, FigurePart::kLeftArm), rightArm(body, FigurePart::kRightArm),
      hammer(leftArm.sprite, FigurePart::kHammer), shadow(addSprite(worker, "workerShadow.png", {0, 2})
                                                              .z(-1)
                                                              .opacity(100)
                                                              .scale(isFighter ? 1.4f : 0.7f, isFighter ? 1.6f : 1)
                                                              .get()),
      bubble(addSprite(worker, "workerBubble.png", {-size().width / 2, size().height / 2 + 4}).z(12).scale(0).get()) {
    addSprite(bubble, "donutSymbol.png", centered() + GxPoint(-1, 1)).z(1);
    if (look.hasObject("helmetOffset"))
        helmetOffset_ = look.getPoint("helmetOffset").x;
}

// Places each part from its rest position, so mirroring twice doesn't shift twice. On a body 40
// wide, an arm resting at x = 10 goes to 40 - 10 = 30, but a leg resting there only to 10 - 3 = 7.
void WorkerFigure::setFlipped(bool flipped) {
    body->setFlipX(flipped);
    const auto place = [flipped](const Part& part, float mirroredX) {
        part->setFlipX(flipped);
        part->setPosition({flipped ? mirroredX : part.rest.x, part.rest.y});
    };
    const float width = body->getContentSize().width;
    for (const Part* leg : {&leg1, &leg2})
        place(*leg, leg->rest.x - kLegShift);
    for (const Part* part : {&leftArm, &rightArm, &helmet})
        place(*part, width - part->rest.x);
    place(hammer, hammer.rest.x - kHammerShift);
    // A jump still running would carry the helmet away from its mirrored place.
    if (flipped)
        helmet->stopAllActions();
}

void WorkerFigure::takePicturesOf(GxSprite* drawn) {
    body->setDisplayFrame(drawn->getDisplayFrame());
    for (const Part* part : {&helmet, &leftArm, &rightArm, &leg1, &leg2})
        (*part)->setDisplayFrame(childOrEmpty(drawn, (*part)->getTag())->getDisplayFrame());
    hammer->setDisplayFrame(
        childOrEmpty(childOrEmpty(drawn, FigurePart::kLeftArm), FigurePart::kHammer)->getDisplayFrame());
    // The stand-in for a helmet that is still on its way is smaller.
    helmet->setScale(childOrEmpty(drawn, FigurePart::kHelmet)->getScale());
}

void WorkerFigure::pose(int state, int direction, int phase) {
    const float mirrored = direction == 1;
    const float plain = 1 - mirrored;
    // `bounceHelmet` subtracts this from the rest position. With an offset of 6 the helmet lands 6
    // to the left when mirrored, and at rest otherwise.
    const float helmetShift = helmetOffset_ ? *helmetOffset_ * mirrored : 2 * direction;
    switch (state) {
    case Worker::kIdle:
        // Phase 1 gives strides of 0 and 0, phase 2 gives 2 and -1, so he shifts his feet every
        // other beat.
        stepLegs(2 * phase - 2, 1 - phase, direction, 0.25f);
        scissor(leg1, leg2, 35, 0.25f, 0.15f);
        scissor(leftArm, rightArm, 25, 0.25f, 0.25f);
        bob(0.4f);
        bounceHelmet(helmetOffset_ ? (2 * *helmetOffset_ + 2) * mirrored : helmetShift, 0.5f, 1);
        break;
    case Worker::kWorking:
        for (const Part* leg : {&leg1, &leg2})
            (*leg)->setPosition(leg->rest - GxPoint(kLegShift * direction, 0));
        swing(rightArm, 45 * direction - 90, 0.2f, 0, 0.15f);
        leftArm->runAction(GxSequence::create({GxEase::bounceOut(GxRotateTo::create(0.25f, 360 * direction - 180)),
                                               GxRotateTo::create(0.1f, 40 * direction - 20)}));
        bob(0.2f);
        bounceHelmet(helmetShift, 0.5f, 1);
        break;
    case Worker::kGoing:
        stepLegs(2 * phase, -phase, direction, 0.1f);
        scissor(leg1, leg2, 90, 0.1f, 0.15f);
        scissor(leftArm, rightArm, 55, 0.1f, 0.15f);
        bob(0.1f);
        bounceHelmet(helmetShift, 0.1f, 3);
        break;
    case Worker::kHungry:
        stepLegs(2 * phase, -phase, direction, 0.25f);
        scissor(leg1, leg2, 15, 0.1f, 0.15f);
        // The arms move against each other, between 70 and 110 for direction 1 and between 250 and
        // 290 for direction 0.
        swing(rightArm, 180 * plain + 70, 0.1f, 180 * plain + 110, 0.1f);
        swing(leftArm, 180 * plain + 110, 0.1f, 180 * plain + 70, 0.1f);
        break;
    case Worker::kEating:
        swing(leftArm, 270 * plain + 90, 0.1f, 270 * plain + 35, 0.1f);
        bounceHelmet(2 * direction, 0.2f, 2);
        break;
    case Worker::kLeaving:
        scissor(leg1, leg2, 15, 0.1f, 0.15f);
        break;
    case Worker::kInTheAir:
        stepLegs(2 * phase, -phase, direction, 0.1f);
        scissor(leg1, leg2, 90, 0.1f, 0.15f);
        swing(rightArm, 270 * mirrored - 70, 0.1f, 270 * mirrored - 180, 0.15f);
        swing(leftArm, 270 * mirrored - 180, 0.1f, 270 * mirrored - 70, 0.15f);
        break;
    }
}

// Both landing spots are counted from rest. At phase 2 and direction 1, `kGoing` passes 4 and -2:
// leg1 lands at 4 - 4 = 0 and leg2 at -2 - 3 = -5.
void WorkerFigure::stepLegs(float stride1, float stride2, int direction, float seconds) {
    leg1->runAction(GxJumpTo::create(seconds, leg1.rest + GxPoint(stride1 - 4 * direction, 0), 1, 1));
    leg2->runAction(GxJumpTo::create(seconds, leg2.rest + GxPoint(stride2 - 3 * direction, 0), 1, 1));
}

// The jump ends where the body belongs; its negative height makes it a dip.
void WorkerFigure::bob(float seconds) {
    body->runAction(GxJumpTo::create(seconds, kBodyPosition, -0.5f, 1));
}

void WorkerFigure::bounceHelmet(float shift, float seconds, float height) {
    helmet->runAction(GxJumpTo::create(seconds, helmet.rest - GxPoint(shift, 0), height, 1));
}

// The limbs are stopped first, since a swing left over from `pose` would keep setting angles
// against these.
void WorkerFigure::wave() {
    for (const Part* limb : {&leg1, &leg2, &leftArm, &rightArm})
        (*limb)->stopAllActions();
    const float mirrored = isFlipped();
    rightArm->runAction(GxRotateTo::create(0.1f, 180 * mirrored + 90));
    leftArm->runAction(GxRepeat::create(GxSequence::create({GxRotateTo::create(0.1f, 270 * mirrored - 180),
                                                            GxRotateTo::create(0.15f, 270 * mirrored - 70)}),
                                        2));
    leg1->runAction(GxRotateTo::create(0.1f, 0));
    helmet->runAction(GxJumpTo::create(0.25f, helmet.rest, 15, 1));
}

// Stops nothing, so a leg that is still swinging must be stopped before, as `takeOutHammer` does.
void WorkerFigure::straightenLegs() {
    leg1->setRotation(0);
    leg2->setRotation(0);
}

void WorkerFigure::takeOutHammer() {
    leg1->stopAllActions();
    leg2->stopAllActions();
    straightenLegs();
    hammer->runAction(GxEase::elasticOut(GxScaleTo::create(0.5f, 1), 2));
}

void WorkerFigure::putAwayHammer() {
    // Otherwise the growth started by `takeOutHammer` would go on and bring the hammer back.
    hammer->stopAllActions();
    hammer->setScale(0);
}

void WorkerFigure::joltHelmet() {
    helmet->runAction(GxJumpTo::create(0.3f, helmet.rest, 10, 2));
}

void WorkerFigure::showFlame(const std::string& picture) {
    // Both actions run at once: three pulses would take 0.6 seconds, but the flame is removed
    // after 0.5.
    addSprite(body, picture, ofParent(0.5f, 0))
        .anchor(0.5f, 0)
        .z(-1)
        .run(GxRepeat::create(GxSequence::create({GxScaleTo::create(0.1f, 1.2f), GxScaleTo::create(0.1f, 1)}), 3))
        .run(GxSequence::create({GxDelay::create(0.5f), GxRemoveSelf::create()}));
}

void WorkerFigure::lieDown() {
    putAwayHammer();
    // The bubble belongs to the worker's node and doesn't turn with the body, so it is moved
    // instead: at a width of 40 to x = -20, or to 10 when mirrored.
    bubble->setPosition({(isFlipped() ? 30 : 0) - size().width / 2, size().height / 2 + 4});
    body->runAction(GxRotateTo::create(0.3f, isFlipped() ? 90 : -90));
    leg1->setRotation(10);
    leg2->setRotation(-10);
    leftArm->setRotation(-90);
    rightArm->setRotation(-90);
}

void WorkerFigure::getUpToEat(float seconds) {
    // The bubble's jumping repeats forever, so it has to be stopped as well as hidden.
    bubble->stopAllActions();
    bubble->setScale(0);
    body->runAction(GxRotateTo::create(0.2f, 0));
    leftArm->runAction(GxRotateTo::create(0.2f, 0));
    addSprite(leftArm.sprite, "workerDonuts.png", ofParent(1, 0))
        .z(-1)
        .flipX(isFlipped())
        .run(GxSequence::create({GxDelay::create(seconds), GxRemoveSelf::create()}));
}

void WorkerFigure::cheer() {
    leftArm->setRotation(180);
    shadow->setScale(0);
    showFlame("workerFirePink.png");
    helmet->stopAllActions();
    // A jump by {0, 0} comes down where it began, so the helmet flies up 50 and returns.
    helmet->runAction(GxJumpBy::create(0.2f, {0, 0}, 50, 1));
}
