/*
 * Turns touches, the back key and typing into actions of the event window. A drag scrolls the page
 * or the column of other events; a finished tap goes to the close button, then to the page's
 * targets, then to the icons. press records the target in pressedDic_, pressedSprite_ and
 * pressedZone_, which executeDicAction and the typing code read later. Typing runs from
 * editTextZone, through a polled updateTextZone, to onTextFieldDetach and stopTyping, and keeps
 * typingLocker_ locked in between.
 */
#include "events/OnlineEventWindow.h"

#include "audio/GxAudio.h"
#include "events/EventManager.h"
#include "ext/GxTextFieldTTFUtils.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "store/ShopCardCar.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

// In shares of the screen's width
constexpr float kColumnEnd = 0.14f;
constexpr float kFastLaneStart = 0.9f;

constexpr float kFastLaneSpeed = 2.5f;
constexpr int kIconsThatFit = 4;
constexpr float kSecondsBetweenPolls = 0.1f;
/// Where the keyboard doesn't cover it.
constexpr float kTypingDepth = 40;

void scroll(GxNode* node, float distance, float lowest, float highest) {
    node->setPositionY(std::clamp(node->getPosition().y + distance, lowest, highest));
}

/// A faded button is out of order, but a faded model can still be looked at.
bool isDisabled(const GxSprite& button) {
    return button.getOpacity() < 255 && !dynamic_cast<ShopCardCar*>(button.getParent());
}

} // namespace

// ---- Touches

bool OnlineEventWindow::onTouchBegan(const GxTouch& touch) {
    // Nothing on a desk shows that a keyboard is still open, so a touch ends the typing too.
    if (const GxPointer<GxTextField> field = textField_.data())
        field->detachKeyboard();
    return acceptsTouches() && !inputLocked_;
}

void OnlineEventWindow::onTouchMoved(const GxTouch& touch) {
    if (scrollingDisabled_)
        return;
    const GxPoint move = Player::get()->getDiffForTouch(touch);
    const float across = touch.getLocationInView().x / screenSize().width;
    // The left 14% of the screen moves the column, but only with more than four active events;
    // otherwise the drag moves the page. In the right tenth a drag of 10 moves it by 25.
    if (across <= kColumnEnd && !otherEventsHidden_ && EventManager::get()->getNumberOfActiveEvent() > kIconsThatFit)
        scroll(otherEventNode_, move.y, 0, columnScroll_);
    else
        scrollPageTo(mainNode_->getPosition().y + (across < kFastLaneStart ? move.y : kFastLaneSpeed * move.y));
}

void OnlineEventWindow::scrollPageTo(float height) {
    // lastY_ shrinks as a page grows, so a long page gets a higher end. The max keeps the end from
    // falling below restingHeight_, which std::clamp requires; a short page then can't move.
    const float end = std::max(restingHeight_, kDepthOfLongPage - static_cast<float>(lastY_));
    mainNode_->setPositionY(std::clamp(height, restingHeight_, end));
}

void OnlineEventWindow::onTouchEnded(const GxTouch& touch) {
    const GxPointer<OnlineEventWindow> keepAlive(this);
    if (GxSpriteExt::doCloseButtonCheck(closeButton_, touch)) {
        GxAudio::get()->playEffect("click.mp3", /*loop*/ false, /*pitch*/ 1, /*pan*/ 0.5f, /*gain*/ 0.5f);
        return GxSpriteExt::validateButton(closeButton_, this, &OnlineEventWindow::exitMenu);
    }
    tapPage(touch);
    tapOtherEvents(touch);
}

void OnlineEventWindow::tapPage(const GxTouch& touch) {
    const auto hit = std::find_if(touchTargets_.begin(), touchTargets_.end(), [&](const TouchTarget& target) {
        return target.dic.hasObject("buttonAction") && GxSpriteExt::doStandardCheck(target.sprite, touch);
    });
    if (hit != touchTargets_.end())
        press(*hit);
}

void OnlineEventWindow::press(const TouchTarget& target) {
    if (inputLocked_)
        return;
    GxAudio::get()->playEffect("click.mp3");
    pressedDic_ = target.dic;
    pressedSprite_ = target.sprite;
    pressedZone_ = target.zone;
    if (isDisabled(*pressedSprite_))
        return;
    if (pressedDic_.getString("buttonAction") == "openRequest")
        executeDicAction();
    else
        GxSpriteExt::validateButton(pressedSprite_, this, &OnlineEventWindow::executeDicAction);
}

void OnlineEventWindow::keyBackClicked() {
    // A window that can't be left but has a single target lets the back key press it, so the
    // player isn't stuck. Otherwise the base class decides.
    if (canExit() || touchTargets_.size() != 1)
        return RHMenuNode::keyBackClicked();
    if (acceptsTouches() && !Player::get()->getForbidClicks()) // Else a button is still going down.
        press(touchTargets_.front());
}

void OnlineEventWindow::tapOtherEvents(const GxTouch& touch) {
    for (const OtherEvent& other : otherEvents_) {
        // closed_ is asked for each icon, since the page tap before or an earlier icon may have
        // closed the window.
        if (!closed_ && GxSpriteExt::doStandardCheck(other.icon, touch)) {
            selectedOtherEvent_ = other.identifier;
            GxSpriteExt::validateButton(other.icon, this, &OnlineEventWindow::validateOtherEventButton);
        }
    }
}

// ---- Typing. The field is invisible: the zone itself shows what is typed.

void OnlineEventWindow::editTextZone(GxSprite* unused, const RHDict& zone) {
    if (!acceptsTouches() || textField_)
        return;
    typingLocker_.lock();
    textField_ = GxTextFieldTTFUtils::createWithSize({});
    textField_->setDelegate(this);
    textField_->setOpacity(0);
    Player::get()->addPopupWindow(textField_, 0);
    textField_->attachKeyboard();
    editedZone_ = zone;
    textBeforeTyping_ = zone.getString("text");

    if (const GxSprite* pressed = pressedSprite_; pressed && pressed->getParent()) {
        const GxPoint top =
            mainNode_->convertToWorldSpace(pressed->getParent()->getPosition() + pressed->getPosition());
        // Moves the zone to 40 below the top of the screen: on a screen 320 high, a zone at 100
        // goes up by 180, to 280. The limits of scrollPageTo don't apply here.
        mainNode_->setPositionY(mainNode_->getPosition().y + screenSize().height - kTypingDepth - top.y);
    }
    schedule(&OnlineEventWindow::updateTextZone, kSecondsBetweenPolls);
}

void OnlineEventWindow::updateTextZone() {
    if (!textField_)
        return;
    std::string typed = textField_->getString();
    // The cursor is in the data only while the zone is drawn. Typing "ab c" shows " ab c_ ", and
    // then "abc" is stored, without spaces.
    editedZone_.setString("text", " " + typed + "_ ");
    redrawTextZone(pressedZone_);
    StringUtils::replace_all(typed, " ", "");
    editedZone_.setString("text", typed.empty() ? textBeforeTyping_ : typed);
}

bool OnlineEventWindow::onTextFieldDetach(GxTextField* field) {
    // One last update first, as keys may have come since the last poll; stopTyping then discards
    // the field, without which updateTextZone does nothing.
    updateTextZone();
    stopTyping();
    return false;
}

void OnlineEventWindow::stopTyping() {
    unschedule(&OnlineEventWindow::updateTextZone);
    typingLocker_.unlock();
    if (textField_ && editedZone_.getString("text") == textBeforeTyping_)
        redrawTextZone(pressedZone_); // It still shows what was typed: nothing.
    discard(textField_);
}
