/*
 * Runs a turn in step with the jump: the constructor gives the base only zeros, so init has to
 * fill its fields before update uses them.
 */
#include "ext/JumpRotateAction.h"

JumpRotateAction* JumpRotateAction::create(float duration, GxPoint position, float height, int jumps, float rotation) {
    return gxCreate<JumpRotateAction>(duration, position, height, jumps, rotation);
}

bool JumpRotateAction::init(float duration, GxPoint position, float height, int jumps, float rotation) {
    rotation_ = rotation;
    setDuration(duration);
    point_ = position;
    height_ = height;
    jumps_ = jumps;
    return true;
}

void JumpRotateAction::update(float progress) {
    GxJumpTo::update(progress);
    // Computed from the progress, not added up: halfway through a rotation of 360 the node stands
    // at 180.
    getTarget()->setRotation(progress * rotation_);
}

JumpRotateAction* JumpRotateAction::copy() const {
    return new JumpRotateAction(*this);
}
