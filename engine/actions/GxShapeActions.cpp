/*
 * Moves a node's scale, rotation, skew and orbit angle between two values as progress runs from 0
 * to 1. Except for the orbit, start must run before update, because it reads the target's current
 * value into from_. The relative variants work out their end value there and leave update to the
 * absolute class they extend.
 */
#include "actions/GxShapeActions.h"

#include "actions/GxInterpolation.h"

GxScaleTo* GxScaleTo::create(float duration, float scaleX, float scaleY) {
    return gxAutorelease(new GxScaleTo(duration, {scaleX, scaleY}));
}

void GxScaleTo::start() {
    from_ = {getTarget()->getScaleX(), getTarget()->getScaleY()};
}

void GxScaleTo::update(float progress) {
    const GxPoint scale = gxInterpolate(from_, to_, progress);
    getTarget()->setScale(scale.x, scale.y);
}

GxScaleBy* GxScaleBy::create(float duration, float factorX, float factorY) {
    return gxAutorelease(new GxScaleBy(duration, {factorX, factorY}));
}

void GxScaleBy::start() {
    GxScaleTo::start();
    // The factor applies to the scale found at the start, so from_ must be filled first: 3 with a
    // factor of 2 aims at 6.
    to_ = gxSettle(from_, {from_.x * factor_.x, from_.y * factor_.y});
}

GxAction* GxScaleBy::reverse() const {
    // A factor of 0 has no inverse. Otherwise the factors 2 and 4 turn into 0.5 and 0.25.
    if (factor_.x == 0 || factor_.y == 0)
        return GxAction::reverse();
    return create(getDuration(), 1 / factor_.x, 1 / factor_.y);
}

GxRotateTo* GxRotateTo::create(float duration, float degrees) {
    return gxAutorelease(new GxRotateTo(duration, degrees));
}

void GxRotateTo::start() {
    from_ = getTarget()->getRotation();
    // The remainder lies between -180 and 180: from 350 to 10, the difference of -340 becomes a
    // turn of 20.
    turn_ = std::remainder(to_ - from_, 360.0f);
}

void GxRotateTo::update(float progress) {
    // In that example the sum would end on 370, so the last step sets the asked angle itself.
    getTarget()->setRotation(progress == 1 ? to_ : from_ + turn_ * progress);
}

GxRotateBy* GxRotateBy::create(float duration, float degrees) {
    return gxAutorelease(new GxRotateBy(duration, degrees));
}

// Doesn't call the base's start, which would shorten turn_: a change of 720 stays two whole turns.
void GxRotateBy::start() {
    from_ = getTarget()->getRotation();
    to_ = gxSettle(from_, from_ + turn_);
}

GxRotateBy* GxRotateBy::reverse() const {
    return create(getDuration(), -turn_);
}

GxSkewTo* GxSkewTo::create(float duration, float degreesX, float degreesY) {
    return gxAutorelease(new GxSkewTo(duration, {degreesX, degreesY}));
}

void GxSkewTo::start() {
    from_ = {getTarget()->getSkewX(), getTarget()->getSkewY()};
}

void GxSkewTo::update(float progress) {
    const GxPoint skew = gxInterpolate(from_, to_, progress);
    getTarget()->setSkewX(skew.x);
    getTarget()->setSkewY(skew.y);
}

GxSkewBy* GxSkewBy::create(float duration, float degreesX, float degreesY) {
    return gxAutorelease(new GxSkewBy(duration, {degreesX, degreesY}));
}

void GxSkewBy::start() {
    GxSkewTo::start();
    to_ = gxSettle(from_, from_ + change_);
}

GxSkewBy* GxSkewBy::reverse() const {
    return create(getDuration(), -change_.x, -change_.y);
}

GxOrbit* GxOrbit::create(float duration, float degrees, float change) {
    return gxAutorelease(new GxOrbit(duration, degrees, change));
}

void GxOrbit::update(float progress) {
    // Whole turns are taken off, so that a spin ends on the untouched picture.
    getTarget()->setOrbitAngle(std::fmod(from_ + change_ * progress, 360.0f));
}

GxOrbit* GxOrbit::reverse() const {
    // Starts where this one ends: from 30 by 60 becomes from 90 by -60.
    return create(getDuration(), from_ + change_, -change_);
}
