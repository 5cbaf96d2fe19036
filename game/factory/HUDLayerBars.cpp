/*
 * Builds the coins, cash, level, donut and fuel bars at the top of the window and rearranges them
 * for screens other than the factory. Order matters: addBars() comes first, addDonutBar() takes
 * its height from the coins bar, and adaptBarsToScreen() moves what the earlier steps and the
 * labels have put in place. Most labels lie beside their bars in barLayer_, not inside them, so a
 * bar and its label must be moved and scaled separately. Bars are hidden by scale 0, except the
 * fuel bar, which is removed and made anew.
 */
#include "factory/HUDLayer.h"

#include "actions/GxActions.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "platform/LiveRecordingService.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "ui/Flourishes.h"

namespace {

constexpr int kBarZ = 9;
constexpr int kDonutBarZ = 10; // With the labels, and added later: it covers the one whose place it takes.
constexpr int kFuelBarZ = 100;
constexpr int kLevelBarTag = 302;
constexpr int kInactiveMarkTag = 400;

// The middles of the bars: in parts of the window's width, and in points below its top
constexpr float kCoinsBarX = 0.1875f;
constexpr float kDonutBarX = 0.8958333f;
constexpr float kBarDrop = 20;
/// From one bar to the next, in widths of the coins bar.
constexpr float kBarPitch = 1.15f;
constexpr GxPoint kBarShadowOffset{2, -2};
constexpr GxPoint kOutOfSight{0, 150};

constexpr float kCommunityButtonScale = 0.65f;
constexpr GxColor3B kDonutShadowColor{74, 31, 61};

GxSprite* addGauge(GxSprite* bar, const std::string& picture, GxPoint corner) {
    // The anchor in the lower left corner keeps the left edge fixed, so a gauge fills to the right
    // when its width changes.
    return addAt(bar, makeCrispSprite(picture), corner).anchor(0, 0);
}

int wholeHalf(float length) {
    // Cutting before halving keeps positions on whole points: 33 gives 16, not 16.5.
    return static_cast<int>(length) / 2;
}

void scaleAll(std::initializer_list<GxNode*> nodes, float scale) {
    for (GxNode* node : nodes) {
        // Some of the nodes may not have been made on this HUD.
        if (node)
            node->setScale(scale);
    }
}

} // namespace

GxSprite* HUDLayer::addBar(const std::string& picture, GxPoint position, int zOrder, GxPoint shadowOffset) {
    return addAt(barLayer_, makeCrispSprite(picture), position).shadow(shadowOffset).z(zOrder);
}

void HUDLayer::addBars() {
    const GxSize window = GxDirector::get()->getWinSize();
    const GxPoint first{window.width * kCoinsBarX, window.height - kBarDrop};
    coinsBar_ = addBar("coins_bar.png", first, kBarZ, kBarShadowOffset);
    // With a coins bar 100 points wide the pitch is 115: the cash bar stands 115 to the right of
    // the coins bar and the level bar 2 * 115 - 2 = 228.
    const float pitch = coinsBar_->getContentSize().width * kBarPitch;
    cashBar_ = addBar("cashbar.png", first + GxPoint(pitch, 0), kBarZ, kBarShadowOffset);
    levelBar_ = addBar("LevelBar.png", first + GxPoint(2 * pitch - 2, 0), kBarZ, kBarShadowOffset);
    levelBar_->setTag(kLevelBarTag);

    const GxSize bar = levelBar_->getContentSize();
    xpProgressBar_ = addGauge(levelBar_, "XpProgressBar.png", {});
    // The gauge is placed by its lower left corner. In a bar of 100 by 30 with a gauge 10 high,
    // that is x = 50 - 10 = 40 and y = 15 - 5 + 1 = 11.
    xpProgressBar_->setPosition(
        {wholeHalf(bar.width) - 10, wholeHalf(bar.height) - wholeHalf(xpProgressBar_->getContentSize().height) + 1});
}

void HUDLayer::addDonutBar() {
    const GxPoint position{GxDirector::get()->getWinSize().width * kDonutBarX, coinsBar_->getPosition().y};
    donutBar_ = addBar("donutBar.png", position, kDonutBarZ, {0, 4});
    donutProgressBar_ = addGauge(donutBar_, "donutBarProgress.png", {31, 15});

    donutLabel_ = GxLabelTTFUtil::create(std::to_string(Player::get()->getGeneralDonutValue()), 10);
    const GxSize bar = donutBar_->getContentSize();
    donutLabel_->setPosition({bar.width * 0.65f + 1, bar.height * 0.65f - 1});
    addColoredShadow(donutLabel_, kDonutShadowColor, {0.5f, -0.5f});
    donutBar_->addChild(donutLabel_, 1);
    // Comes last because it uses both the gauge and the label. It also replaces the plain number
    // above with the full text.
    updateDonuts();
}

void HUDLayer::adaptBarsToScreen() {
    if (isOnFactory())
        return;
    // The donut bar's old place is read before it moves. It lies 20 points below the top, so 150
    // more puts the level bar 130 above the window. Call this once per HUD: a second call would
    // send the donut bar to the parked level bar's place.
    const GxPoint parked = donutBar_->getPosition() + kOutOfSight;
    donutBar_->setPosition(levelBar_->getPosition());
    levelBar_->setPosition(parked);
    levelLabel_->setPosition(parked);

    if (gameScreen_ == kRaceScreen)
        getFuelBar();
    else if (gameScreen_ == kCollectionScreen)
        scaleAll({donutBar_, donutLabel_, cashBar_, cashLabel_, levelBar_, levelLabel_, xpLabel_, communityButton_}, 0);
}

GxSprite* HUDLayer::getFuelBar() {
    // Removing the old bar first leaves just one, however often this is called.
    disableFuelBar();
    fuelBar_ = addBar("fuelBar.png", donutBar_->getPosition() + GxPoint(55 * gameScale_, 0), kFuelBarZ, {3, -3});
    fuelBar_->setAnchorPoint({0, 0.5f});
    fuelProgressBar_ = addGauge(fuelBar_, "fuelBarFill.png", {28, 2});
    // The label is placed from fuelBar_, and updateFuel() does nothing without the label, so these
    // steps keep this order.
    addFuelLabel();
    updateFuel();
    return fuelBar_;
}

void HUDLayer::disableFuelBar() {
    // Each member is null as soon as its node is handed over. updateFuel() and flashFuel() test
    // fuelLabel_ and so leave a removed bar alone.
    barLayer_->removeChild(std::exchange(fuelBar_, nullptr));
    barLayer_->removeChild(std::exchange(fuelLabel_, nullptr));
}

void HUDLayer::hideAllButDonuts() {
    // The donut bar and its label go to 0 with the others. restoreAllBar() must name the same
    // nodes, or one would stay hidden.
    scaleAll({coinsBar_, coinsLabel_, cashBar_, cashLabel_, levelBar_, levelLabel_, xpLabel_, donutBar_, donutLabel_,
              communityButton_},
             0);
}

void HUDLayer::restoreAllBar() {
    scaleAll({coinsBar_, coinsLabel_, cashBar_, cashLabel_, levelBar_, levelLabel_, xpLabel_, donutBar_}, gameScale_);
    // The same scale that updateDonuts() gives the label while there are donuts.
    scaleAll({donutLabel_}, gameScale_ * getScale());
    scaleAll({communityButton_}, kCommunityButtonScale);
}

// The community button

void HUDLayer::addCommunityButton() {
    GxSprite* button =
        makeCrispSprite(LiveRecordingService::get()->isRecordingSupported() ? "streamIcon.png" : "rhgmLoginIcon.png");
    button->setScale(kCommunityButtonScale);
    // Anchored by its upper left corner, the button fits into the corner of the window at any
    // scale.
    button->setAnchorPoint({0, 1});
    button->setPosition({0, GxDirector::get()->getWinSize().height});
    barLayer_->addChild(button, kBarZ);
    setCommunityButton(button);
}

void HUDLayer::setCommunityButton(GxSprite* button) {
    communityButton_ = button;
}

void HUDLayer::makeCommunityButtonActive(bool animated) {
    // Without the inactive mark there is nothing to do, so a repeated call doesn't flash the
    // button again.
    if (!communityButton_ || !communityButton_->getChildByTag(kInactiveMarkTag))
        return;
    communityButton_->setOpacity(255);
    communityButton_->removeChildByTag(kInactiveMarkTag);
    if (animated) {
        communityButton_->runAction(GxFadeTo::create(0.3f, 255));
        GxSpriteExt::flash(communityButton_);
    }
}
