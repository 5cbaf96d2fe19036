#include "dino/figure/LifeAnimator.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "dino/figure/SpeciesFiles.h"

namespace {

/// The longest is twice as long.
constexpr float kShortestBlinkPause = 1.75f;

} // namespace

LifeAnimator* LifeAnimator::create() {
    return gxCreate<LifeAnimator>();
}

void LifeAnimator::setModel(const LifeAnimatorParams& params) {
    model_ = params.model;
    eye_ = createSpeciesSprite(stemOfSpeciesFile(params.assetName) + "_eye.png");
    eye_->setOpacity(0);
    eye_->setAnchorPoint(params.eyeAnchor);
    if (model_) {
        eye_->setPosition(model_->getPosition());
        model_->getParent()->addChild(eye_, model_->getZOrder());
    }
    setNextEyeBlinkTime();
    if (isRunning())
        scheduleUpdate();
}

// Not before: a timer would keep alive the animator of a figure that is drawn once and never enters a scene.
void LifeAnimator::onEnter() {
    GxNode::onEnter();
    if (eye_ && eye_->getParent())
        scheduleUpdate();
}

float LifeAnimator::getGlobalScale(const GxNode* node) {
    return node ? node->getScale() * getGlobalScale(node->getParent()) : 1;
}

void LifeAnimator::update(float seconds) {
    if (model_)
        eye_->setPosition(model_->getPosition());
    if (nextBlinkTime_ > 0) {
        nextBlinkTime_ -= seconds;
        return;
    }
    eye_->runAction(GxSequence::create({GxFadeIn::create(0.1f), GxDelay::create(0.1f), GxFadeOut::create(0.1f)}));
    setNextEyeBlinkTime();
}

void LifeAnimator::removeFromParentAndCleanup(bool) {
    unscheduleUpdate(); // Blinks would pile up on an eye that is out of the scene.
    if (model_)
        model_->removeFromParent();
    if (eye_)
        eye_->removeFromParent();
}

void LifeAnimator::setNextEyeBlinkTime() {
    nextBlinkTime_ = kShortestBlinkPause * (1 + gxRandomFraction());
}
