/*
 * Covers the coming scene with a dark veil and a label that nextStep advances. count_ runs towards
 * countStep_; the call that reaches it writes the closing message and removes the layer at once.
 */
#include "app/LoadingLayer.h"

#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "scene/GxDirector.h"
#include "ui/Flourishes.h"

namespace {

constexpr GxColor4B kVeilColor{1, 1, 1, 180};
constexpr int kAboveEverything = 1000000;

GxWeakRef<LoadingLayer> newest;

std::string loadingText() {
    return GxLocalize("msg_loading_with_dots_upper");
}

} // namespace

LoadingLayer* LoadingLayer::sharedLoadingLayer() {
    return newest;
}

bool LoadingLayer::init(int steps) {
    newest = this;
    setCountStep(steps);
    drawBg();
    return true;
}

void LoadingLayer::drawBg() {
    GxNode* veil = addAt(this, GxLayerGradient::create(kVeilColor, kVeilColor), {0, 0}).z(-10);
    label_ = addEdgedLabel(veil, loadingText(), 14, centered());
    // Without a coming scene the layer gets no parent here.
    if (GxScene* scene = GxDirector::get()->getComingScene())
        scene->addChild(this, kAboveEverything);
}

void LoadingLayer::nextStep() {
    // The third of 8 steps shows 300 / 8 = 37 percent, rounded down. The product is taken in 64
    // bits, so a large count can't overflow.
    if (++count_ < countStep_)
        return label_->setString(loadingText() + ' ' + std::to_string(count_ * 100LL / countStep_) +
                                 GxLocalize("lbl_percent_sign"));
    label_->setString(GxLocalize("msg_loading_layer_complete"));
    exit();
}

void LoadingLayer::resetStep() {
    count_ = 0;
    label_->setString(loadingText() + ' ');
}

void LoadingLayer::exit() {
    locker_.unlock();
    removeFromParent();
}
