/*
 * Lays a red bar over a buy button and runs the purchase when its time is up, unless a touch or
 * the back key comes first. init starts the timer, captures touches and adds the bar to the
 * button; onEnter then takes the GUI level and the back key. Both endings, confirm and cancel,
 * stop the timer and remove the bar, after which onExit and cleanup give back what was taken.
 */
#include "ui/ConfirmationButton.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxLocalize.h"
#include "graphics/GxProgressTimer.h"
#include "player/Player.h"
#include "scene/GxKeyDispatcher.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

ConfirmationButton* ConfirmationButton::create(GxSprite* button, GxObject* argument, GxObject* target,
                                               Selector selector) {
    return gxCreate<ConfirmationButton>(button, argument, target, selector);
}

bool ConfirmationButton::init(GxSprite* button, GxObject* argument, GxObject* target, Selector selector) {
    if (!button)
        return false;
    argument_ = argument;
    target_ = target;
    finishSelector_ = selector;

    const float seconds = Player::get()->getConfirmationDelay();
    GxAudio::get()->playEffect("clickArrow.mp3");
    GxSpriteExt::validateButton(button, this, nullptr);
    addBar(button, seconds);
    // The timer would repeat, but confirm and cancel both unschedule it, so the purchase runs at
    // most once.
    schedule(&ConfirmationButton::confirm, seconds);
    capture_.capture();
    button->addChild(this, 10000);
    return true;
}

void ConfirmationButton::addBar(const GxSprite* button, float seconds) {
    GxSprite* copy = GxSprite::createWithTexture(button->getTexture(), button->getTextureRect());
    barSprite_ = addAt(this, copy, {0, 0}).anchor(0, 0).color({255, 0, 0});
    const std::string caption = GxLocalize("lbl_confirmation_button_cancel");
    addLabel(barSprite_, caption, 8, ofParent(0.5f, 0.6f)).scale(0.5f).color(kBrightGold).shadow();

    // The fill takes the same number of seconds as the timer for confirm, so it is full when the
    // purchase goes through.
    GxProgressTimer* progress = GxProgressTimer::create(GxSprite::create("confirmationBarTop.png"));
    progress->setMidpoint({0, 0});
    progress->setBarChangeRate({1, 0});
    addSprite(barSprite_, "confirmationBarBack.png", ofParent(0.5f, 0.2f)).scale(0.5f).z(8);
    addAt(barSprite_, progress, ofParent(0.5f, 0.2f)).scale(0.5f).z(10).run(GxProgressTo::create(seconds, 100));
}

void ConfirmationButton::confirm() {
    unscheduleAllSelectors();
    // The GUI level is given back before the selector runs, so that whatever the purchase opens
    // does not find this bar still holding it.
    locker_.unlock();
    // Copies, since the purchase may close the menu, which cleans this bar up.
    const GxPointer<GxObject> target = target_, argument = argument_;
    // If the target, the argument or the selector is missing, the bar just disappears.
    if (target && argument && finishSelector_)
        (*finishSelector_)(target, argument);
    eraseObject();
}

void ConfirmationButton::cancel() {
    GxAudio::get()->playEffect("click.mp3");
    unscheduleAllSelectors();
    eraseObject();
}

void ConfirmationButton::onEnter() {
    GxKeyDispatcher::get()->addDelegate(this);
    GxNode::onEnter();
    locker_.lock();
}

void ConfirmationButton::onExit() {
    GxKeyDispatcher::get()->removeDelegate(this);
    // cancel leaves the unlocking to this line, and it also covers a bar that goes away together
    // with its menu.
    locker_.unlock();
    GxNode::onExit();
}

void ConfirmationButton::cleanup() {
    // Pairs with the capture in init, which happens before the node enters the scene.
    capture_.release();
    // The card and the menu own this bar in turn.
    argument_ = nullptr;
    target_ = nullptr;
    GxNode::cleanup();
}

bool ConfirmationButton::onTouchBegan(const GxTouch& touch) {
    // While the locker refuses touches, the tap is not claimed and the countdown goes on.
    if (!locker_.acceptsTouches())
        return false;
    cancel();
    return true;
}

void ConfirmationButton::keyBackClicked() {
    if (locker_.acceptsTouches())
        cancel();
}
