/*
 * Runs a flip-book in three stages: init loads the frames and makes the sprite, play wraps them in
 * a repeating action, and pause stops the action that was started last. With no frame names the
 * sprite stays null and the later calls return early.
 */
#include "dino/figure/Animator.h"

#include "actions/GxAnimate.h"
#include "actions/GxComposedActions.h"
#include "graphics/GxSprite.h"
#include "graphics/GxSpriteFrame.h"

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::init(const std::vector<std::string>& frameNames, float frameDelay, int loops, float loopDelay) {
    loops_ = loops;
    loopDelay_ = loopDelay;
    if (frameNames.empty())
        return;

    animation_ = GxAnimation::createWithNames(frameNames, frameDelay);
    for (std::size_t index = 0; index < animation_->getFrameCount(); ++index)
        animation_->getFrame(index)->getTexture()->setAliasTexParameters();
    sprite_ = GxSprite::create();
}

void Animator::play() {
    if (!sprite_)
        return;
    // The delay is part of the repeated pass, so it also follows the last one.
    GxAction* pass = GxSequence::create({GxAnimate::create(animation_), GxDelay::create(loopDelay_)});
    if (loops_ == kEndless)
        action_ = GxRepeatForever::create(pass);
    else
        action_ = GxRepeat::create(pass, loops_);
    sprite_->runAction(action_);
}

void Animator::pause() {
    if (action_)
        sprite_->stopAction(action_);
}

void Animator::goToFrame(int index) {
    // Without an animation the count is 0, so every index is turned away here.
    if (index < 0 || index >= getFramesCount())
        return;
    pause();
    sprite_->setDisplayFrame(animation_->getFrame(index));
}

int Animator::getFramesCount() const {
    return animation_ ? static_cast<int>(animation_->getFrameCount()) : 0;
}
