/*
 * A close button that calls its menu's `exitMenu`, or another action set in its place. A press
 * counts when it begins and ends on the button and the predicate, if there is one, accepts both
 * touches. The menu is held weakly, so the button doesn't keep it alive.
 */
#include "ui/RHCloseButton.h"

#include "audio/GxAudio.h"
#include "base/GxWeakRef.h"
#include "ext/GxSpriteExt.h"
#include "ui/RHMenuInterface.h"

RHCloseButton* RHCloseButton::create(RHMenuInterface* menu, int touchPriority) {
    return gxCreate<RHCloseButton>(menu, touchPriority);
}

bool RHCloseButton::init(RHMenuInterface* menu, int touchPriority) {
    if (!initWithPicture("closeButton.png"))
        return false;
    GxSpriteExt::useAliasTexParams(this);
    closeAction_ = [menu = GxWeakRef<RHMenuInterface>(menu)] {
        if (menu && menu->acceptsTouches()) // Else something has come over it during the press.
            menu->exitMenu();
    };
    // One below the menu's own priority, so a menu at -10 gets its button at -11. Lower numbers
    // are served first.
    capture_.capture(touchPriority - 1, true);
    return true;
}

void RHCloseButton::close() {
    // A copy, since closing cleans this button up, which empties the member.
    if (const std::function<void()> action = closeAction_)
        action();
}

void RHCloseButton::cleanup() {
    closeAction_ = nullptr;
    capture_.release();
    GxSprite::cleanup();
}

bool RHCloseButton::onTouchBegan(const GxTouch& touch) {
    touchBeganInside_ = accepts(touch) && GxSpriteExt::doCloseButtonCheck(this, touch);
    return touchBeganInside_;
}

void RHCloseButton::onTouchEnded(const GxTouch& touch) {
    // Cleared before any check, so a press that is turned down leaves nothing behind for the next
    // one.
    const bool beganInside = std::exchange(touchBeganInside_, false);
    if (!accepts(touch) || !beganInside || !GxSpriteExt::doCloseButtonCheck(this, touch))
        return;
    GxAudio::get()->playEffect("click.mp3");
    GxSpriteExt::validateButton(this, this, &RHCloseButton::close);
}
