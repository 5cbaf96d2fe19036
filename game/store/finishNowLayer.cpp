/*
 * Runs a popup that counts down a wait and ends it for cash, or shortens or ends it for a video. A
 * press on the buy button only places an order; settleOrder() takes the cash and validateSpeedUp()
 * then runs the caller's callback and closes. Three members keep this in order: isOrdered_ allows
 * one charge for each order, doneCallback_ is emptied when used or withdrawn, and isClosed_ makes
 * closing happen once. A video can finish after the popup has closed, so its result goes by
 * doneCallback_ and not by isClosed_.
 */
#include "store/finishNowLayer.h"

#include "actions/GxInstantActions.h"
#include "audio/GxAudio.h"
#include "base/GxNotificationCenter.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "store/NeedThisItem.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <cmath>

namespace {

constexpr double kShortestSkippableWait = 50;
constexpr float kSecondsBetweenLooks = 1;
constexpr const char* kAnalyticsUse = "finish now";
// Posted after a video has shortened a wait. Popups that can ask for their price listen to it, so
// a video begun in an earlier popup also updates the price in a newer one.
constexpr const char* kWaitShortened = "Event.WaitShortened";
constexpr float kHeldButtonScale = 1.4f;
constexpr int kContentZ = 11;

Place buttonPlace(float across) {
    return ofParent(across, -0.05f);
}

struct Wording {
    const char* title;
    const char* caption;
};

// The receiver of the callback tells what is being waited for: a shop gets words about collecting
// or selling, and anything else, or no callback, the general ones.
Wording wordingFor(const GxCallFunc* onDone) {
    const auto* shop = dynamic_cast<CommercialShop*>(onDone ? onDone->getReceiver() : nullptr);
    if (!shop)
        return {"lbl_ready_in", "btn_finish_now"};
    return shop->isCollectable() ? Wording{"btn_collect_in", "btn_collect_now"}
                                 : Wording{"btn_cars_sold_in", "btn_sell_now"};
}

// Hours are left out when there are none, but minutes always appear: 3725 seconds give 1, 2 and 5
// with their units, and 45 seconds give 0 and 45.
std::string describeWait(double secondsLeft) {
    const int seconds = gxSaturatedInt(secondsLeft);
    const auto part = [](int number, const char* unit) { return std::to_string(number) + GxLocalize(unit); };
    const int hours = seconds / kSecondsPerHour;
    return (hours > 0 ? part(hours, "msg_hour_prefix") : "") + part(seconds / 60 % 60, "msg_minute_prefix") +
           part(seconds % 60, "msg_second_prefix");
}

/// Swells the button while the finger is on it.
bool hold(GxSprite* button, const GxTouch& touch) {
    const bool isHit = GxSpriteExt::doStandardCheck(button, touch);
    button->setScale(isHit ? kHeldButtonScale : 1);
    return isHit;
}

} // namespace

finishNowLayer* finishNowLayer::create(GxCallFunc* onDone, double endTime, int price) {
    return create(onDone, nullptr, endTime, price);
}

finishNowLayer* finishNowLayer::create(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int price) {
    return gxCreate<finishNowLayer>(onDone, onUpdate, endTime, price);
}

finishNowLayer* finishNowLayer::create(GxCallFunc* onDone, GxCallFunc* onUpdate, std::function<double()> secondsLeft,
                                       std::function<int()> price) {
    // init() runs before the functions are stored, so the first picture is made from one answer of
    // each, with the seconds turned into an end time.
    finishNowLayer* popup = create(onDone, onUpdate, PlatformInterface::getCurrentTime() + secondsLeft(), price());
    popup->askSecondsLeft_ = std::move(secondsLeft);
    popup->askPrice_ = std::move(price);
    popup->videoListener_.beginListen(kWaitShortened, [popup] { popup->showNewPrice(); });
    return popup;
}

// Defined here, where GxCallFunc and NeedThisItem are complete types; the header only declares
// them.
finishNowLayer::finishNowLayer() = default;

finishNowLayer::~finishNowLayer() = default;

bool finishNowLayer::init(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int price) {
    doneCallback_ = onDone;
    updateCallback_ = onUpdate;
    endTime_ = endTime;
    // The sign is dropped, so -12 and 12 both cost 12.
    price_ = gxSaturatedInt(std::fabs(price));

    setPosition(screenSize().center());
    addAt(this, GxSpriteExt::createDarkBackground(), -screenSize().center()).z(9);
    windowSprite_ = addSprite(this, "finishNowWindow.png", {0, 40}).z(10);
    addTexts();
    createBuyButton();
    createSkipButton();
    createCloseButton();
    if (updateCallback_) {
        // Looked up at once, so that the first picture is right, and then every second, as a video
        // may become available later.
        lookForVideo();
        schedule(&finishNowLayer::lookForVideo, kSecondsBetweenLooks);
    }
    updateSkipButton();
    scheduleUpdate();
    return true;
}

// The caller's function, if there is one, takes precedence over endTime_. A negative result means
// that the wait is over; 0 does not yet.
double finishNowLayer::getSecondsLeft() const {
    return askSecondsLeft_ ? askSecondsLeft_() : endTime_ - PlatformInterface::getCurrentTime();
}

void finishNowLayer::lowerWindow(float points) {
    windowSprite_->setPositionY(windowSprite_->getPosition().y - points);
}

bool finishNowLayer::isSkipButtonAvailaible() const {
    return hasVideo_ && getSecondsLeft() >= kShortestSkippableWait;
}

// The picture

void finishNowLayer::addTexts() {
    const auto [title, caption] = wordingFor(doneCallback_);
    // Plain seconds for a start; the first update() replaces them with hours, minutes and seconds.
    const std::string seconds = std::to_string(gxSaturatedInt(getSecondsLeft()));
    addLabel(windowSprite_, GxLocalize(title), 16, ofParent(0.5f, 0.8f)).color({92, 222, 255}).shadow().z(kContentZ);
    timeLabel_ = addLabel(windowSprite_, seconds, 24, centered()).z(kContentZ);
    addLabel(windowSprite_, GxLocalize(caption), 16, ofParent(0.5f, 0.22f)).color(kBrightGreen).z(kContentZ);
}

void finishNowLayer::createBuyButton() {
    // Leaves room on the left for the skip button. updateSkipButton() moves it to the middle while
    // no video can be offered.
    buyButton_ = addSprite(windowSprite_, "greenButton.png", buttonPlace(updateCallback_ ? 0.75f : 0.5f)).z(kContentZ);
    if (GxSprite* stars = Player::get()->makeRotatingStarsForSprite(buyButton_))
        stars->setScale(stars->getScale() / 2);
    GxSpriteExt::makeButtonScaleToAttract(buyButton_);
    priceLabel_ = addLabel(buyButton_, std::to_string(price_), 16, ofParent(0.55f, 0.5f)).z(kContentZ);
    addSprite(priceLabel_, "cashSymbol.png", ofParent(0, 0.5f) + GxPoint{-2, 0}).anchor(1, 0.5f).z(2);
}

void finishNowLayer::createSkipButton() {
    // Without this callback skipButton_ stays null, which the methods below take to mean that
    // videos are not offered.
    if (!updateCallback_)
        return;
    skipButton_ = addSprite(windowSprite_, "greenButton.png", buttonPlace(0.25f)).z(kContentZ);
    skipLabel_ = addLabel(skipButton_, GxLocalize("btn_car_reveal_skip"), 16, ofParent(0.55f, 0.5f)).z(kContentZ);
    skipIcon_ = addSprite(skipLabel_, "adsIcon.png", {-2, 0}).anchor(1, 0.5f).scale(0.5f).z(2);
}

void finishNowLayer::createCloseButton() {
    GxSprite* button = GxSprite::createOrEmpty("closeButton.png");
    // Moved in by half its own size, so that its outer corner meets the window's.
    closeButton_ = addAt(windowSprite_, button, ofParent(1, 1) + -button->getContentSize().center()).z(3);
}

void finishNowLayer::update(float) {
    timeLabel_->setString(describeWait(getSecondsLeft()));
    updateSkipButton();
    if (getSecondsLeft() < 0)
        withdrawOffer();
}

void finishNowLayer::lookForVideo() {
    AdsService::get()->requestRewardedVideo("");
    hasVideo_ = Player::get()->isRewardedVideoEnabledAndAvailable();
}

void finishNowLayer::updateSkipButton() {
    if (!skipButton_)
        return;
    // A video takes off 1800 seconds. With 5400 left the label adds the 30 minutes, in smaller
    // type to fit; with 1000 left it promises to skip the whole wait.
    const bool onlyShortens = getSecondsLeft() > kSecondsPerVideo;
    const std::string minutes = gxFormat(" %.0f", kSecondsPerVideo / 60) + GxLocalize("msg_minute_prefix");
    skipLabel_->setFontSize(onlyShortens ? 12 : 16);
    skipLabel_->setString(GxLocalize("btn_car_reveal_skip") + (onlyShortens ? minutes : ""));
    // The label's height changes with its font size, so the icon has to be centered again.
    skipIcon_->setPositionY(skipLabel_->getContentSize().height / 2);

    const bool isAvailable = isSkipButtonAvailaible();
    // The scale serves as the record of visibility: 0 is hidden. Acting only on a change keeps the
    // enlarged size of a held button, which would otherwise be reset on every frame.
    if (isAvailable == (skipButton_->getScale() > 0))
        return;
    skipButton_->setScale(isAvailable ? 1 : 0);
    buyButton_->setPosition(buttonPlace(isAvailable ? 0.75f : 0.5f).within(*windowSprite_));
}

// Touches

bool finishNowLayer::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    if (GxSpriteExt::doCloseButtonCheck(closeButton_, touch)) {
        exitMenu();
        return true;
    }
    // Both buttons are tested before returning, so that each one gets the scale that fits this
    // touch.
    const bool isOnBuy = hold(buyButton_, touch);
    const bool isOnSkip = skipButton_ && isSkipButtonAvailaible() && hold(skipButton_, touch);
    return isOnBuy || isOnSkip;
}

void finishNowLayer::onTouchEnded(const GxTouch& touch) {
    // Comes first, so that a button shrinks back even if the finger has left it.
    onTouchCancelled(touch);
    if (GxSpriteExt::doStandardCheck(buyButton_, touch))
        order();
    else if (GxSpriteExt::doStandardCheck(skipButton_, touch))
        GxSpriteExt::validateButton(skipButton_, this, &finishNowLayer::showRewardedVideo);
}

void finishNowLayer::onTouchCancelled(const GxTouch&) {
    for (GxSprite* button : {buyButton_.data(), skipButton_.data()}) {
        // A hidden skip button has scale 0 and must not be brought back here.
        if (button && button->getScale() > 0)
            button->setScale(1);
    }
}

void finishNowLayer::keyBackClicked() {
    if (!GxDirector::get()->isTransitionRunning())
        exitMenu();
}

// Ending the wait

/// The cash is only taken when the wait is ended, so that nothing can come between the two.
void finishNowLayer::order() {
    // This is also the retry after missing cash was offered, and by then the popup may have
    // closed.
    if (isClosed_)
        return;
    isOrdered_ = true;
    // The press is played only if the player can pay. Otherwise the order is settled at once, and
    // substractCash() deals with the missing cash.
    if (price_ <= Player::get()->getGeneralCashValue())
        GxSpriteExt::validateButton(buyButton_, this, &finishNowLayer::settleOrder);
    else
        settleOrder();
}

void finishNowLayer::settleOrder() {
    // Clearing the flag while reading it matters, because both the end of the button's animation
    // and exitMenu() come here; the second finds no order and charges nothing. A wait that is
    // already over is not charged either.
    if (!std::exchange(isOrdered_, false) || getSecondsLeft() < 0)
        return;
    if (!Player::get()->substractCash(price_, GxCallFunc::create(this, &finishNowLayer::order)))
        return;
    reportCashSpent(price_, kAnalyticsUse);
    validateSpeedUp();
}

void finishNowLayer::showRewardedVideo() {
    skipButton_->setScale(1);
    // The strong pointer keeps the popup alive until the video ends, even if it was closed
    // meanwhile. An empty doneCallback_ means that the wait was bought or withdrawn, and the video
    // then changes nothing.
    Player::get()->watchRewardedVideo("FinishNow", [popup = GxPointer<finishNowLayer>(this)] {
        if (popup->doneCallback_)
            popup->onVideoWatched();
    });
}

void finishNowLayer::onVideoWatched() {
    const double secondsLeft = getSecondsLeft();
    GameManager::get()->logGameEvent("SKIP_ADS",
                                     {{"USE", kAnalyticsUse}, {"time", std::to_string(gxSaturatedInt(secondsLeft))}});

    // With 1000 seconds left the video ends the wait; with 5400 it leaves 3600.
    if (secondsLeft < kSecondsPerVideo) {
        validateSpeedUp();
    } else {
        endTime_ -= kSecondsPerVideo;
        updateCallback_->update(1);
        // Posted after the popup's end time and the caller's timer have both moved, so that
        // listeners ask for a price that fits the shorter wait.
        GxNotificationCenter::get()->postNotification(kWaitShortened);
    }
}

void finishNowLayer::showNewPrice() {
    if (isClosed_ || getSecondsLeft() < 0)
        return;
    // Always set here, since only the create() that stores it starts the listener.
    price_ = askPrice_();
    priceLabel_->setString(std::to_string(price_));
}

void finishNowLayer::validateSpeedUp() {
    // Taken out before it runs, so that it cannot run twice even if the callback leads back into
    // this popup.
    const GxPointer<GxCallFunc> done = std::exchange(doneCallback_, nullptr);
    // exitMenu() below settles any open order, so a leftover one would be charged on top.
    isOrdered_ = false;
    GameManager::get()->logGameEvent("SPEEDUP_USE");
    if (done)
        done->update(1);
    GxAudio::get()->playEffect("spellSound.mp3");
    Player::get()->saveAllData(false);
    exitMenu();
}

void finishNowLayer::setNeedThisMenu(NeedThisItem* popup) {
    needThisMenu_ = popup;
}

void finishNowLayer::withdrawOffer() {
    // Dropping the order first makes the settling in exitMenu() do nothing, and without
    // doneCallback_ a video that ends later has no effect.
    isOrdered_ = false;
    doneCallback_ = nullptr;
    exitMenu();
}

void finishNowLayer::exitMenu() {
    // Closing may release the last other reference while this method is still running.
    const GxPointer<finishNowLayer> keepAlive = this;
    // A press whose animation is still running is settled now instead of being lost. If that
    // succeeds, validateSpeedUp() calls exitMenu() again; the inner call closes the popup, and
    // this one stops at the check below.
    settleOrder();
    if (std::exchange(isClosed_, true))
        return;
    if (needThisMenu_ &&
        !GameManager::get()->getActiveShopCardPurchase()) // Who is paying there must see that he waits.
        needThisMenu_->exitMenu();
    MenuScreen::exitMenu();
}
