/*
 * Builds the six cards of the hub's strip and updates parts of two of them later. For each tag,
 * `drawButton` has `makeCardWithUpperTitle` create the card with its title, store it in `cards_`
 * and run the filling for that tag; it then places the card, marks it as new if due and makes it
 * tappable. The enum, `kCards`, `fillings` and `cards_` share one index, so their orders must
 * agree. `refreshBrandLogo` and `onChangeUserName` change cards already built, so `drawButton`
 * must have run before them.
 */
#include "social/MarketingMenu.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <algorithm>
#include <cmath>

namespace {

// Tags among a card's children. They must differ from each other and from `MarkTags::kBadge`,
// which `drawButton` looks up on the same card.
constexpr int kTitleTag = 1;
constexpr int kLogoTag = 10;
constexpr int kFigureTag = 101;
constexpr std::size_t kLongestNickname = 20;
// Sets only the bar and the caption on a locked card: the lock itself follows
// `referalCodeIsActivated`.
constexpr int kReferralUnlockLevel = 3;

/// In the order of `MarketingMenu::Card`. A card is marked as new until its tutorial is finished.
constexpr struct {
    const char* title;
    const char* tutorial;
} kCards[] = {{"btn_marketing_menu_avatar", "avatar"},      {"btn_marketing_menu_brand", "brand"},
              {"btn_marketing_menu_request", "request"},    {"btn_marketing_menu_rankings", "rankings"},
              {"btn_marketing_menu_friends", "friendList"}, {"btn_marketing_menu_share_code", "referalCode"}};

float getCardFontSize() {
    return 8 * Player::get()->getFontSizeMultiplier("CardsTitles");
}

Placed<HDLabelTTF> addCardLabel(GxSprite* card, const std::string& text, Place place) {
    return addLabel(card, text, getCardFontSize(), place, {card->getContentSize().width, 0});
}

Place infoPlace(float shift) {
    return ofParent(0.5f, 0.15f) + GxPoint{shift, 0};
}

Placed<HDLabelTTF> addInfo(GxSprite* card, const std::string& text, float shift = 0) {
    return addCardLabel(card, text, infoPlace(shift)).color(kBrightGreen).shadow();
}

// Only the x of the middle is rounded down, before the offset. On a card 101 wide, 50.5 - 2 gives
// 48, and the default offset puts the picture at 47.5.
Placed<GxSprite> addPicture(GxSprite* card, const char* frame, GxPoint offset = {-0.5f, 4.5f}) {
    const GxSize size = card->getContentSize();
    return addSprite(card, frame, GxPoint{std::floor(size.width / 2 - 2), size.height / 2} + offset);
}

std::string counted(int count, const char* key) {
    return gxFormat("%i %s", count, GxLocalize(key).c_str());
}

// The label must already sit on a card, whose width sets the limit. The scale goes back to 1
// first, or a short name would keep the shrinking of a longer one before it.
void showNickname(HDLabelTTF* label) {
    const std::string name = gxCutText(GameManager::get()->getCurrentUserNickname(), kLongestNickname);
    GxSpriteExt::updateShadowedLabelText(label, name.empty() ? " " : name);
    Placed(label).scale(1).shrinkToWidth(0.84f * label->getParent()->getContentSize().width);
}

// The same spot as `addPicture` gives by default, but not rounded. The tag lets `refreshBrandLogo`
// find the logo again.
void addBrandLogo(GxSprite* card) {
    const GxSize size = card->getContentSize();
    addAt(card, BrandManager::get()->getCurrentBrandLogo(68, 72), {size.width / 2 - 2.5f, size.height / 2 + 4.5f})
        .z(1)
        .tag(kLogoTag);
}

void fillBrandCard(GxSprite* card) {
    addBrandLogo(card);
    const auto fans = static_cast<float>(ReputationManager::get()->getGeneralReputation());
    // Below 2 covers both 0 and 1, so having no fans also takes the singular.
    addInfo(card, gxFormat("%s %s", Player::get()->getLocalizedBigValueStringString(fans)->getCString(),
                           GxLocalize(fans < 2 ? "lbl_marketing_menu_fan" : "lbl_marketing_menu_fans").c_str()));
}

void fillRequestsCard(GxSprite* card) {
    addPicture(card, "requestCardMarketing.png");
    const int count = RHArray(SocialManager::get()->getRequestPool()).count();
    addInfo(card, counted(count, "lbl_marketing_menu_pending"));
    if (count == 0)
        return;
    if (GxSprite* badge = Player::get()->makeNotificationSpriteForSprite(card, count, true))
        badge->setScale(2 * badge->getScale());
}

void fillRankingsCard(GxSprite* card) {
    addPicture(card, "rankingMarketingCard.png");
    const std::string rank = GameManager::get()->getFansFriendRank();
    const std::string ending = rank.empty() ? " ???" : gxToInt(rank.c_str()) != 0 ? " " + rank : "";
    addInfo(card, GxLocalize("lbl_marketing_menu_rank") + ending);
}

void fillFriendsCard(GxSprite* card) {
    addPicture(card, "friendButtonMarketing.png", {-1, 4});
    addInfo(card,
            counted(RHArray(GameManager::get()->getAllGamePlayingFriends()).count(), "lbl_marketing_menu_plaing"));
}

void addWayToUnlock(GxSprite* picture) {
    GxSprite* bar = addSprite(picture, "loadBarBack.png", ofParent(0.5f, 0.3f));
    // Level 1 of 3 on a bar 90 wide gives 30: the fill is the left 30 of its picture, cut rather
    // than stretched, and anchored at the corner so that it grows to the right.
    const float progress = static_cast<float>(Player::get()->getGeneralPlayerLevel()) / kReferralUnlockLevel;
    const GxSize size = bar->getContentSize();
    addAt(bar, GxSprite::createOrEmpty("loadBar.png", {0, 0, progress * size.width, size.height}), {0, 0}).anchor(0, 0);

    const float width = picture->getContentSize().width;
    const TextLook look{kGxWhite, true, GxTextAlignment::Center, {0, 0, 0, 255}};
    addColoredText(picture, GxLocalize("lbl_marketing_menu_reach"), 8, ofParent(0.5f, 0.8f), width, look);
    addColoredText(picture, gxFormat("%s%d", GxLocalize("lbl_marketing_menu_level").c_str(), kReferralUnlockLevel), 8,
                   ofParent(0.5f, 0.6f) + GxPoint{0, -5}, width, look);
}

void fillShareCodeCard(GxSprite* card) {
    const Placed<GxSprite> picture = addPicture(card, "referalMarketingCard.png", {-1, 4});
    if (GameManager::get()->referalCodeIsActivated()) {
        const int count = Player::get()->getNumberOfReferee();
        addInfo(card, counted(count, count < 2 ? "lbl_marketing_menu_referral" : "lbl_marketing_menu_referrals"), -2);
        return;
    }
    addInfo(card, GxLocalize("lbl_marketing_menu_locked"), -2).color({255, 160, 150});
    Placed(card->getChildByTag(kTitleTag)).color({240, 240, 240});
    addWayToUnlock(picture.color({34, 40, 56}));
}

} // namespace

void MarketingMenu::drawButton() {
    for (int tag = kAvatar; tag <= kShareCode; ++tag) {
        GxSprite* card = makeCardWithUpperTitle(GxLocalize(kCards[tag].title), tag);
        const int width = static_cast<int>(card->getContentSize().width);
        // On a screen 480 wide with cards 80 wide, `left` is 60: the first card goes to 65, the
        // next to 155 and the last to 515, past the right edge, so the strip has to move to show
        // it.
        const int left = static_cast<int>((screenSize().width - 5 * width) / 2 + 20);
        card->setPosition(GxPoint(left + (width + 10) * tag + 5, 0));
        const bool isLocked = tag == kShareCode && !GameManager::get()->referalCodeIsActivated();
        // The filling has already run, so a badge that it added is found here and takes the place
        // of the new mark.
        const bool hasBadge = card->getChildByTag(MarkTags::kBadge);
        if (!isLocked && !hasBadge && !Player::get()->isTutorialFinished(kCards[tag].tutorial)) {
            Player::get()->makeIsNewLabelForSprite(card, "bottom", 1);
            card->setPosition(card->getPosition() + GxPoint{0.5f, 4});
        }
        taps_.add(card, [this, tag] { validateClick(tag); });
    }
}

// `tag` must equal the number of cards in `cards_` so far, since that list is later read by tag.
// The title goes on before the filling, which may recolour it.
GxSprite* MarketingMenu::makeCardWithUpperTitle(const std::string& title, int tag) {
    GxSprite* card = addSprite(cardStrip_, "marketingCard.png", {0, 0}).z(2).tag(tag);
    addCardLabel(card, title, ofParent(0.5f, 0.9f) + GxPoint{-2, 2}).tag(kTitleTag).shadow();
    cards_.emplace_back(card);
    const std::function<void(GxSprite*)> fillings[] = {[this](GxSprite* card) { fillAvatarCard(card); },
                                                       fillBrandCard,
                                                       fillRequestsCard,
                                                       fillRankingsCard,
                                                       fillFriendsCard,
                                                       fillShareCodeCard};
    fillings[tag](card);
    return card;
}

void MarketingMenu::fillAvatarCard(GxSprite* card) {
    addPicture(card, "avatarMarketingCard.png");
    GxSprite* figure = CustomerManager::get()->generateCustomerFrame(Player::get()->getPlayerAvatarDic());
    addAt(card, figure, ofParent(0.48f, 0.685f)).scale(1.7f).z(3).tag(kFigureTag);
    // Not in a box: a long name shrinks, and never wraps.
    nicknameLabel_ = addLabel(card, " ", getCardFontSize(), infoPlace(-2)).color(kBrightGreen).shadow();
    showNickname(nicknameLabel_);
}

// Swaps the logo alone; the count of fans keeps the text it got when the card was filled.
void MarketingMenu::refreshBrandLogo() {
    cards_[kBrand]->removeChildByTag(kLogoTag);
    addBrandLogo(cards_[kBrand]);
}

void MarketingMenu::onChangeUserName() {
    showNickname(nicknameLabel_);
}
