/*
 * Shows a shop's info bar, with its name, its counts and buttons to recruit, speed up and upgrade.
 * init() draws everything once and hides it; from then on a scale of 0 means hidden, which both
 * toggleBg() and onTouchBegan() rely on. onTouchBegan() records in touchClaimed_ whether the touch
 * was on the visible bar, and toggleBg() uses that to keep the bar open or close it. The button
 * handlers check again that the street is in front before they open anything.
 */
#include "shops/CommercialShopInfoBar.h"

#include "actions/GxInstantActions.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialZoneHire.h"
#include "store/SpeedUpPrices.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "ui/ScrollingList.h"

#include <algorithm>

namespace {

// A speed-up costs 1 cash, and 1 more for each whole span of these that is left.

constexpr int kShopResearchTab = 2;
constexpr int kCaptionTag = 1;
// Also serves as a state: the speed-up button takes no taps while its opacity has this value.
constexpr std::uint8_t kDimmed = 100;
constexpr GxSize kButtonSize{60, 23};

bool isStreetInFront() {
    return GuiInfo::isOnGuiLevel(0);
}

} // namespace

CommercialShopInfoBar* CommercialShopInfoBar::create(CommercialShop* shop) {
    return gxCreate<CommercialShopInfoBar>(shop);
}

bool CommercialShopInfoBar::init(CommercialShop* shop) {
    AdsService::get()->showBanner(false);
    // Must be set before drawBG(), which reads the name, the type and the counts from the shop.
    shop_ = shop;
    touchCapture_.capture();
    drawBG();
    hideBg();
    return true;
}

void CommercialShopInfoBar::drawBG() {
    bg_ = addSprite(this, "shopInfoBg.png", {0, 0}).scale(0.5f).shadow();
    addLabel(bg_, shop_->getLocalizedShopName(), 10, ofParent(0, 0.8f) + GxPoint(10, 0))
        .anchor(0, 0.5f)
        .color({255, 208, 23})
        .shrinkToWidth(110)
        .shadow();

    recruitButton_ = createCategoryButton(GxLocalize("btn_commersial_shop_recruit"), {255, 186, 11}, 0.2f);
    speedUpButton_ = createCategoryButton(GxLocalize("btn_commersial_shop_speed_up"), kBrightGreen, 0.5f);
    GxSprite* upgradeButton = createCategoryButton(GxLocalize("btn_commersial_shop_upgrade"), {48, 215, 255}, 0.8f);
    taps_.add(recruitButton_, &CommercialShopInfoBar::validateRecruit);
    // The condition reads the opacity that displayOccupationLabel() sets, so a parking without
    // products can't be sped up from here.
    taps_.add(speedUpButton_, &CommercialShopInfoBar::validateSpeedUp).when([this] {
        return speedUpButton_->getOpacity() != kDimmed;
    });
    taps_.add(upgradeButton, &CommercialShopInfoBar::validateUpgrade);

    // Until that tutorial is finished the button carries a mark and stars, which validateRecruit()
    // takes off again.
    if (Player* player = Player::get(); !player->isTutorialFinished("hireFriendsForShop")) {
        if (GxNode* mark = player->makeIsNewLabelForSprite(recruitButton_, "bottom", 1))
            mark->setPositionY(mark->getPosition().y - 2);
        GxSprite* stars = player->makeRotatingStarsForSprite(recruitButton_);
        stars->setScale(stars->getScale() / 2);
    }

    // Has to follow the creation of speedUpButton_, whose opacity displayOccupationLabel()
    // changes.
    if (shop_->isParking())
        displayOccupationLabel();
    displayEmployeeLabel();
}

GxSprite* CommercialShopInfoBar::createCategoryButton(const std::string& text, GxColor3B color, float shareOfWidth) {
    GxSprite* button = addSprite(bg_, "shopInfoButton.png", ofParent(shareOfWidth, 0.4f)).color(color).shadow({1, -1});
    button->setZOrder(200);
    addLabel(button, text, 9, centered())
        .shrinkToWidth(kButtonSize.width - 8)
        .shadow({0.5f, -0.5f}, 160)
        .z(1)
        .tag(kCaptionTag);
    return button;
}

// The "0/0" is a placeholder that both callers replace at once. The label is anchored at its right
// end and the icon hangs on its left edge, so a longer text pushes the icon left instead of
// running over the margin.
HDLabelTTF* CommercialShopInfoBar::addCount(const std::string& icon, float rightMargin) {
    HDLabelTTF* count =
        addLabel(bg_, "0/0", 8, ofParent(1, 0.8f) + GxPoint(-rightMargin, 0)).anchor(1, 0.5f).color({255, 211, 0});
    addSprite(count, icon, {-2, 0}).anchor(1, 0);
    return count;
}

void CommercialShopInfoBar::displayOccupationLabel() {
    // Created on the first call and only rewritten later, so this can be called whenever the stock
    // changes.
    if (!occupationLabel_)
        occupationLabel_ = addCount("miniCarIcon.png", 50);
    const int occupied = shop_->getNumberOfOccupiedParkingSpot();
    occupationLabel_->setString(gxFormat("%i/%i", occupied, RHDict(shop_->getLocalParkingSpotData()).count()));

    const std::uint8_t opacity = occupied == 0 ? kDimmed : 255;
    speedUpButton_->setOpacity(opacity);
    // The caption is a separate child, found by its tag, and gets its opacity separately.
    speedUpButton_->getChildByTag(kCaptionTag)->setOpacity(opacity);
}

void CommercialShopInfoBar::displayEmployeeLabel() {
    if (!employeeLabel_)
        employeeLabel_ = addCount("miniWorkerIcon.png", 10);
    employeeLabel_->setString(
        gxFormat("%i/%zu", shop_->getNumberOfCurrentEmployee(), shop_->getEmployeeData()->count()));
}

void CommercialShopInfoBar::toggleBg() {
    const bool isHidden = getScale() == 0;
    // A tutorial keeps the bar closed. Otherwise a hidden bar opens, a visible one stays open and
    // refreshes its employee count if the touch was on it, and a touch elsewhere closes it.
    if (Player::get()->isRunningTutorial() || (!isHidden && !touchClaimed_))
        return hideBg();
    displayEmployeeLabel();
    displayBg();
}

bool CommercialShopInfoBar::onTouchBegan(const GxTouch& touch) {
    // Without the scale check a hidden bar could claim touches.
    touchClaimed_ = isRunning() && getScale() != 0 && GxSpriteExt::doStandardCheck(bg_, touch) && isStreetInFront() &&
                    !Player::get()->isRunningTutorial();
    return touchClaimed_;
}

// The buttons. A popup may have opened during their press.

void CommercialShopInfoBar::validateRecruit() {
    if (!isStreetInFront())
        return;
    Player::get()->addPopupWindow(CommercialZoneHire::create(shop_), 0);
    recruitButton_->removeChildByTag(MarkTags::kStars);
    recruitButton_->removeChildByTag(MarkTags::kNew);
}

void CommercialShopInfoBar::validateSpeedUp() {
    const bool hasDesk = shop_->isCollectable();
    // Both are moments on the clock. Without products the second is 0, which makes the time left
    // negative, so the check below ends the method.
    const double end =
        hasDesk ? RHDict(shop_->getCollectData()).getDouble("nextCollectInterval") : shop_->getTimeForLastCarToBeSold();
    const double secondsLeft = end - PlatformInterface::getCurrentTime();
    // Written as a negation so that a time that is not a number is refused as well. A shop whose
    // rush is still on can't be sped up again.
    if (!isStreetInFront() || !(secondsLeft > 0) || shop_->isSpeedingUp())
        return;
    const int price =
        hasDesk ? SpeedUpPrices::ofTakings(secondsLeft, shop_->getCashInDesk()) : SpeedUpPrices::ofSales(secondsLeft);
    // speedUp() is passed along as a callback and isn't run here; the window gets the end as a
    // moment, while the price was worked out from the seconds left.
    Player::get()->CreateForCar(GxCallFunc::create(shop_, &CommercialShop::speedUp), nullptr, end, price);
}

void CommercialShopInfoBar::validateUpgrade() {
    if (!isStreetInFront() || Player::get()->isRunningTutorial())
        return;
    // The list may fail to be created, in which case the tap does nothing.
    if (ScrollingList* research = ScrollingList::create("Research", 1, this)) {
        research->switchCategoryTo(kShopResearchTab);
        Player::get()->addPopupWindow(research, 0);
    }
}
