/*
 * Draws a FriendCard from fields that are already filled. drawCard puts down the background, then
 * the rank or initial, the name, and last a value, a box to tick or a view button, depending on
 * whose card it is and whether its list is selecting. The rank label comes early because the name,
 * the value and the portrait all measure their left edge from it. Later calls replace single parts
 * of the finished card.
 */
#include "social/FriendCard.h"

#include "brand/ReputationManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/FriendsDetails.h"
#include "ui/Palette.h"
#include "ui/ScrollingList.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kBackgroundTag = 1000;
constexpr unsigned kLongestName = 18;
constexpr GxColor3B kValueColor{255, 156, 0};
// Shares of the card's height
constexpr float kNameHeight = 0.65f, kValueHeight = 0.25f, kRankHeight = 0.45f;
/// The same of its width, where a friend's card has its button.
constexpr float kButtonStart = 0.73f;

// How one statistic is shown. A symbol puts a picture after the value; one and many are text keys,
// set together, whose words follow it after the gap. With neither, the value stands bare.
struct Unit {
    const char* statistic;
    GxColor3B color;
    const char* symbol = nullptr;
    const char* one = nullptr;
    const char* many = nullptr;
    const char* gap = " ";
};

constexpr Unit kUnits[] = {
    {FriendCard::kFansKey, kValueColor, "reputationSymbol.png"},
    {"carBuiltTotal", kBrightGreen, nullptr, "msg_car_built", "msg_cars_built"},
    {"raceVictory", {255, 250, 48}, "trophySymbol.png", "msg_victory", "msg_victories"},
    {" race points", {255, 0, 156}, nullptr, "msg_race_point", "msg_race_points", "  "},
    {"totalPlayTime", {120, 200, 255}},
};

const Unit* findUnit(const std::string& statistic) {
    const auto* unit = std::find_if(std::begin(kUnits), std::end(kUnits),
                                    [&](const Unit& each) { return statistic == each.statistic; });
    return unit == std::end(kUnits) ? nullptr : unit;
}

// For carBuiltTotal, "1" takes the words of msg_car_built and "12" those of msg_cars_built. The
// singular needs exactly "1".
std::string withUnit(const std::string& value, const std::string& statistic) {
    if (const Unit* unit = findUnit(statistic))
        return unit->one ? value + unit->gap + GxLocalize(value == "1" ? unit->one : unit->many) : value;
    // A statistic outside the table serves as its own unit, but only behind a plain number: "1
    // 250" with "laps" gives "1 250 laps", while "2:35" has a colon and stays as it is.
    const bool isNumber = value.find_first_not_of("0123456789 ") == std::string::npos;
    return isNumber ? StringUtils::trim(value) + " " + StringUtils::trim(statistic) : value;
}

// Rank 99 gets 32, 100 gets 24, 1000 gets 16. A friend's rank is 0, so his initial takes the
// largest size.
float fontSizeOfRank(int rank) {
    return rank < 100 ? 32 : rank < 1000 ? 24 : rank < 10000 ? 16 : 8;
}

std::string orBlank(const std::string& text) {
    return text.empty() ? " " : text;
}

} // namespace

void FriendCard::drawCard() {
    if (!bg_) {
        bg_ = addSprite(this, isRecruitMoreFriend_ ? "researchCard.png" : "rankingCard.png", {0, 0})
                  .scale(kScale)
                  .z(10)
                  .tag(kBackgroundTag);
    }
    if (isRecruitMoreFriend_)
        return drawRecruitCard();

    drawRankOrInitial();
    const std::string name = StringUtils::truncateUtf8(companyData_.getLocalizedString("name"), kLongestName);
    nameLabel_ = addTextLine(orBlank(name), kNameHeight);
    const int selection = getRequiredSelection();
    // Any other value means that cards are to be ticked. The value is then left out, and
    // drawTicker may use its height for the friend's job.
    const bool isSelecting = selection != ScrollingList::kBrowsing && selection != ScrollingList::kInviting;
    if (!isSelecting && !valueText_.empty())
        drawValue();
    if (getIsFriend() && isSelecting)
        drawTicker();
    else if (getIsFriend())
        drawViewButton();
    bg_->setColor(isPlayer_ ? kOwnCardColor : kGxWhite);
}

void FriendCard::drawRankOrInitial() {
    const std::string text =
        getIsFriend() ? getFirstLetter() : ReputationManager::returnAmericanString(std::to_string(rankingNumber_));
    const Place place{4, std::floor(bg_->getContentSize().height * kRankHeight)};
    const auto label = addLabel(bg_, orBlank(text), fontSizeOfRank(rankingNumber_), place).scale(0.5f).anchor(0, 0.5f);
    rankLabel_ = getIsFriend() ? label.opacity(100) : label.shadow();
    if (text == "1")
        label.color(kBrightGold);
}

Placed<HDLabelTTF> FriendCard::addTextLine(const std::string& text, float height) {
    // The label is anchored left and drawn at half scale, so half its content width is its width
    // on the card: at 4, with content 30 wide, the text starts at 4 + 15 + 25 = 44. The 25 leaves
    // room for the portrait.
    const float x = rankLabel_->getPosition().x + rankLabel_->getContentSize().width / 2 + 25;
    const float end = (getIsFriend() ? kButtonStart : 1) * bg_->getContentSize().width;
    return addLabel(bg_, text, 10, ofParent(0, height) + GxPoint{x, 0})
        .scale(0.5f)
        .shrinkToWidth(end - x - 2)
        .anchor(0, 0.5f)
        .shadow({1, -1}, 120);
}

void FriendCard::drawValue() {
    const Unit* unit = getIsFriend() ? nullptr : findUnit(displayString_);
    valueLabel_ = addTextLine(getIsFriend() ? valueText_ : withUnit(valueText_, displayString_), kValueHeight)
                      .color(unit ? unit->color : kValueColor);
    if (unit && unit->symbol)
        addSprite(valueLabel_, unit->symbol, ofParent(1, 0.6f) + GxPoint{6, 0}).anchor(0, 0.5f);
}

void FriendCard::drawViewButton() {
    const Place place = ofParent(0.85f, 0.55f);
    addSprite(bg_, "greenButton.png", place).scale(0.35f, 0.5f);
    addLabel(bg_, GxLocalize("btn_quest_card_view"), 10, place).scale(0.5f).z(5).shadow();
}

// Needs nameLabel_, so the name must be drawn first. A friend who already has a job gets a line
// about it instead of the box, and his card stops being clickable.
void FriendCard::drawTicker() {
    tickerSprite_ = addSprite(bg_, "cardTicker.png", ofParent(0.9f, 0.5f)).scale(0.5f);
    if (!Player::get()->isFriendAlreadyEmployee(userId_))
        return nameLabel_->setPositionY(tickerSprite_->getPosition().y); // No second line.
    // The width is given before the half scale, so 0.6 of the doubled texture width comes out at
    // 0.6 of the background's.
    addColoredText(bg_, escapeColoredLabelCodes(FriendsDetails::describeJobOf(userId_)), 8, ofParent(0.55f, 0.25f),
                   0.6f * getTextureWidth(), {{255, 127, 0}})
        .scale(0.5f);
    tickerSprite_->setScale(0);
    bg_->setOpacity(200);
    isClickable_ = false;
}

// Works only on a card that has been through drawTicker, since it swaps the frame of that sprite.
// The flag, the box and both colours change together, so unticking restores the plain look.
void FriendCard::setTicked(bool ticked) {
    isPartOfSelection_ = ticked;
    const char* picture = ticked ? "cardTickerValidated.png" : "cardTicker.png";
    tickerSprite_->setDisplayFrame(GxSprite::createOrEmpty(picture)->getDisplayFrame());
    bg_->setColor(ticked ? GxColor3B{120, 255, 120} : kGxWhite);
    nameLabel_->setColor(ticked ? kBrightGreen : kGxWhite);
}

void FriendCard::setAsFirstLetterCard() {
    if (!rankLabel_)
        return;
    rankLabel_->setOpacity(255);
    Placed(GxSpriteExt::makeShadowSprite(rankLabel_)).color({0, 0, 22}).opacity(100);
    gxLog("SET AS FIRST LETTER CARD ENDED");
}

void FriendCard::showNoAnswer() {
    showInsteadOfPlayer("lbl_friend_card_no_answer", "lbl_friend_card_try_later");
}

void FriendCard::changeDataForFullLeaderboard() {
    showInsteadOfPlayer("lbl_friend_card_no_entry_yet", "lbl_friend_card_rank_is_availaible");
}

// The old labels go first, or the new text would lie over them. The rank label stays, as
// addTextLine measures from it.
void FriendCard::showInsteadOfPlayer(const char* name, const char* value) {
    discard(nameLabel_);
    discard(valueLabel_);
    nameLabel_ = addTextLine(GxLocalize(name), kNameHeight);
    valueLabel_ = addTextLine(GxLocalize(value), kValueHeight).color(kValueColor);
}

void FriendCard::checkIfPictureIsLoaded() {
    // Only the log line depends on this; the portrait is made anew either way, since
    // createPortrait has a silhouette to fall back on.
    if (GameManager::get()->isUserPictureLoaded(userId_))
        gxLog("!Loaded picture, userId = %s", userId_.c_str());
    discard(pictureSprite_);
    const float x = rankLabel_->getPosition().x + rankLabel_->getContentSize().width / 2 + 11;
    pictureSprite_ = addAt(bg_, FriendsDetails::createPortrait(userId_, 16), ofParent(0, kRankHeight) + GxPoint{x, 0});
}

void FriendCard::drawRecruitCard() {
    const float width = bg_->getContentSize().width;
    const Place top = ofParent(0.5f, 0.82f);
    const GxPoint lower{0, -3};
    addColoredText(bg_, GxLocalize("lbl_friend_card_get_more_friends"), 28, top, 4 * width).scale(0.25f).z(2);
    addColoredText(bg_, GxLocalize("lbl_friend_card_can_send_gift"), 9, ofParent(0.5f, 0.62f) + lower, 2 * width)
        .scale(0.5f);
    addColoredText(bg_, GxLocalize("lbl_friend_card_log_in_fb"), 9, ofParent(0.5f, 0.42f) + lower, 2 * width + 3,
                   {kTipBlue})
        .scale(0.5f);
    addButton(bg_, "greenButton.png", GxLocalize("btn_friend_card_get_now"), 11, ofParent(0.5f, 0.1f))
        .scale(0.5f)
        .attract();
}
