/*
 * Gives the growth steps their common tools: pictures by stage of life, machines above the screen,
 * endless motions and guarded callbacks. addFigure puts a plain sprite into the registry, and
 * bringToLife registers an animator under the same key, which is what removeFigure expects to
 * find. A machine sent off with sendAway marks the step as finished, and Dino::update watches for
 * that state.
 */
#include "dino/growth/DinoBuildStep.h"

#include "actions/GxActions.h"
#include "dino/figure/Animator.h"
#include "dino/figure/LifeAnimator.h"
#include "dino/growth/Dino.h"
#include "dino/growth/HungMachine.h"
#include "ext/GxCallLambda.h"

// `end` needs the scene that `init` sets up, so the order is fixed. launchAnim is left out, and
// with it the closing animation.
void DinoBuildStep::restore() {
    init();
    end();
}

std::string DinoBuildStep::getAsset(const char* stage) const {
    return dino_.getCarData().getDictionaryEx(Dino::STEPS).getDictionaryEx(stage).getString(Dino::ASSET_NAME);
}

GxPoint DinoBuildStep::getPlace(const char* stage) const {
    return dino_.getPartPositions().getPoint(stage);
}

GxNode* DinoBuildStep::getCarNode() const {
    return dino_.getCarNode();
}

Placed<GxSprite> DinoBuildStep::addProp(const std::string& picture, GxPoint position) const {
    return addSprite(getCarNode(), picture, position);
}

Placed<GxSprite> DinoBuildStep::hang(const std::string& picture, float x) const {
    return addAt<GxSprite>(getCarNode(), HungMachine::create(picture), {x, kRafters});
}

Placed<GxSprite> DinoBuildStep::addFigure(const char* stage) const {
    GxSprite* picture = dino_.createSpriteName(getAsset(stage), false);
    registry_.registerObject(stage, picture);
    // Anchored at the bottom centre, so the figure keeps its feet in place when it is scaled.
    return addAt(getCarNode(), picture, getPlace(stage)).anchor(0.5f, 0).opacity(0);
}

LifeAnimator* DinoBuildStep::bringToLife(const char* stage, GxSprite* picture) const {
    LifeAnimator* animator = LifeAnimator::create();
    getCarNode()->addChild(animator);
    LifeAnimatorParams params;
    params.model = picture;
    params.assetName = getAsset(stage);
    animator->setModel(params);
    registry_.registerObject(stage, animator);
    return animator;
}

void DinoBuildStep::grow(LifeAnimator* young, GxNode* grown, std::function<void()> task) const {
    young->getEye()->setVisible(false); // Or it could blink in thin air.
    // The young figure is already removed when the task runs, so the task must not use it.
    const auto replace = [young, task] {
        young->removeFromParent();
        task();
    };
    Dino::growUp(young->getBreathe(), grown, replace, 0.8f, 1);
}

void DinoBuildStep::removeFigure(const char* stage) const {
    registered<LifeAnimator>(stage)->removeFromParent();
    registry_.unregisterObject(stage);
}

void DinoBuildStep::loop(GxNode* node, const std::vector<GxAction*>& actions) {
    node->runAction(GxRepeatForever::create(GxSequence::create(actions)));
}

void DinoBuildStep::moveToAndFro(GxNode* node, float seconds, GxPoint offset) {
    // The second move undoes the first, so the node doesn't drift. A full cycle takes twice
    // `seconds`.
    loop(node, {GxMoveBy::create(seconds, offset), GxMoveBy::create(seconds, -offset)});
}

GxSprite* DinoBuildStep::createFlipBook(const std::vector<std::string>& frames, float frameDelay) {
    Animator animator;
    animator.init(frames, frameDelay, Animator::kEndless, 0);
    animator.goToFrame(0);
    animator.play();
    return animator.getAnimatedSprite();
}

std::function<void()> DinoBuildStep::whileAlive(std::function<void()> task) {
    // The locked pointer also keeps the step alive until the task returns, even if the task makes
    // the dinosaur let go of it. An empty task is skipped, which allows the default arguments of
    // sendAway and lower.
    return [step = weak_from_this(), task = std::move(task)] {
        if (const auto alive = step.lock(); alive && task)
            task();
    };
}

GxAction* DinoBuildStep::call(std::function<void()> task) {
    return GxCallLambda::create(whileAlive(std::move(task)));
}

void DinoBuildStep::sendAway(GxNode* machine, float seconds, float height, std::function<void()> tidyUp) {
    machine->stopAllActions();
    // Finishing comes last: Dino::update drops a finished step, and the guard in `call` would then
    // skip any tidying still to come.
    machine->runAction(GxSequence::create({GxMoveBy::create(seconds, {0, height}), GxRemoveSelf::create(),
                                           call(std::move(tidyUp)), call([this] { setAnimFinished(); })}));
}

void DinoBuildStep::lower(GxNode* machine, float seconds, float depth, std::function<void()> task) {
    // `depth` is positive downwards. A machine hung at 300 and lowered by 200 stops at 100.
    machine->runAction(GxSequence::create({GxMoveBy::create(seconds, {0, -depth}), call(std::move(task))}));
}
