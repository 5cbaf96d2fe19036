/*
 * Holds the price, demand and waiting time of the option box. The three depend on the same
 * members: model, quality, price setting and option bonus. A price step changes the setting and
 * then refreshes the price tag, which also renews the waiting time, and the demand gauge. Nothing
 * is written to the spot here; finalSaleDate_ and priceSetting_ wait for storeSettings.
 */
#include "shops/OptionBox.h"

#include "base/GxNumbers.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "shops/CommercialShop.h"
#include "shops/ProductOptions.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <algorithm>
#include <cmath>

namespace {

// In percent of the usual price
constexpr int kPriceStep = 5;
// The limits are tested before a step is taken, so a setting that is a multiple of kPriceStep
// stops exactly on them.
constexpr int kLowestSetting = -50;
constexpr int kHighestSetting = 100;

// From this price on, the short form for big values is used.
constexpr int kShortestBigPrice = 100000;
constexpr float kPricePressSeconds = 0.05f;

// The final demands at which the gauge is empty and full
constexpr float kNoDemand = -800;
constexpr float kFullDemand = 400;

struct DemandBand {
    const char* text;
    GxColor3B color;
};
constexpr int kPercentPerBand = 25;
// The index is the whole percentage divided by 25: 99 still gives band 3, and only a full 100
// reaches the fifth entry. A percentage above 100 would run past the table, so computeDemand caps
// it.
constexpr DemandBand kDemandBands[] = {{"lbl_option_box_no_demand", {255, 0, 0}},
                                       {"lbl_option_box_low_demand", {255, 127, 0}},
                                       {"lbl_option_box_good_demand", kBrightGold},
                                       {"lbl_option_box_high_demand", kBrightBlue},
                                       {"lbl_option_box_must_have", {15, 248, 15}}};

constexpr GxColor3B kPaleBlue{165, 222, 255};
constexpr GxColor3B kUsualPriceColor = kBrightBlue;
constexpr GxColor3B kGrey{128, 128, 128};

} // namespace

// The price

void OptionBox::makePriceTagZone() {
    priceUpButton_ = addSprite(box_, "priceUpButton.png", ofParent(0.75f, 0.55f));
    priceDownButton_ = addSprite(box_, "priceUpButton.png", ofParent(0.75f, 0.205f)).rotation(180);
    addPlate(box_, {47, 18}, {28, 53, 96}, ofParent(0.75f, 0.375f));
    addLabel(box_, GxLocalize("lbl_option_box_price_tag"), 8, ofParent(0.75f, 0.425f)).scale(0.5f).color(kPaleBlue);
    priceLabel_ = addLabel(box_, "0", 16, ofParent(0.8f, 0.35f)).scale(0.5f);
    addSprite(priceLabel_, "coinSymbol.png", ofParent(0, 0.5f) + GxPoint(-2, 0)).anchor(1, 0.5f).scale(1.5f);

    // These conditions are what keeps the price within its limits; changePrice doesn't check them.
    taps_.add(priceUpButton_, &OptionBox::increasePrice)
        .when([this] { return canRaisePrice(); })
        .sound("click.mp3")
        .press(kPricePressSeconds);
    taps_.add(priceDownButton_, &OptionBox::decreasePrice)
        .when([this] { return canLowerPrice(); })
        .sound("click.mp3")
        .press(kPricePressSeconds);
    // Fills in the price and the button colours, so it comes after the label and both buttons are
    // made.
    updatePriceTag();
}

bool OptionBox::canRaisePrice() const {
    return priceSetting_ < kHighestSetting;
}

bool OptionBox::canLowerPrice() const {
    // For a model with a minimum selling time, the price can't go lower once buying every option
    // would bring the time down to that minimum. Other models are held only by kLowestSetting.
    return priceSetting_ > kLowestSetting &&
           (!modelData_.hasObject("minSalingTime") || getMinSalingDuration() > modelData_.getDouble("minSalingTime"));
}

void OptionBox::increasePrice() {
    changePrice(kPriceStep);
}

void OptionBox::decreasePrice() {
    changePrice(-kPriceStep);
}

void OptionBox::changePrice(int step) {
    Player::get()->shakeSprite(priceLabel_, 1, 2.0f * Player::getSign(step), 0.025f);
    priceSetting_ += step;
    updatePriceTag();
    updateDemandZone();
}

void OptionBox::updatePriceTag() {
    // The timer may still fire after the shop is gone; the last values then stay on the tag.
    if (!shop_)
        return;
    const int price = shop_->getSalePrice(modelIndex_, quality_, priceSetting_, priceBonus_);
    priceLabel_->setString(price < kShortestBigPrice
                               ? gxFormatText("%'i", price)
                               : Player::get()->getLocalizedBigValueStringString(price)->getText());
    // The usual price has a colour of its own, so the player can find the way back to it.
    priceLabel_->setColor(priceSetting_ == 0 ? kUsualPriceColor : kGxWhite);
    priceUpButton_->setColor(canRaisePrice() ? kGxWhite : kGrey);
    priceDownButton_->setColor(canLowerPrice() ? kGxWhite : kGrey);
    updateEstimatedDate();
}

// The demand

void OptionBox::makeDemandZone() {
    addDemandZone(/*barStartShare*/ 0.55f);
}

void OptionBox::addDemandZone(float barStartShare) {
    demandLabel_ = addLabel(box_, " ", 8, ofParent(0.75f, 0.725f)).scale(0.5f).color(kPaleBlue);
    demandBar_ = addSprite(box_, "demandBar.png", ofParent(barStartShare, 0.66f)).anchor(0, 0.5f);
    // The frame is a child of the bar but drawn behind it. It must exist before updateDemandZone,
    // which takes the full size from it.
    demandBarFrame_ = addSprite(demandBar_, "demandBarBG.png", {0, 0}).anchor(0, 0).z(-1);
    updateDemandZone();
}

void OptionBox::computeDemand() {
    const float demand =
        CarLockManager::get()->getCarFinalDemandForCarIndex(modelIndex_, quality_, priceSetting_, priceBonus_);
    // A demand of -200 is 600 above the empty mark on a scale of 1200, so the gauge stands at 50.
    const float percentage = (demand - kNoDemand) / (kFullDemand - kNoDemand) * 100;
    // Testing for more than 0 first also turns an undefined number into 0, so the value can be
    // used as an index.
    demandPercentage_ = percentage > 0 ? std::min(percentage, 100.0f) : 0;
}

void OptionBox::updateDemandZone() {
    computeDemand();
    const DemandBand& band = kDemandBands[static_cast<int>(demandPercentage_) / kPercentPerBand];
    const GxSize full = demandBarFrame_->getContentSize();
    demandLabel_->setString(GxLocalize(band.text));
    demandBar_->setColor(band.color);
    // Cuts the bar instead of stretching it: at 50 the left half of the picture is shown. The
    // width comes from the frame because the bar's own size changes with this call.
    demandBar_->setTextureRect({0, 0, full.width * demandPercentage_ / 100, full.height});
}

// The selling date

void OptionBox::makeEstimatedDate() {
    const Place line = ofParent(0.57f, 0.075f);
    addLabel(box_, GxLocalize("lbl_option_box_est_wait"), 24, line).anchor(1, 0.5f).scale(0.2f).color(kPaleBlue);
    estimatedTimeLabel_ = addLabel(box_, "", 24, line + GxPoint(2, 0)).anchor(0, 0.5f).scale(0.2f).color(kPaleBlue);
    updateEstimatedDate();
}

void OptionBox::updateEstimatedDate() {
    const double start = getStartSalingDateSince1970();
    const double seconds = getTimeIntervalToBeSold();
    // Whole seconds only: a start of 1000 and 90.7 seconds give 1090. This is the date that
    // storeSettings puts into the spot.
    finalSaleDate_ = std::trunc(start + seconds);
    const std::string timeLeft = Player::get()->getLocalizedStringForStartDate(start, seconds);
    // An empty text stands for no time left, and gets its own wording.
    estimatedTimeLabel_->setString(timeLeft.empty() ? GxLocalize("lbl_option_box_no_wait") : timeLeft);
}

double OptionBox::getTimeIntervalToBeSold() const {
    return getSellingTimeWith(priceBonus_);
}

double OptionBox::getMinSalingDuration() const {
    // Uses the bonus of the whole offer, bought or not, in place of priceBonus_. Adding the two
    // would count bought options twice.
    return getSellingTimeWith(gxSaturatedInt(ProductOptions::bonusOf(ProductOptions::offeredFor(spot_))));
}

double OptionBox::getSellingTimeWith(int bonus) const {
    const double usual =
        CarLockManager::get()->getCarSalingTimeForCarIndex(modelIndex_, quality_, priceSetting_, bonus);
    // The shop may alter the usual time; without a shop, the usual one stands.
    return shop_ ? shop_->getSellingTime(usual) : usual;
}
