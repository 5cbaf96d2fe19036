/*
 * Feeds the friend column over time and handles taps on its cards. Two timers do the feeding:
 * `checkFBFriendsDic` polls until the social network's friends have arrived, and
 * `loadNextFriendCard` adds one card per call so that a long list doesn't hold up the game. Picked
 * friends are kept as records in `selectedFriends_`, apart from the cards, and `createFriendCard`
 * reads them when the column is rebuilt.
 */
#include "ui/ScrollingList.h"

#include "ext/GxForeach.h"
#include "ext/GxUtils.h"
#include "ext/RHArray.h"
#include "player/CloudFolder.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/SocialManager.h"

GxArray* ScrollingList::sortArray(const GxArray* records, const std::string& key) {
    const auto textOf = [&](GxObject* record) { return RHDict(dynamic_cast<GxDictionary*>(record)).getString(key); };
    // Comparing bytes puts capitals before small letters, so "Zoe" comes before "adam".
    return gxSortedArray(records, [&](GxObject* a, GxObject* b) { return textOf(a) < textOf(b); });
}

// Filling

void ScrollingList::loadNextFriendCard() {
    pendingCards_ = sortArray(SocialManager::get()->getAllFBFriends(), "name");
    const RHArray pending = pendingCards_;
    // The timer isn't stopped here: it idles while another category is open or no friends have
    // arrived, and goes on when that changes.
    if (shownCategory_ != kPlayingFriends || pending.count() == 0)
        return;
    if (nextPendingIndex_ >= pending.count())
        return unschedule(&ScrollingList::loadNextFriendCard);
    // `callCard` moves `nextPendingIndex_` on, so the next call takes the next record.
    callCard(pending.getDictionaryAt(nextPendingIndex_), "none");
}

void ScrollingList::addGetMoreFriend() {
    const RHDict record = RHDict::create();
    record.setInt("isRecruitMoreFriend", 1);
    placeGetMoreCard(FriendCard::createWithCompanyData(record, this));
}

void ScrollingList::waitForFriends() {
    constexpr float kSecondsBetweenChecks = 0.1f;
    schedule(&ScrollingList::checkFBFriendsDic, kSecondsBetweenChecks);
}

void ScrollingList::checkFBFriendsDic() {
    if (SocialManager::get()->getHasReceivedFriendDic()) {
        // Has to stop before the refresh, because `callFriendCards` may call `waitForFriends` and
        // start this timer anew.
        unschedule(&ScrollingList::checkFBFriendsDic);
        panel_->removeChildByTag(MarkTags::kWaiting);
        if (shownCategory_ == kInvitation && !categoryLocked_) {
            shownCategory_ = kPlayingFriends;
            refreshAllCard();
        }
    } else if (!panel_->getChildByTag(MarkTags::kWaiting) && Player::get()->shallConnectToSocialPlatform() &&
               RHArray(GameManager::get()->getAllGamePlayingFriends()).count() == 0) {
        // The lookup by tag keeps the repeated checks from stacking up loading signs.
        Player::get()->displayLoadingOnTopOfSprite(panel_);
    }
}

void ScrollingList::showNewFriend() {
    if (!categoryLocked_)
        shownCategory_ = kPlayingFriends;
    refreshAllCard();
}

// Taps

void ScrollingList::tapFriendCards(const GxTouch& touch) {
    for (FriendCard* card : GxForeach<FriendCard>(cards_)) {
        if (!card->getIsOnScreen() || !GxSpriteExt::doStandardCheck(card->getBg(), touch))
            continue;
        const bool isBrowsing = requiredSelection_ == kBrowsing;
        // When browsing, only friends in the playing category react. When picking, everyone but
        // the player himself can be chosen.
        const bool counts =
            isBrowsing ? card->getIsFriend() && shownCategory_ == kPlayingFriends : !card->getIsPlayer();
        if (!counts || !CloudFolder::checkIsOnline())
            return;
        // These cards are clicked at once, without the button press. When picking, that also keeps
        // a friend who is already an employee out of `selectedFriends_`.
        if (isBrowsing ? !card->getIsClickable() : Player::get()->isFriendAlreadyEmployee(card->getUserId())) {
            card->hasBeenClicked();
        } else if (isBrowsing) {
            GxSpriteExt::validateButton(card->getBg(), card, &FriendCard::hasBeenClicked, 0.1f);
        } else {
            GxSpriteExt::validateButton(card->getBg(), card, &FriendCard::hasBeenClicked);
            toggleSelectionOf(*card);
        }
        return;
    }
}

void ScrollingList::toggleSelectionOf(const FriendCard& card) {
    // When inviting, a tap on a card leaves `selectedFriends_` and the count alone.
    if (requiredSelection_ == kInviting)
        return;
    if (card.getIsPartOfSelection()) {
        for (GxDictionary* selected : GxForeach<GxDictionary>(selectedFriends_)) {
            if (!card.getUserId().empty() && RHDict(selected).getString("id") == card.getUserId())
                selectedFriends_->removeObject(selected);
        }
    } else if (GxDictionary* record = card.getFriendData()) {
        gxLog("RequiredSelec %i , current cat %i", requiredSelection_, shownCategory_);
        selectedFriends_->addObject(record);
    }
    showSelectionCount();
}
