/*
 * Carries out what a tap on an item, research or request card leads to. An item tap stores the
 * card in `selectedCard_` and hands the press to `validateButton` with a method of this list,
 * which takes no card and reads the selection back, so the selection has to be set first. Research
 * and request presses go to the card itself, which is given this list as its sender. A purchase
 * ends in `refreshAllCard`, which replaces the cards.
 */
#include "ui/ScrollingList.h"

#include "audio/GxAudio.h"
#include "ext/GxForeach.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/LaboratoryMenu.h"
#include "research/ResearchCard.h"
#include "services/CashReport.h"
#include "social/RequestCard.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"
#include "workers/EmployeeCard.h"
#include "workers/EmployeesMenu.h"
#include "workers/ItemCard.h"
#include "workers/WorkerDetails.h"

namespace {

constexpr int kEmployeesMenuZ = 2000;

/// What a card has put aside while it is out of view doesn't count.
bool hits(const GxNode* button, const GxTouch& touch) {
    return button && button->isRunning() && GxSpriteExt::doStandardCheck(button, touch);
}

/// False when the player is offline, which he is told.
bool pressOnline(GxSprite* button, RequestCard* card, GxMethod<GxObject*> action) {
    // Both branches press the button, but offline the action is null. The false result then keeps
    // `tapRequestCards` from setting the card's sender.
    if (PlatformInterface::isConnectedToNet()) {
        GxSpriteExt::validateButton(button, card, action);
        return true;
    }
    GxSpriteExt::validateButton(button, card, nullptr);
    Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 1);
    return false;
}

} // namespace

void ScrollingList::tapItemCards(const GxTouch& touch) {
    for (ItemCard* card : GxForeach<ItemCard>(cards_)) {
        if (!hits(card->getBg(), touch))
            continue;
        // Branches off before the selection changes, so a refused payment leaves the earlier
        // `selectedCard_` in place.
        if (card->getIsGetMoreCard())
            return buyGetMoreCard(card);
        selectedCard_ = card;
        return GxSpriteExt::validateButton(card->getBg(), this,
                                           requiredSelection_ != 0 ? &ScrollingList::validateStandardCard
                                                                   : &ScrollingList::displayWorkerMenu);
    }
}

void ScrollingList::buyGetMoreCard(ItemCard* card) {
    if (!payCash(card->getPrice(), "buy item"))
        return;
    selectedCard_ = card;
    if (requiredSelection_ != 0)
        GxAudio::get()->playEffect("casinoPositiveSound.mp3");
    // What was paid for can't wait for the press: the list may close first.
    if (card->getPrice() > 0) {
        // The two price tests exclude each other: a card priced 39 is clicked here, one priced 0
        // in `validateGetMoreCard`.
        card->hasBeenClicked();
        Player::get()->saveAllData(false);
    }
    GxSpriteExt::validateButton(card->getBg(), this, &ScrollingList::validateGetMoreCard);
}

void ScrollingList::validateGetMoreCard() {
    if (auto* card = dynamic_cast<ItemCard*>(getSelectedCard()); card && card->getPrice() == 0)
        card->hasBeenClicked();
    if (auto* laboratory = dynamic_cast<LaboratoryMenu*>(sender_.data()))
        laboratory->refresh();
    // Comes last because it erases the clicked card along with the rest of the column.
    refreshAllCard();
}

void ScrollingList::validateStandardCard() {
    auto* card = dynamic_cast<ItemCard*>(getSelectedCard());
    // A relic needs a battle scene; without one the tap ends here and the list stays open.
    if (!card || (shownCategory_ == kRelics && !Player::get()->getCurrentBattleScene()))
        return;
    // The sender and the target worker have to be on the card before `hasBeenClicked`, which takes
    // no arguments. Other kinds of sender set no worker.
    card->setMenuSender(sender_);
    if (const auto* details = dynamic_cast<WorkerDetails*>(sender_.data()))
        card->setTargetWorker(details->getWorker());
    if (const auto* employee = dynamic_cast<EmployeeCard*>(sender_.data()))
        card->setTargetWorker(employee->getWorker());
    if (card->hasBeenClicked())
        exitMenu();
}

void ScrollingList::displayWorkerMenu() {
    // With a sender of another kind the tap opens nothing.
    if (!sender_ || dynamic_cast<LaboratoryMenu*>(sender_.data()))
        addAt(this, EmployeesMenu::createWithItemsForItemAttribution(), ofScreen(0, -0.25f)).z(kEmployeesMenuZ);
}

void ScrollingList::tapResearchCards(const GxTouch& touch) {
    for (ResearchCard* card : GxForeach<ResearchCard>(cards_)) {
        if (hits(card->getGreenButton(), touch)) {
            card->setMenuSender(this);
            GxSpriteExt::validateButton(card->getGreenButton(), card, &ResearchCard::hasBeenClicked);
        }
    }
}

void ScrollingList::tapRequestCards(const GxTouch& touch) {
    for (RequestCard* card : GxForeach<RequestCard>(cards_)) {
        const auto taps = [&](GxSprite* button, GxMethod<GxObject*> action) {
            return hits(button, touch) && pressOnline(button, card, action);
        };
        // The decline button is tried only if the accept button gave no press.
        if (taps(card->getAcceptButton(), &RequestCard::hasBeenAccepted) ||
            taps(card->getDeclineButton(), &RequestCard::hasBeenDeclined))
            card->setMenuSenderAs(this);
    }
}
