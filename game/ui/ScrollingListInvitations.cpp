/*
 * Puts the buttons for inviting, signing in, requests and friend codes beside the friend list and
 * carries out their taps. displayInviteButton() looks at the social session: a valid one brings
 * the send and request buttons, otherwise the sign-in button appears, and the friend-code button
 * is tried in both cases. Signing in ends by calling it again, so the drawing methods leave a
 * button that exists alone. What the send button says and does depends on requiredSelection_;
 * sendOffer() and inviteFriends() both close the list after handing their request to
 * SocialManager.
 */
#include "ui/ScrollingList.h"

#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "player/CloudFolder.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "shops/CommercialZoneHire.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "ui/Layout.h"
#include "ui/ListPanel.h"
#include "ui/Palette.h"

namespace {

// Marks the lower label of the send button, so that showSelectionCount() can find it again and
// change its text.
constexpr int kSecondLineTag = 3;
constexpr const char* kSendSound = "retroSelectSound.mp3";

// Places the button 42 units past the panel's right edge, at a fraction of its height. On a panel
// 200 wide and 100 high, a height of 0.75 gives the point (242, 75).
Placed<GxSprite> addSideButton(GxNode* panel, GxSprite* button, float height) {
    return addAt(panel, button, ofParent(1, height) + GxPoint{42, 0}).scale(0.76f).z(1000);
}

GxSprite* addSideButton(GxNode* panel, const char* picture, float height) {
    return addSideButton(panel, GxSprite::createOrEmpty(picture), height);
}

// The half scale shrinks the font size given here: 12 comes out as 6 in the button's own units.
Placed<HDLabelTTF> addLine(GxSprite* button, const std::string& text, float fontSize, float height) {
    return addLabel(button, text, fontSize, ofParent(0.5f, height)).scale(0.5f).z(1);
}

void addCaption(GxSprite* button, const char* key, float fontSize = 12, float height = 0.7f) {
    addLine(button, GxLocalize(key), fontSize, height).shadow({1.5f, -1.5f});
}

// Without a CommercialZoneHire the offer holds just its type under "RT"; the shop and job entries
// are left out.
GxDictionary* describeJobOffer(const CommercialZoneHire* hiring) {
    const RHDict offer = RHDict::create();
    offer.setInt("RT", RequestType::kJobOffer);
    if (hiring) {
        offer.setInt("l", hiring->getShopLineIndex());
        offer.setInt("t", hiring->getShopTypeIndex());
        offer.setInt("j", hiring->getJobIndex());
        offer.setString("shopName", hiring->getShopName());
        offer.setString("localizedShopName", hiring->getShopNameKey());
    }
    return offer;
}

GxDictionary* describeWorkOffer() {
    const RHDict offer = RHDict::create();
    offer.setInt("RT", RequestType::kWorkOffer);
    return offer;
}

} // namespace

// Drawing

void ScrollingList::displayInviteButton() {
    gxLog("DISPLAY INVITE BUTTON");
    if (SocialManager::get()->isSessionValid()) {
        // The sign-in and send buttons share the height 0.75, so one has to go before the other is
        // drawn.
        discard(connectButton_);
        drawSendButton();
        drawRequestTickerButton();
    } else {
        drawFacebookConnectButton();
    }
    drawFriendCodeButton();
}

void ScrollingList::drawFacebookConnectButton() {
    if (connectButton_)
        return;
    connectButton_ = addSideButton(panel_, SocialManager::get()->getFacebookConnectButton(), 0.75f);
    taps_.add(connectButton_, [this] {
        if (CloudFolder::checkIsOnline())
            validateFacebookConnect();
    });
}

void ScrollingList::drawSendButton() {
    // Two modes send offers and a third invites; in other modes there is no send button.
    const bool sendsOffers = requiredSelection_ == kOfferingJob || requiredSelection_ == kOfferingWork;
    if (inviteButton_ || (!sendsOffers && requiredSelection_ != kInviting))
        return;
    inviteButton_ = addSideButton(panel_, "greenButton.png", 0.75f);
    inviteButton_->setColor({140, 180, 140}); // Under yellow words.
    addCaption(inviteButton_, sendsOffers ? "btn_scrolling_invite_selection" : "btn_scrolling_invite_facebook");
    addLine(inviteButton_, GxLocalize("btn_scrolling_invite_facebook_select"), 12, 0.3f)
        .color(kBrightGold)
        .tag(kSecondLineTag);
    // Replaces the select text just set with the count, so the line reads "(0)" while nobody is
    // chosen.
    if (sendsOffers)
        showSelectionCount();
    taps_.add(inviteButton_, sendsOffers ? &ScrollingList::sendOffer : &ScrollingList::inviteFriends).withoutPress();
}

void ScrollingList::showSelectionCount() {
    if (inviteButton_) {
        static_cast<HDLabelTTF*>(inviteButton_->getChildByTag(kSecondLineTag))
            ->setString(gxFormat("(%i)", static_cast<int>(selectedFriends_->count())));
    }
}

void ScrollingList::drawRequestTickerButton() {
    if (requestTickerButton_)
        return;
    requestTickerButton_ = addSideButton(panel_, "blueButton.png", 0.1f);
    addCaption(requestTickerButton_, "btn_scrolling_facebook_request", 12, 0.5f);
    requestTicker_ = addSprite(requestTickerButton_, "cardTicker.png", ofParent(0.87f, 0.5f)).scale(0.5f);
    updateFacebookRequestTicker();
    taps_.add(requestTickerButton_, &ScrollingList::validateToggleFacebookRequestTicker);
}

void ScrollingList::drawFriendCodeButton() {
    if (friendCodeButton_ || !GameManager::get()->isCurrentUserValid())
        return;
    friendCodeButton_ = addSideButton(panel_, "blueButton.png", 0.55f);
    friendCodeButton_->setColor(ListPanel::kSideButtonShade);
    addCaption(friendCodeButton_, "btn_scrolling_friend_code");
    HDLabelTTF* call = addLine(friendCodeButton_, GxLocalize("btn_scrolling_enter_now"), 12, 0.3f).color(kBrightGreen);
    GxSpriteExt::makeSpriteBlink(call, kBrightGreen, kBrightGold, 3, 0.2f);
    taps_.add(friendCodeButton_, [] { GameManager::get()->displayEnterFriendCode(); });
}

// What the buttons do

void ScrollingList::sendOffer() {
    // With nobody chosen, or offline, nothing is sent and the list stays open.
    if (selectedFriends_->isEmpty() || !CloudFolder::checkIsOnline())
        return;
    // A sender that is no CommercialZoneHire becomes null in the cast, which describeJobOffer()
    // accepts.
    GxDictionary* offer = requiredSelection_ == kOfferingJob
                              ? describeJobOffer(dynamic_cast<CommercialZoneHire*>(sender_.data()))
                              : describeWorkOffer();
    SocialManager::get()->sendRequestWithDic(offer, selectedFriends_);
    GxAudio::get()->playEffect(kSendSound);
    exitMenu();
}

void ScrollingList::inviteFriends() {
    GxAudio::get()->playEffect(kSendSound);
    if (!CloudFolder::checkIsOnline())
        return;
    GxAudio::get()->playEffect(kSendSound);
    SocialManager::get()->inviteFriends([](bool, int) { gxLog("facebook inviteFriends ok"); });
    exitMenu();
}

void ScrollingList::validateFacebookConnect() {
    // Taken away before signing in starts, so that a second tap can't start another attempt
    // meanwhile.
    discard(connectButton_);
    // Who couldn't sign in can try again.
    SocialManager::get()->connect(true, [list = GxWeakRef<ScrollingList>(this)](bool) {
        // The list may be gone before the answer comes, hence the weak reference. The answer
        // itself is ignored: the session decides which buttons appear.
        if (list)
            list->displayInviteButton();
    });
    waitForFriends();
}

void ScrollingList::validateToggleFacebookRequestTicker() {
    Player& player = *Player::get();
    player.setFacebookRequestEnabled(!player.getFacebookRequestEnabled());
    player.setShallSavePlayerData(true);
    updateFacebookRequestTicker();
}
