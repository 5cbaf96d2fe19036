/*
 * Builds the strip along the bottom of the shop and keeps the rewarded video button and the tip
 * for a category on it. addBottomStrip has to run first, since putOnStrip hangs nodes on
 * bottomStrip_ and divides by its scale. updateRewardedButton creates the button when there is
 * none, then fills it anew: with the reward while videos are left, otherwise with the time until
 * the next ones.
 */
#include "store/CarShopLayer.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "ui/ThirdPartLayout.h"

#include <algorithm>

namespace {

constexpr GxColor3B kUsedUpGrey{166, 166, 166};
constexpr TextLook kLeftAligned{kGxWhite, true, GxTextAlignment::Left};

struct VideoReward {
    const char* picture;
    const char* textKey;
    float textAcross;
};

// The picture is used once, when the button is created, and the text at each refresh. Categories
// other than coins and donuts get the offer of free cards.
VideoReward videoRewardOf(int category) {
    if (category == kCoinsCategory)
        return {"rewardedVideoButtonCoins.png", "lbl_car_shop_ads_100coins", 0.9f};
    if (category == kDonutsCategory)
        return {"rewardedVideoButtonDonuts.png", "lbl_car_shop_ads_free_donuts", 0.84f};
    return {"rewardedVideoButtonMystery.png", "lbl_car_shop_ads_free_cards", 0.9f};
}

void showReward(GxSprite* button, const VideoReward& reward) {
    std::string text = GxLocalize(reward.textKey);
    // The localized text spells a line break as a backslash and an n; the label needs the real
    // character.
    StringUtils::replace(text, "\\n", "\n");
    // The same sprite may still be dimmed and grey from showCountdown.
    button->setOpacity(255);
    button->setColor(kGxWhite);
    addColoredText(button, text, 11, ofParent(reward.textAcross, 0.3f), button->getContentSize().width, kLeftAligned);
}

void showCountdown(GxSprite* button) {
    // A cooldown that has run out shows as 0:00, not as a negative time. Minutes aren't split into
    // hours: 125 seconds read 2:05, and 3725 read 62:05.
    const int seconds = std::max(gxSaturatedInt(Player::get()->getRewardedVideosCooldown()), 0);
    const float width = 0.8f * button->getContentSize().width;
    button->setOpacity(128);
    button->setColor(kUsedUpGrey);
    addColoredText(button, gxFormat("%i:%02i", seconds / 60, seconds % 60), 16, ofParent(0.6f, 0.3f), width);
    addColoredText(button, GxLocalize("lbl_car_shop_ads_come_back_in"), 8, ofParent(0.72f, 0.68f), width,
                   {kGxWhite, true, GxTextAlignment::Left});
}

} // namespace

void CarShopLayer::addBottomStrip() {
    const ThirdPartLayout layout;
    GxSprite* strip =
        GxSprite::createOrEmpty("shopBackground.png", layout.toBackgroundRect({{}, layout.bottomBarSize}));
    bottomStrip_ = addAt(this, strip, {0, 0}).anchor(0, 0).z(11);
    gxScaleNodeToFitSize(bottomStrip_, layout.bottomBarSize);
    updateRewardedButton();
}

/// The strip is stretched, and what stands on it mustn't be.
void CarShopLayer::putOnStrip(GxNode* node, float x, int zOrder) {
    // x counts from the strip's left edge in the strip's own units, before it is stretched.
    const Place place = ofParent(0, 0.5f) + GxPoint{x, 0};
    // On a strip scaled to 2 across, the node gets 0.5 across and so comes out at its own size.
    addAt(bottomStrip_, node, place).scale(1 / bottomStrip_->getScaleX(), 1 / bottomStrip_->getScaleY()).z(zOrder);
}

void CarShopLayer::createRewardedButton() {
    rewardedButton_ = GxSprite::createOrEmpty(videoRewardOf(getShownCategory()).picture);
    putOnStrip(rewardedButton_, 0.25f * rewardedButton_->getContentSize().width + 5, 1000);
}

void CarShopLayer::updateRewardedButton() {
    Player& player = *Player::get();
    if (!rewardedButton_)
        createRewardedButton();
    // The request for the video rides on the glow of a press.
    if (rewardedButton_->getChildByTag(GxSpriteExt::kGlowTag))
        return;
    // Text and badge are added again below and would pile up otherwise.
    rewardedButton_->removeAllChildren();
    // In the donuts tab the video is hidden while the player already has the most donuts allowed.
    const bool isOfUse = getShownCategory() != kDonutsCategory || player.getGeneralDonutValue() < player.getMaxDonut();
    rewardedButton_->setVisible(isOfUse && player.isRewardedVideoEnabledAndAvailable());
    if (!rewardedButton_->isVisible())
        return;

    const int videosLeft = player.getAvailableRewardedVideos();
    if (videosLeft > 0)
        showReward(rewardedButton_, videoRewardOf(getShownCategory()));
    else
        showCountdown(rewardedButton_);
    if (GxSprite* badge = player.makeNotificationSpriteForSprite(rewardedButton_, videosLeft, false))
        badge->setScale(1);
}

void CarShopLayer::showTips(const std::string& category) {
    // Goes first, so that an empty category simply takes the old tip away.
    discard(tipsNode_);
    if (category.empty())
        return;
    const GxString* tip = Player::get()->getLocalizedTipsStringForCategory(category);
    tipsNode_ = GxSpriteExt::makeColoredLabel(tip->getText(), {320, 0}, GxTextAlignment::Left, 8, kTipBlue, true);
    putOnStrip(tipsNode_, 165, 10);
}
