/*
 * Builds a dialog in the middle of the screen and fades it in and out as one. `initWithParams`
 * makes the background, lets the subclass fill the content through `internalInit`, and then notes
 * the nodes below it so that `setOpacity` can pass the fade on to them. Buttons made here go
 * through `hide`, which takes the dialog away before it calls the choice.
 */
#include "dino/racing/RacingPopup.h"

#include "actions/GxActions.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingIcon.h"
#include "graphics/GxLayerGradient.h"
#include "ui/Button.h"
#include "ui/Layout.h"
#include "ui/LayoutContainer.h"

namespace {

constexpr float kFadeSeconds = 0.5f;
constexpr const char* kButtonPicture = "dino/ui/drag_racing/simple_btn.png";

} // namespace

void RacingPopup::initWithParams(const RacingPopupParams& params) {
    addChild(GxLayerGradient::create({1, 1, 1, 0}, {1, 1, 1, 255}), -1);
    GxNode* content = addAt(this, GxNode::create(), ofScreen(0.5f, 0.5f));
    // Has to come before `internalInit`, since `getWindowSize` measures this sprite.
    background_ = addAt(content, createBg(), {0, 0});
    internalInit(content, params);
    // Nodes added after this are not in the list and don't fade.
    collectParts(*this);
    setOpacity(0);
    runAction(GxFadeIn::create(kFadeSeconds));
}

GxSprite* RacingPopup::createBg() {
    return GxSprite::createOrEmpty("dino/ui/drag_racing/window_bg.png");
}

void RacingPopup::setOpacity(std::uint8_t opacity) {
    GxNode::setOpacity(opacity);
    for (GxNode* part : parts_) {
        if (part)
            part->setOpacity(opacity);
    }
}

void RacingPopup::collectParts(const GxNode& node) {
    for (const GxPointer<GxNode>& child : node.getChildren()) {
        parts_.emplace_back(child.data());
        collectParts(*child.data());
    }
}

GxSprite* RacingPopup::addTitle(GxNode* content, const std::string& text) {
    const GxSize window = getWindowSize();
    // A window 300 wide leaves the title 220.
    titleLabel_ = addLabel(content, text, 19, {0, window.height / 2 - 22}).shrinkToWidth(window.width - 80).z(10).get();
    return titleLabel_;
}

Button* RacingPopup::createButton(const std::string& picture, const std::string& text,
                                  const std::function<void()>& choice) {
    return Button::create({picture, text, [this, choice] { hide(choice); }});
}

LayoutContainer* RacingPopup::createChoices(const RacingPopupParams& params) {
    LayoutContainer* choices = LayoutContainer::create();
    if (params.retryEnabled)
        choices->addToLayout(createButton(kButtonPicture, GxLocalize("lbl_drag_racing_retry"), params.onRetry));
    choices->addToLayout(createButton(kButtonPicture, GxLocalize("lbl_drag_racing_quit"), params.onQuit));
    return choices;
}

void RacingPopup::hide(const std::function<void()>& onHidden) {
    // `exchange` returns the old value, so a second press finds true and does nothing.
    if (std::exchange(isHiding_, true))
        return;
    JumpingIcon::collectAllOn(this);
    // Ends a fade-in that still runs and would work against the fade-out.
    stopAllActions();
    // Needs a title, so `internalInit` has to have called `addTitle`.
    titleLabel_->stopAllActions();
    const auto leave = [this, onHidden] {
        removeFromParent();
        if (onHidden)
            onHidden();
    };
    runAction(GxSequence::create({GxFadeTo::create(kFadeSeconds, 0), GxCallLambda::create(leave)}));
}
