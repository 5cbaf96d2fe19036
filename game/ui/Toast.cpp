/*
 * Builds a label and hands it to the coming scene, where the label's own actions time it and take
 * it away.
 */
#include "ui/Toast.h"

#include "actions/GxActions.h"
#include "ext/GxLabelTTFUtil.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"

namespace {

constexpr int kAboveEverything = 20000;

} // namespace

std::unique_ptr<Toast> Toast::create(const std::string& text, float duration, float fontSize) {
    auto toast = std::make_unique<Toast>();
    return toast->init(text, duration, fontSize) ? std::move(toast) : nullptr;
}

bool Toast::init(const std::string& text, float duration, float fontSize) {
    const float width = GxDirector::get()->getWinSize().width;
    label_ = GxLabelTTFUtil::create(text, {width, 32}, GxTextAlignment::Center, fontSize);
    if (!label_)
        return false;
    label_->setPosition({width / 2, 30});
    duration_ = duration;
    return true;
}

void Toast::show() {
    GxScene* scene = GxDirector::get()->getComingScene();
    // Without a scene nothing is shown.
    if (!scene)
        return;
    scene->addChild(label_, kAboveEverything);
    // The label shrinks for 0.8 seconds after the wait and then removes itself: a duration of 3
    // keeps it for 3.8 seconds.
    label_->runAction(GxSequence::create(
        {GxDelay::create(duration_), GxEase::elasticOut(GxScaleTo::create(0.8f, 0.01f)), GxRemoveSelf::create()}));
}
