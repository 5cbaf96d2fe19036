#include "social/FriendsDetails.h"

#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingText.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "racing/DragRacingChooseStake.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kTallestPicture = 1.25f;

double countFans(const RHDict& person) {
    const bool isBoardRow = person.hasObject("score"); // Its card has multiplied already.
    return person.getDouble(FriendCard::kFansKey) * (isBoardRow ? 1 : FriendCard::kFansPerPoint);
}

GxSprite* addWideButton(GxSprite* dialog, const char* frame, const char* captionKey, Place place) {
    GxSprite* button = addSprite(dialog, frame, place).scale(0.5f).shadow();
    addColoredText(button, GxLocalize(captionKey), 14, ofParent(0.6f, 0.5f), button->getContentSize().width);
    return button;
}

} // namespace

FriendsDetails* FriendsDetails::createForFriendDic(GxDictionary* person) {
    return gxCreate<FriendsDetails>(person);
}

bool FriendsDetails::init(GxDictionary* person) {
    friendDic_ = RHDict(person).copy();
    friendId_ = friendDic_.getString("id");
    drawBG();
    return true;
}

void FriendsDetails::exitMenu() {
    gxLog("FRIEND DETAILS RELEASE");
    PopupWindow::exitMenu();
}

std::string FriendsDetails::describeJobOf(const std::string& friendId) {
    const RHDict employee = Player::get()->getFriendEmployeeDic(friendId);
    return employee.getLocalizedString("title") + " @ " + employee.getLocalizedString("shopName");
}

GxSprite* FriendsDetails::createPortrait(const std::string& userId, float width) {
    GameManager& services = *GameManager::get();
    GxSprite* picture = services.isUserPictureLoaded(userId) ? services.getUserPicture(userId, "") : nullptr;
    if (!picture)
        picture = GxSprite::createOrEmpty("profileIcon.png");
    const GxSize size = picture->getContentSize();
    return Placed(picture).scale(width / std::max({size.width, size.height / kTallestPicture, 1.0f}));
}

// Drawing

void FriendsDetails::drawBG() {
    addChild(GxSpriteExt::createDarkBackground(), -1);
    dialogSprite_ = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(2).shadow();
    addBand(dialogSprite_, {dialogSprite_->getContentSize().width - 6, 30}, {20, 54, 94}, centered() + GxPoint{0, -3});
    taps_
        .add(addSprite(dialogSprite_, "closeButton.png", ofParent(1, 1) + GxPoint{-5, -5}).anchor(1, 1).scale(0.75f),
             &FriendsDetails::exitMenu)
        .asCloseButton();

    displayUserPicture();
    GameManager::get()->preloadUserImage(friendId_, "", [window = GxWeakRef<FriendsDetails>(this)](bool ok, auto&) {
        if (ok && window && window->dialogSprite_)
            window->displayUserPicture();
    });
    displayName();
    displayInfo();
    gxLog("FRIEND LOCAL DATA %s", friendDic_.prettyPrint().c_str());
    displaySendMessageButton();
    displayButtonZone();
}

void FriendsDetails::displayUserPicture() {
    discard(picture_);
    picture_ =
        addAt(dialogSprite_, createPortrait(friendId_, 25), ofParent(0, 1) + GxPoint{5, -5}).anchor(0, 1).shadow();
}

void FriendsDetails::displayName() {
    const GxSize size = dialogSprite_->getContentSize();
    const auto addLine = [&](const std::string& text, float fontSize, float height) {
        const Place place{std::floor(0.3f * size.width - 2), std::floor(height * size.height + 3)};
        return addLabel(dialogSprite_, text, fontSize, place).anchor(0, 0.5f).scale(0.5f).z(2);
    };
    const std::string name = friendDic_.getLocalizedString("name");
    const std::string shown = name.empty() ? " " : name.size() >= 22 ? gxCutText(name, 20) : name;
    addLine(shown, name.size() >= 13 ? 8 : 12, 0.89f).shadow();
    if (Player::get()->isFriendAlreadyEmployee(friendId_))
        addLine(describeJobOf(friendId_), 6, 0.85f);
}

void FriendsDetails::displayInfo() {
    const Place fans = ofParent(0.5f, 0.65f);
    addLabel(dialogSprite_, GxLocalize("lbl_friends_details_reputation"), 8, fans).anchor(1, 0).scale(0.5f);
    addAt(dialogSprite_, ReputationManager::getReputationLabel(countFans(friendDic_), 8), fans)
        .anchor(0, 0)
        .scale(0.5f);

    const long long races = friendDic_.getInt("totalRace"), wins = friendDic_.getInt("raceWin");
    const std::pair<const char*, std::string> lines[] = {
        {"lbl_friends_details_total_race", gxFormat("&W%lli", races)},
        {"lbl_friends_details_race_you_won", gxFormat("&W%lli", wins)},
        {"lbl_friends_details_win_lose_ratio", gxFormat("&O%lli%%", races == 0 ? 0 : 100 * wins / races)},
        {"lbl_friends_details_gift_sent", gxFormat("&G%i", friendDic_.getInt("giftSent"))},
        {"lbl_friends_details_gift_received", gxFormat("&G%i", friendDic_.getInt("giftReceived"))}};
    Place place = ofParent(0.5f, 0.58f);
    for (const auto& [key, value] : lines) {
        addColoredText(dialogSprite_, GxLocalize(key) + " " + value, 8, place,
                       2 * dialogSprite_->getContentSize().width, {{143, 222, 255}, /*shadow*/ false})
            .scale(0.5f);
        place = place + GxPoint{0, -5};
    }
}

void FriendsDetails::displayButtonZone() {
    if (friendDic_.getString("categoryTarget") == "top50") {
        addColoredText(dialogSprite_, GxLocalize("lbl_friends_details_you_can_interract"), 8, ofParent(0.5f, 0.2f),
                       1.6f * dialogSprite_->getContentSize().width, {kGxWhite, /*shadow*/ false})
            .scale(0.5f)
            .z(100);
        return;
    }
    GxSprite* race = addWideButton(dialogSprite_, "raceNowButton.png", "btn_friends_details_race_now",
                                   ofParent(0.5f, 0.2f) + GxPoint{0, 5});
    GxSpriteExt::makeButtonScaleToAttract(race);
    if (friendDic_.getInt("totalRace") == 0)
        Player::get()->makeIsNewLabelForSprite(race, "left", 1);
    taps_.add(race, &FriendsDetails::validateRace).sound("spellSound.mp3");

    giftButton_ =
        addWideButton(dialogSprite_, "sendGiftButton.png", "btn_friends_details_send_gift", ofParent(0.5f, 0.1f));
    taps_.add(giftButton_, &FriendsDetails::validateSendGift);
}

void FriendsDetails::displaySendMessageButton() {
    GxSprite* mail = addSprite(dialogSprite_, "mailIcon.png", ofParent(0, 0.5f) + GxPoint{-35, 0}).scale(1.5f).shadow();
    addColoredText(mail, GxLocalize("btn_friends_details_send_message"), 8, ofParent(0.5f, 0) + GxPoint{0, -4}, 50)
        .scale(0.4f);
    taps_.add(mail, &FriendsDetails::displayWriteMessage).withoutPress();
}

// The buttons

void FriendsDetails::validateRace() {
    addChild(DragRacingChooseStake::createChallengeForUniqueID(friendId_, friendDic_.getString("friendType"),
                                                               friendDic_.getString("name")),
             100);
}

void FriendsDetails::validateSendGift() {
    const auto say = [this](const char* key, const char* icon, GxColor3B color) {
        const GxPoint underDialog = giftButton_->getPosition() + GxPoint{10, -54};
        addAt(dialogSprite_, JumpingText::createWithText(GxLocalize(key), icon, underDialog), {0, 0})
            .scale(0.25f)
            .z(10)
            ->setColor(color);
    };
    if (!Player::get()->canSendGiftToday()) {
        say("msg_friends_details_gift_per_day", "", {255, 0, 0});
        GxAudio::get()->playEffect("loseSound.mp3");
        return;
    }
    say("msg_friends_details_gift_sent", "mailIcon.png", kGxWhite);
    GxAudio::get()->playEffect("retroSelectSound.mp3");
    SocialManager::get()->sendRequestType(RequestType::kGift, friendId_);
}

void FriendsDetails::displayWriteMessage() {
    exitMenu();
    GameManager::get()->openWriteMessageToUserId(friendId_, friendDic_.getString("name"));
}
