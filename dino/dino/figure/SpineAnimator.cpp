/*
 * Turns a bone by changing its setup rotation a little each frame.
 */
#include "dino/figure/SpineAnimator.h"

#include "skeleton/GxBone.h"

// Without a positive duration the rate is 0, which avoids the division.
SpineLinearRotation::SpineLinearRotation(GxBone& bone, float angle, float duration)
    : SpineAnimation(bone, duration), rate_(duration > 0 ? angle / duration : 0) {}

void SpineLinearRotation::update(float seconds) {
    elapsed_ += seconds;
    if (elapsed_ < duration_)
        bone_.setup.rotation += seconds * rate_;
}

void SpineAnimator::update(float seconds) {
    if (animation_)
        animation_->update(seconds);
}
