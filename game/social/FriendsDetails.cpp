/*
 * Builds the popup about one player and carries out what its buttons ask. init copies the person's
 * record and adds race and gift counts from the one GameManager keeps; drawBG then lays out the
 * portrait, the name, the figures and the buttons from that copy. The portrait is drawn at once
 * with whatever is there, and again when a requested picture arrives. Taps on the mail, race and
 * gift pictures lead to the three methods at the end.
 */
#include "social/FriendsDetails.h"

#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingText.h"
#include "player/Player.h"
#include "racing/DragRacingChooseStake.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "ui/ListPanel.h"

#include <algorithm>

namespace {

constexpr float kTallestPicture = 1.25f;
/// Where the lines beside the picture begin.
constexpr float kBesidePicture = 35;
constexpr GxColor3B kPaleBlue{143, 222, 255}, kOrange{255, 170, 50}, kGreen{130, 240, 90};

// A friend's record counts in thousands, so 3 becomes 3000. A board row, known by its score,
// already holds 3000 and is taken as it is.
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
    // Copied because the next step writes keys into it, which must not reach the caller's record.
    friendDic_ = RHDict(person).copy();
    friendId_ = friendDic_.getString("id");
    // A ranking's row has that board's figure only.
    friendDic_.copyKeysFromDict({"totalRace", "raceWin", "giftSent", "giftReceived"},
                                GameManager::get()->getFriendByID(friendId_));
    drawBG();
    return true;
}

void FriendsDetails::exitMenu() {
    gxLog("FRIEND DETAILS RELEASE");
    PopupWindow::exitMenu();
}

// Gives, for example, "Mechanic @ Fast Wheels". Ask isFriendAlreadyEmployee first, as drawTicker
// and displayName do.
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
    // The picture is fitted into a box of width by 1.25 times width. For a width of 25, a picture
    // of 100 by 100 is scaled by 25 / 100; one of 100 by 200 counts as 160 wide and comes out
    // about 15.6 by 31.25. The 1 keeps an empty picture from causing a division by zero.
    return Placed(picture).scale(width / std::max({size.width, size.height / kTallestPicture, 1.0f}));
}

// Drawing

void FriendsDetails::drawBG() {
    ListPanel::addCurtain(this);
    dialogSprite_ = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(2).softShadow();
    addBand(dialogSprite_, {dialogSprite_->getContentSize().width - 6, 43}, {20, 54, 94}, centered() + GxPoint{0, 1});
    taps_
        .add(addSprite(dialogSprite_, "closeButton.png", ofParent(1, 1) + GxPoint{-5, -5}).anchor(1, 1).scale(0.75f),
             &FriendsDetails::exitMenu)
        .asCloseButton();

    displayUserPicture();
    // The answer may come after the window has closed, so the callback holds a weak reference and
    // checks it and the dialog before drawing.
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
    const auto addLine = [&](const std::string& text, float fontSize, float y) {
        return addLabel(dialogSprite_, text, fontSize, {kBesidePicture, y}).anchor(0, 0.5f).scale(0.5f).z(2);
    };
    const std::string name = friendDic_.getLocalizedString("name");
    // The length is in bytes: a name of 21 passes whole, one of 22 is cut with a limit of 20, and
    // whatever is left shrinks if it is wider than 74.
    addLine(name.empty() ? " " : name.size() >= 22 ? gxCutText(name, 20) : name, 14, 109).shrinkToWidth(74).shadow();

    if (friendDic_.hasObject(FriendCard::kFansKey)) { // Else nobody has told yet.
        const HDLabelTTF* fans = addLine(GxLocalize("lbl_friends_details_reputation"), 10, 99);
        addAt(dialogSprite_, ReputationManager::getReputationLabel(countFans(friendDic_), 10),
              {kBesidePicture + fans->getBoundingBox().size.width, 99})
            .anchor(0, 0.5f)
            .scale(0.5f);
    }
    if (Player::get()->isFriendAlreadyEmployee(friendId_))
        addLine(describeJobOf(friendId_), 9, 90).shrinkToWidth(88).color(kPaleBlue);
}

void FriendsDetails::displayInfo() {
    // Each row first moves 8 down, so the five rows stand at 77, 69, 61, 53 and 45.
    float y = 85;
    const auto addRow = [&](const char* key, long long value, GxColor3B color, const std::string& unit = {}) {
        y -= 8;
        addLabel(dialogSprite_, GxLocalize(key), 10, {22, y}).anchor(0, 0.5f).scale(0.5f).color(kPaleBlue);
        return addLabel(dialogSprite_, std::to_string(value) + unit, 10, ofParent(1, 0) + GxPoint{-22, y})
            .anchor(1, 0.5f)
            .scale(0.5f)
            .color(color);
    };
    const long long races = friendDic_.getInt("totalRace"), wins = friendDic_.getInt("raceWin");
    addRow("lbl_friends_details_total_race", races, kGxWhite);
    addRow("lbl_friends_details_race_you_won", wins, kGxWhite);
    // The share of races won in whole percent, with the fraction dropped: 2 of 3 gives 66. Without
    // races it is 0, which avoids a division by zero.
    addRow("lbl_friends_details_win_lose_ratio", races == 0 ? 0 : 100 * wins / races, kOrange,
           GxLocalize("lbl_percent_sign"));
    // Kept in a field because validateSendGift rewrites this number.
    giftsSentLabel_ = addRow("lbl_friends_details_gift_sent", friendDic_.getInt("giftSent"), kGreen);
    addRow("lbl_friends_details_gift_received", friendDic_.getInt("giftReceived"), kGreen);
}

void FriendsDetails::displayButtonZone() {
    // A top50 row gets a notice instead of the race and gift buttons, so giftButton_ stays unset
    // here. The mail icon is drawn separately and remains.
    if (friendDic_.getString("categoryTarget") == "top50") {
        addColoredText(dialogSprite_, GxLocalize("lbl_friends_details_you_can_interract"), 10, ofParent(0.5f, 0.18f),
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
    // The negative offset puts the icon outside the dialog's left edge, clear of the figures.
    GxSprite* mail = addSprite(dialogSprite_, "mailIcon.png", ofParent(0, 0.5f) + GxPoint{-35, 0}).scale(1.5f).shadow();
    addColoredText(mail, GxLocalize("btn_friends_details_send_message"), 10, ofParent(0.5f, 0) + GxPoint{0, -4}, 50)
        .scale(0.4f);
    taps_.add(mail, &FriendsDetails::displayWriteMessage).withoutPress();
}

// The buttons

void FriendsDetails::validateRace() {
    // The stake window is added as a child above this one, which stays in place underneath.
    addChild(DragRacingChooseStake::createChallengeForUniqueID(friendId_, friendDic_.getString("friendType"),
                                                               friendDic_.getString("name")),
             100);
}

void FriendsDetails::validateSendGift() {
    const auto say = [this](const char* key, const char* icon, GxColor3B color) {
        // Measured from the gift button, so this may run only when displayButtonZone has made one.
        const GxPoint underDialog = giftButton_->getPosition() + GxPoint{10, -54};
        addAt(dialogSprite_, JumpingText::createWithText(GxLocalize(key), icon, underDialog), {0, 0})
            .scale(0.25f)
            .z(10)
            ->setColor(color);
    };
    // Checked before anything is sent. The question is put to the player and names no friend.
    if (!Player::get()->canSendGiftToday()) {
        say("msg_friends_details_gift_per_day", "", {255, 110, 100});
        GxAudio::get()->playEffect("loseSound.mp3");
        return;
    }
    say("msg_friends_details_gift_sent", "mailIcon.png", kGxWhite);
    GxAudio::get()->playEffect("retroSelectSound.mp3");
    SocialManager::get()->sendRequestType(RequestType::kGift, friendId_);
    // Read again from GameManager once the request has gone out, because friendDic_ is a copy from
    // init and would still give the old count.
    const RHDict record = GameManager::get()->getFriendByID(friendId_);
    giftsSentLabel_->setString(std::to_string(record.getInt("giftSent")));
}

void FriendsDetails::displayWriteMessage() {
    exitMenu();
    GameManager::get()->openWriteMessageToUserId(friendId_, friendDic_.getString("name"));
}
