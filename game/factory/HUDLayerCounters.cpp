/*
 * Lets the numbers on the HUD run to the player's values instead of jumping there. curCoins_,
 * curCash_ and curXp_ hold what is shown; each update() moves them one step, rewrites their labels
 * and leaves them alone once they match the real values. Donuts and fuel have no such copy and
 * follow the player directly. The bars must exist before addLabels(), which places labels by them,
 * and both before the first update(). The flash methods draw the eye to a bar without changing its
 * number.
 */
#include "factory/HUDLayer.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "events/EventManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "factory/FactoryHud.h"
#include "platform/LiveRecordingService.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "ui/GuiInfo.h"
#include "ui/Palette.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kLabelZ = 10;
constexpr int kFuelLabelZ = 101;
constexpr GxPoint kOutOfSight{-200, -200};

constexpr GxColor3B kCoinsColor{90, 57, 0};
constexpr GxColor3B kCashColor{15, 68, 7};
constexpr GxColor3B kXpColor{11, 121, 204};
constexpr GxColor3B kFuelColor{240, 233, 35};
constexpr GxColor3B kPlentyOfDonutsColor{255, 224, 240};
constexpr std::uint8_t kMoneyOpacity = 220;

constexpr double kCoinsShortenedFrom = 100'000;
constexpr int kXpShortenedFrom = 1'000'000;
/// A count this close to its end has only its last step left.
constexpr double kLastStep = 5;
constexpr float kFewDonuts = 0.4f;
constexpr float kGetMoreDonutsScale = 0.6f;
constexpr float kFullXpGaugeScale = 24;
constexpr GxSize kFullFuelGauge{31, 22};

Player& player() {
    return *Player::get();
}

double pendingCash() {
    // Cash awarded less cash spent that is still pending: 50 awarded and 20 spent give 30. The
    // first value becomes a double so the difference can't overflow.
    return static_cast<double>(player().getPendingAwardedCash()) - player().getPendingSpentCash();
}

int cashToShow() {
    // The player sees pending cash at once: 100 in hand with 30 pending shows 130. The sum stops
    // at the limits of an int.
    return gxSaturatedSum(player().getGeneralCashValue(), pendingCash());
}

std::string shortened(double amount) {
    return player().getLocalizedBigValueStringString(static_cast<float>(amount))->getText();
}

std::string grouped(double amount) {
    return ReputationManager::returnAmericanString(gxFormat("%.0f", amount));
}

std::string coinsText(double coins) {
    // 99,999 is still written in full, 100,000 is shortened.
    return coins < kCoinsShortenedFrom ? grouped(coins) : shortened(coins);
}

std::string xpText(int xp) {
    return (xp < kXpShortenedFrom ? grouped(xp) : shortened(xp)) + GxLocalize("lbl_hud_expirience");
}

/// From 0 to 1. Where there is nothing to fill, the gauge is full.
float fraction(double part, double whole) {
    // The test for a positive whole also prevents a division by zero, and the clamp keeps a part
    // beyond the whole from overfilling the gauge.
    return whole > 0 ? static_cast<float>(std::clamp(part / whole, 0.0, 1.0)) : 1;
}

float progressInLevel(int xp) {
    const GxArray* levelStarts = player().getXpData();
    // Level n begins at entry n - 1 and ends at entry n; a level below 1 is taken as 1 so the
    // index can't drop below 0. With entries 0, 100 and 300, a player on level 2 with 150 xp has
    // (150 - 100) / (300 - 100) = 0.25. Where an entry is missing, as after the last level, the
    // gauge is full.
    const std::size_t level = std::max(player().getGeneralPlayerLevel(), 1);
    const auto* start = levelStarts ? levelStarts->at<GxString>(level - 1) : nullptr;
    const auto* end = levelStarts ? levelStarts->at<GxString>(level) : nullptr;
    return start && end ? fraction(xp - start->doubleValue(), end->doubleValue() - start->doubleValue()) : 1;
}

HDLabelTTF* makeLabel(const std::string& text, float fontSize, GxColor3B color, GxPoint position) {
    HDLabelTTF* label = GxLabelTTFUtil::create(text, fontSize);
    label->setColor(color);
    label->setPosition(position);
    return label;
}

/// A counting label twitches towards where its number is going.
void twitch(HDLabelTTF* label, double rest) {
    player().shakeSprite(label, 1, 2.0f * Player::signum(rest), 0.05f);
}

void showMoneyStep(HDLabelTTF* label, const std::string& text, double rest, GxColor3B restColor, float restScale) {
    // The distance counts in both directions, as money may also be running down. With 5 or less to
    // go, colour and scale return to their resting values, which ends whatever a flash has left
    // behind.
    if (std::fabs(rest) <= kLastStep) {
        label->setColor(restColor);
        label->setScale(restScale);
    }
    twitch(label, rest);
    label->setString(text);
}

void blinkSlowly(HDLabelTTF* label, GxColor3B color) {
    GxSpriteExt::makeSpriteBlink(label, kGxWhite, color, 1, 0.3f);
}

void blinkAndShake(HDLabelTTF* label, GxColor3B color) {
    GxSpriteExt::makeSpriteBlink(label, kGxWhite, color, 3, 0.1f);
    player().shakeSprite(label, 2);
}

/// Three digits are smaller, to stay on their disc.
void showLevel(HDLabelTTF* label) {
    const int level = player().getGeneralPlayerLevel();
    // Level 99 still gets size 16, level 100 gets 11.
    label->setFontSize(level < 100 ? 16 : 11);
    GxSpriteExt::updateShadowedLabelText(label, std::to_string(level));
}

} // namespace

void HUDLayer::addLabels() {
    // The counters start at the real values, so nothing runs up when the HUD appears. Cash
    // includes the pending amount, as in countCash(), or it would start counting at once.
    curCoins_ = player().getGeneralCoinValue();
    curCash_ = cashToShow();
    curXp_ = player().getGeneralXpValue();

    const GxPoint levelBar = levelBar_->getPosition();
    cashLabel_ = makeLabel(grouped(curCash_), 10, kCashColor, cashBar_->getPosition() + GxPoint(7, -1));
    coinsLabel_ = makeLabel(coinsText(curCoins_), 10, kCoinsColor, coinsBar_->getPosition() + GxPoint(6, -1));
    xpLabel_ = makeLabel(xpText(curXp_), 8, kXpColor, levelBar + GxPoint(15, 0));
    levelLabel_ = makeLabel(std::to_string(player().getGeneralPlayerLevel()), 16, kXpColor, levelBar - GxPoint(32, 0));
    cashLabel_->setOpacity(kMoneyOpacity);
    coinsLabel_->setOpacity(kMoneyOpacity);
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(levelLabel_);
    shadow->setColor(kGxWhite);
    shadow->setOpacity(255);
    // The label was made at size 16 for any level; this corrects it for three digits.
    showLevel(levelLabel_);
    for (HDLabelTTF* label : {cashLabel_, coinsLabel_, xpLabel_, levelLabel_})
        barLayer_->addChild(label, kLabelZ);
    // Reads curXp_, which was set above.
    showXpGauge();
}

void HUDLayer::addFuelLabel() {
    // Placed from the fuel bar, which is anchored at its left end and must already exist.
    fuelLabel_ = makeLabel(std::to_string(player().getGeneralFuelValue()), 12, kFuelColor,
                           fuelBar_->getPosition() + GxPoint(44 * gameScale_, -1));
    GxSpriteExt::makeShadowSprite(fuelLabel_);
    barLayer_->addChild(fuelLabel_, kFuelLabelZ);
}

// Counting

void HUDLayer::update(float) {
    // The time passed is ignored: one call is one step, which is why advanceFactoryHud() can pass
    // 0.
    if (LiveRecordingService::get()->isManualRecording())
        displayRecordingIcon();
    else
        hideRecordingIcon();

    // The waiting mark stays until no cash is pending. In the meantime the label is held at its
    // normal scale.
    if (cashBar_->getChildByTag(MarkTags::kWaiting)) {
        if (pendingCash() == 0)
            cashBar_->removeChildByTag(MarkTags::kWaiting);
        cashLabel_->setScale(gameScale_);
    }
    updateDonuts();
    updateFuel();

    // Under a window the menu is moved off the screen with its scale untouched, because
    // checkAllNotification() takes scale 0 as a reason to skip the mark.
    if (actionMenu_) {
        if (GuiInfo::isOnGuiLevel(0))
            placeActionButton();
        else
            actionMenu_->setPosition(kOutOfSight);
    }
    if (onlineEventButton_ && EventManager::get()->getNumberOfActiveEvent() > 0 && hasAccount())
        placeOnlineEventButton();

    showXpGauge();
    countCoins();
    countXp();
    countCash();
}

void HUDLayer::countCoins() {
    const double coins = player().getGeneralCoinValue();
    // Counting ends only when both values are exactly equal, so getIncrementedValue() has to land
    // on its target.
    if (curCoins_ == coins)
        return;
    curCoins_ = Player::getIncrementedValue(curCoins_, coins);
    // The rest is measured after the step, so the last step of a count already finds the label at
    // rest.
    showMoneyStep(coinsLabel_, coinsText(curCoins_), coins - curCoins_, kCoinsColor, gameScale_);
    advanceFactoryHud();
}

void HUDLayer::countCash() {
    if (curCash_ == cashToShow())
        return;
    curCash_ = static_cast<int>(Player::getIncrementedValue(curCash_, cashToShow()));
    const double rest = static_cast<double>(player().getGeneralCashValue()) - curCash_;
    showMoneyStep(cashLabel_, grouped(curCash_), rest, kCashColor, gameScale_);
    advanceFactoryHud();
}

void HUDLayer::countXp() {
    const int xp = player().getGeneralXpValue();
    if (curXp_ == xp)
        return;
    curXp_ = static_cast<int>(Player::getIncrementedValue(curXp_, xp));
    twitch(xpLabel_, static_cast<double>(xp) - curXp_);
    // The real value picks the form, not the running one: from 1,000,000 on the label shows the
    // shortened total at once, while curXp_ and the gauge go on counting.
    xpLabel_->setString(xp < kXpShortenedFrom ? xpText(curXp_) : shortened(xp));
    // The level may have risen with the xp, so it is drawn again at each step.
    showLevel(levelLabel_);
}

/// The factory's timers sleep under another screen; this way it doesn't count the same money again afterwards.
void HUDLayer::advanceFactoryHud() {
    HUDLayer* hud = factoryHud();
    // The factory's own HUD stops here. Without this test its update() would call itself through
    // countCoins() and countCash().
    if (hud && hud != this)
        hud->update(0);
}

void HUDLayer::updateCoins() {
    constexpr int kStep = 100;
    if (player().getCoinsToAdd() >= 1)
        player().setCoinsToAdd(player().getCoinsToAdd() - kStep);
}

int HUDLayer::signum(int value) {
    return Player::signum(value);
}

// Gauges

void HUDLayer::showXpGauge() {
    // The gauge follows the running number, not the real one, so both grow together. A quarter of
    // the level gives a scale of 24 * 0.25 = 6.
    xpProgressBar_->setScaleX(kFullXpGaugeScale * progressInLevel(curXp_));
}

void HUDLayer::updateDonuts() {
    const int donuts = player().getGeneralDonutValue();
    const int most = player().getMaxDonut();
    const float filled = fraction(donuts, most);
    if (const GxTexture* picture = donutProgressBar_->getTexture()) {
        // The picture is cut, not squeezed: 3 of 12 donuts show 20 points of one that is 80 wide.
        // The full size comes from the texture, since the sprite's own size shrinks with each cut.
        const GxSize full = picture->getContentSize();
        donutProgressBar_->setTextureRect({0, 0, full.width * filled, full.height});
    }

    const bool hasDonuts = donuts >= 1;
    // The invitation to get more is set smaller than the count.
    const float scale = gameScale_ * getScale() * (hasDonuts ? 1 : kGetMoreDonutsScale);
    donutLabel_->setScale(scale);
    if (hasDonuts)
        donutLabel_->setColor(filled > kFewDonuts ? kPlentyOfDonutsColor : kGxWhite);
    else
        GxSpriteExt::makeSpriteBlink(donutLabel_, {255, 0, 0}, {255, 100, 100}, 2, 0.2f);

    const std::string text = hasDonuts ? gxFormat("%d/%d", donuts, most) : GxLocalize("lbl_hud_get_more_donuts");
    // This runs at each update, so the label bounces only when its text has changed.
    if (text == donutLabel_->getString())
        return;
    donutLabel_->runAction(GxSequence::create({GxScaleTo::create(0.1f, scale * 1.1f), GxScaleTo::create(0.1f, scale)}));
    GxSpriteExt::updateShadowedLabelText(donutLabel_, text);
}

void HUDLayer::updateFuel() {
    // getFuelBar() makes bar and label together and disableFuelBar() clears both, so the label
    // stands for the whole bar.
    if (!fuelLabel_)
        return;
    const int fuel = player().getGeneralFuelValue();
    fuelProgressBar_->setTextureRect(
        {0, 0, kFullFuelGauge.width * fraction(fuel, player().getMaxFuel()), kFullFuelGauge.height});
    GxSpriteExt::updateShadowedLabelText(fuelLabel_, std::to_string(fuel));
}

// Flashes

void HUDLayer::flashBar(GxSprite* bar) {
    // Also brings back a bar that was scaled to 0.
    bar->setScale(gameScale_);
    GxSpriteExt::flash(bar);
}

void HUDLayer::flashCoins() {
    flashBar(coinsBar_);
    coinsLabel_->setScale(gameScale_);
    blinkSlowly(coinsLabel_, {170, 70, 0});
    // The resting colour returns at one stroke after 1.5 seconds, when the blinking is over.
    coinsLabel_->runAction(GxSequence::create({GxDelay::create(1.5f), GxTintTo::create(0, kCoinsColor)}));
}

void HUDLayer::flashCash() {
    flashBar(cashBar_);
    cashLabel_->setColor(kCashColor);
    blinkAndShake(cashLabel_, kBrightGreen);
}

void HUDLayer::flashDonuts() {
    flashBar(donutBar_);
    blinkAndShake(donutLabel_, {255, 0, 128});
}

void HUDLayer::flashFuel() {
    if (!fuelLabel_)
        return;
    flashBar(fuelBar_);
    blinkAndShake(fuelLabel_, kBrightGold);
}

void HUDLayer::flashXp() {
    flashBar(levelBar_);
    xpLabel_->setColor(kXpColor);
    blinkSlowly(xpLabel_, {0, 128, 255});
}
