/*
 * Offers a full refill of donuts for watching a video. Each frame, update asks the player for the
 * videos left and redraws the caption or badge only if it has changed. A tap starts the video; the
 * refill comes in its callback, which may run after the card is gone, so the card is held there by
 * a weak reference.
 */
#include "store/ShopCardAds.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/RHMenuInterface.h"

namespace {

GxSprite* makeFullDonutBar() {
    GxSprite* bar = GxSprite::createOrEmpty("donutBar.png");
    addSprite(bar, "donutBarProgress.png", ofParent(0.95f, 0.6f)).anchor(1, 0.5f).z(1);
    return bar;
}

std::string countdownText() {
    const int seconds = gxSaturatedInt(Player::get()->getRewardedVideosCooldown());
    const int minute = kSecondsPerMinute;
    // 125 seconds read 2:05, and 3 seconds read 0:03.
    return gxFormat("%i:%02i", seconds / minute, seconds % minute);
}

void refillDonuts() {
    Player* player = Player::get();
    GameManager::get()->logGameEvent("REFILL_DONUTS_ADS", RHDict::create());
    player->addFreeDonuts(player->getMaxDonut() - player->getGeneralDonutValue());
}

} // namespace

ShopCardAds* ShopCardAds::create(int) {
    return gxCreate<ShopCardAds>();
}

bool ShopCardAds::init() {
    title_ = GxLocalize("lbl_battle_data_enemy_wave_free_donuts");
    line2String_ = GxLocalize("lbl_upgrades_data_full_refill");
    addFace(0.75f, 0, makeFullDonutBar());
    addBuyButton(ofParent(0.5f, 0.15f));
    // Fills in the caption and badge now, so the card is complete before its first frame. The face
    // and button must exist by then.
    update(0);
    scheduleUpdate();
    return true;
}

void ShopCardAds::update(float) {
    const int videos = Player::get()->getAvailableRewardedVideos();
    showCaption(videos > 0 ? GxLocalize("lbl_shop_card_ads_show_ads") : countdownText(), videos > 0);
    // The exchange compares and stores the count in one step. Starting from -1, even a count of 0
    // draws the first badge.
    if (videos != std::exchange(videosShown_, videos))
        Placed(Player::get()->makeNotificationSpriteForSprite(cardSprite_, videos, /*animate*/ false)).scale(1);
}

void ShopCardAds::showCaption(const std::string& text, bool isAvailable) {
    // Called each frame, but a countdown's text changes once a second, so most calls end here.
    if (buttonLabel_ && buttonLabel_->getString() == text)
        return;
    const std::uint8_t opacity = isAvailable ? 255 : 128;
    buyButton_->setColor(isAvailable ? kGxWhite : GxColor3B{166, 166, 166});
    buyButton_->setOpacity(opacity);
    discard(buttonLabel_);
    buttonLabel_ = GxLabelTTFUtil::create(text, 10);
    buttonLabel_->setOpacity(opacity);
    putOnBuyButton(buttonLabel_);
    addSprite(buttonLabel_, "adsIcon.png", {0, 2}).anchor(1.2f, 0.1f).scale(0.4f).z(1);
}

bool ShopCardAds::hasBeenSelected(RHMenuInterface* menu) {
    if (isResting(this))
        return false;
    selectingMenu_ = menu;
    press(buyButton_);
    Player::get()->watchRewardedVideo("FillDonuts", [card = GxWeakRef<ShopCardAds>(this)] {
        // The refill does not depend on the card, so the player gets it even if the store was
        // closed meanwhile.
        refillDonuts();
        if (card)
            card->afterVideo();
    });
    return false;
}

void ShopCardAds::afterVideo() {
    rest();
    if (isNeedThisCard_) {
        press(cardSprite_);
        closeLater(selectingMenu_, kSecondsUntilPopupCloses);
    }
}
