/*
 * Carries out actions that are done in a single `update` and ignore its progress. Most work on the
 * target node, while a call goes to its own receiver. Showing, hiding and flipping reverse into
 * their opposites; the others fall back on a copy.
 */
#include "actions/GxInstantActions.h"

#include "graphics/GxSprite.h"

// So a reversed call calls the same method again, and a reversed removal still removes.
GxAction* GxActionInstant::reverse() const {
    return GxCopy(this);
}

GxCallFunc* GxCallFunc::create(GxObject* receiver, Method method) {
    return gxAutorelease(new GxCallFunc(receiver, method));
}

// The flag, not the argument, decides what is passed, so a null argument arrives as null and not
// as the node.
GxCallFunc* GxCallFunc::create(GxObject* receiver, Method method, GxObject* argument) {
    GxCallFunc* call = create(receiver, method);
    call->argument_ = argument;
    call->passesNode_ = false;
    return call;
}

void GxCallFunc::update(float) {
    if (receiver_)
        method_(receiver_, passesNode_ ? getTarget() : argument_.data());
}

GxShow* GxShow::create() {
    return gxAutorelease(new GxShow());
}

void GxShow::update(float) {
    getTarget()->setVisible(true);
}

// Hides the node even if it was visible before the show.
GxAction* GxShow::reverse() const {
    return GxHide::create();
}

GxHide* GxHide::create() {
    return gxAutorelease(new GxHide());
}

void GxHide::update(float) {
    getTarget()->setVisible(false);
}

GxAction* GxHide::reverse() const {
    return GxShow::create();
}

GxFlipX* GxFlipX::create(bool flipped) {
    return gxAutorelease(new GxFlipX(flipped));
}

// A target that is no sprite is left alone.
void GxFlipX::update(float) {
    if (auto* sprite = dynamic_cast<GxSprite*>(getTarget()))
        sprite->setFlipX(flipped_);
}

// Sets the opposite value, not the earlier one: a sprite that was already flipped ends up
// unflipped.
GxFlipX* GxFlipX::reverse() const {
    return create(!flipped_);
}

GxFlipY* GxFlipY::create(bool flipped) {
    return gxAutorelease(new GxFlipY(flipped));
}

void GxFlipY::update(float) {
    if (auto* sprite = dynamic_cast<GxSprite*>(getTarget()))
        sprite->setFlipY(flipped_);
}

GxFlipY* GxFlipY::reverse() const {
    return create(!flipped_);
}

GxRemoveSelf* GxRemoveSelf::create() {
    return gxAutorelease(new GxRemoveSelf());
}

void GxRemoveSelf::update(float) {
    getTarget()->removeFromParent();
}
