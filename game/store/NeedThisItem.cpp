/*
 * Shows a popup with up to three cards that cover what the player is short of, and tells the
 * opener when it closes. The create functions all lead to init, which hangs the cards below the
 * window. A tap on a card asks for its confirmation button, which reports to confirmCard; that
 * selects the card and sets isConfirmed_, and exitMenu runs the callback only if the flag is set.
 * A tap beside the cards closes the popup. A finishNowLayer that receives the callback is linked
 * from init until exitMenu.
 */
#include "store/NeedThisItem.h"

#include "actions/GxActions.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "scene/GxTouchDispatcher.h"
#include "services/GameManager.h"
#include "store/ShopCard.h"
#include "store/finishNowLayer.h"
#include "ui/Palette.h"

#include <algorithm>

namespace {

using Need = NeedThisItem::Need;

// The tags let the parts be found again among the window's children, as removeArrow does with the
// arrow.
constexpr int kNeedTextTag = 520;
constexpr int kAdviceTag = 521;
constexpr int kArrowTag = 530;

// Where the cards hang, in widths of the window
constexpr float kMiddle = 0.5f;
constexpr float kLeftOfTwo = 0.2f;
constexpr float kRightOfTwo = 0.8f;
// These two lie outside the window; hang() draws them in where the screen is too narrow.
constexpr float kLeftOfThree = -0.1f;
constexpr float kRightOfThree = 1.1f;

constexpr std::pair<Need, const char*> kTextKeys[] = {
    {Need::Donuts, "msg_need_item_no_more_donuts"},       {Need::Worker, "msg_need_item_workers_busy"},
    {Need::Coins, "msg_need_item_short_coins"},           {Need::Model, "msg_need_item_super_fast_access"},
    {Need::Parking, "msg_need_item_more_parking_spaces"}, {Need::Cash, "msg_need_item_short_cash"},
    {Need::Fuel, "msg_need_item_no_more_fuel"},           {Need::GivenCard, "msg_need_item_need_worker"},
};

std::string describe(Need need) {
    for (const auto& [itsNeed, key] : kTextKeys) {
        if (itsNeed == need)
            return GxLocalize(key);
    }
    // A need that isn't in the table leaves its label empty.
    return {};
}

/// A node and its selector as an action; null without a node.
GxCallFunc* callbackOf(GxNode* target, GxMethod<GxObject*> selector) {
    return target ? GxCallFunc::create(target, selector) : nullptr;
}

GxAction* createAttentionPulse() {
    GxAction* beat = GxSequence::create({GxScaleTo::create(0.1f, 1.1f), GxScaleTo::create(0.1f, 1)});
    return GxRepeatForever::create(GxSequence::create({GxDelay::create(1.5f), GxRepeat::create(beat, 2)}));
}

bool isHit(const ShopCardInterface* card, const GxTouch& touch) {
    return card && GxSpriteExt::doStandardCheck(card->getCardSprite(), touch);
}

} // namespace

NeedThisItem* NeedThisItem::create(Need need, int amount, GxCallFunc* callback) {
    return gxCreate<NeedThisItem>(need, amount, /*isTwinProposal*/ false, callback, nullptr);
}

NeedThisItem* NeedThisItem::create(Need need, int amount, GxNode* target, GxMethod<GxObject*> callback) {
    return create(need, amount, callbackOf(target, callback));
}

NeedThisItem* NeedThisItem::createTwinPropal(Need need, int amount) {
    return gxCreate<NeedThisItem>(need, amount, /*isTwinProposal*/ true, nullptr, nullptr);
}

NeedThisItem* NeedThisItem::createTwinPropal(Need need, int amount, GxNode* target, GxMethod<GxObject*> callback) {
    return gxCreate<NeedThisItem>(need, amount, /*isTwinProposal*/ true, callbackOf(target, callback), nullptr);
}

NeedThisItem* NeedThisItem::createWithCard(Need need, ShopCardInterface* card) {
    return gxCreate<NeedThisItem>(need, kAnyWorker, /*isTwinProposal*/ false, nullptr, card);
}

NeedThisItem::NeedThisItem() : PopupWindow(/*touchPriority*/ -15) {}

NeedThisItem::~NeedThisItem() = default;

bool NeedThisItem::init(Need need, int amount, bool isTwinProposal, GxCallFunc* callback,
                        ShopCardInterface* givenCard) {
    needType_ = need;
    amount_ = amount;
    callback_ = callback;
    // Without a callback the cast gets null and gives null, and nothing is linked.
    linkedFinishNow_ = dynamic_cast<finishNowLayer*>(callback ? callback->getReceiver() : nullptr);
    if (linkedFinishNow_)
        linkedFinishNow_->setNeedThisMenu(this);

    Player::get()->addBlackSquareToSelf(this, -10)->setPosition({0, 0});
    windowSprite_ = addSprite(this, "finishNowWindow.png", ofScreen(0.5f, 0.7f) + GxPoint{0, 16});
    addTexts();
    // A single popup prefers the card it was given and looks for a fitting one only without it.
    if (isTwinProposal)
        addTwinProposal();
    else
        cardToDisplay_ = recommend(givenCard ? givenCard : checkItemToDisplay(), kMiddle);
    return true;
}

void NeedThisItem::addTexts() {
    const GxSize box(windowSprite_->getContentSize().width - 24, 0);
    // Only with a callback does what the player wanted go on by itself.
    const std::string advice = GxLocalize(callback_ ? "lbl_need_item_you_need_to_continue" : "lbl_need_item_take");
    addLabel(windowSprite_, describe(needType_), 12, ofParent(0.5f, 0.76f), box)
        .color(kBrightGold)
        .z(1)
        .tag(kNeedTextTag);
    addLabel(windowSprite_, advice, 9, ofParent(0.5f, 0.52f), box).z(1).tag(kAdviceTag);
}

void NeedThisItem::addTwinProposal() {
    const bool hasVideo = needType_ == Need::Donuts && Player::get()->isRewardedVideoEnabledAndAvailable();
    // Kept in a member because displayFirstCard later fills the same place again.
    mainCardPlace_ = hasVideo ? kLeftOfThree : kLeftOfTwo;
    cardToDisplay_ = hang(getMysteryCardOrSomethingElse(), mainCardPlace_);
    // Of the cards side by side only this one gets the arrow and the pulse.
    bestValueCard_ = recommend(getBestValueCard(), hasVideo ? kMiddle : kRightOfTwo);
    if (hasVideo)
        adCard_ = hang(getDonutsAdCard(), kRightOfThree);
}

/// On a narrow screen the outer cards move in until they are whole.
ShopCardInterface* NeedThisItem::hang(ShopCardInterface* card, float across) {
    if (!card)
        return nullptr;
    constexpr float kMargin = 8; // Room for a badge.
    const GxSize window = windowSprite_->getContentSize();
    // With a screen 480 wide and a card of 120, reach is 360 / 2 - 8 = 172. In a window 300 wide
    // the left card of three would hang at -0.6 * 300 = -180 from the middle and is moved to -172.
    // The lower limit of 0 keeps the clamp's bounds in order when the card is wider than the
    // screen.
    const float reach = std::max((screenSize().width - card->getTextureWidth()) / 2 - kMargin, 0.0f);
    const float fromMiddle = std::clamp((across - kMiddle) * window.width, -reach, reach);
    // The negative height puts the card below the window's lower edge.
    return addAt(windowSprite_, card, ofParent(kMiddle, -0.6f) + GxPoint{fromMiddle, 0}).z(1);
}

ShopCardInterface* NeedThisItem::recommend(ShopCardInterface* card, float across) {
    if (!card)
        return nullptr;
    addPointingArrow(windowSprite_, ofParent(across, 0.25f)).z(1).tag(kArrowTag);
    card->runAction(createAttentionPulse());
    return hang(card, across);
}

void NeedThisItem::removeArrow() {
    windowSprite_->removeChildByTag(kArrowTag);
}

void NeedThisItem::displayFirstCard() {
    if (!cardToDisplay_)
        cardToDisplay_ = hang(getMysteryCardOrSomethingElse(), mainCardPlace_);
    // Tested again, since the search above may have found no card.
    if (!cardToDisplay_)
        exitMenu();
}

void NeedThisItem::onTouchEnded(const GxTouch& touch) {
    // The end of a drag neither picks a card nor closes the popup.
    if (GxTouchDispatcher::get()->isDrag())
        return;
    // Places without a card are null here, and isHit turns them down.
    for (ShopCardInterface* card :
         {dynamic_cast<ShopCardInterface*>(getCardToDisplay()), bestValueCard_.data(), adCard_.data()}) {
        if (!isHit(card, touch))
            continue;
        // With no videos left a tap on the video card does nothing, but it still counts as a hit
        // and doesn't close the popup.
        if (card != adCard_ || Player::get()->getAvailableRewardedVideos() > 0)
            card->displayConfirmationButtonWithSender(this, &NeedThisItem::confirmCard);
        return;
    }
    // Read before the popup closes, since its members may be gone afterwards.
    const bool hadVideo = !adCard_.isNull();
    exitMenu();
    if (hadVideo)
        EventManager::get()->makeOffersEvent();
}

void NeedThisItem::confirmCard(GxObject* object) {
    // The flag is down during the selection, so a card that closes the popup from within
    // hasBeenSelected doesn't set off the callback. It goes up only if the popup is still in the
    // scene afterwards.
    isConfirmed_ = false;
    if (auto* card = dynamic_cast<ShopCardInterface*>(object))
        card->hasBeenSelected(this);
    isConfirmed_ = getParent() != nullptr;
    GameManager::get()->logGameEvent("NEEDTHIS_SUCEED");
}

void NeedThisItem::exitMenu() {
    // Taken out of the member, so a second call finds nothing to run, while the local pointer
    // keeps the callback alive until the end.
    const GxPointer<GxCallFunc> callback = std::exchange(callback_, nullptr);
    // Settled before the window closes, as isConfirmed_ may not outlive it.
    const bool reports = callback && isConfirmed_;
    // The layer mustn't go on pointing to a popup that has closed.
    if (finishNowLayer* finishNow = std::exchange(linkedFinishNow_, nullptr))
        finishNow->setNeedThisMenu(nullptr);
    PopupWindow::exitMenu();
    // Comes last, so that the opener tries its payment again with this popup already closed.
    if (reports)
        callback->update(1);
}
