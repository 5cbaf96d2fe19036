/*
 * Runs the option box of one product on sale, from opening to closing, and handles the purchase of
 * options. init reads the spot's data, builds the parts and starts two timers: one renews the
 * price and waiting time each second, the other closes the box once the product is no longer on
 * sale. A purchase writes to the spot at once, while the price setting and final date stay in
 * members until exitMenu stores them. After a purchase the list is rebuilt, as its rows are drawn
 * only once.
 */
#include "shops/OptionBox.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "brand/ReputationManager.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "factory/FactoryHud.h"
#include "factory/MainGameLayer.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/TutorialMenu.h"
#include "shops/CommercialShop.h"
#include "shops/OptionBoxAccessoriesList.h"
#include "shops/ProductOptions.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

using List = OptionBoxAccessoriesList;

// Compared with the name's size in bytes, so accented letters count more than once. A name of 11
// bytes or more gets the smaller font.
constexpr std::size_t kLongTitle = 11;
/// The share of an option's worth that comes back as reputation.
constexpr double kReputationShare = 0.5;

/// Closing the box counts towards the day's interstitials, though it shows none.
void countTowardsInterstitial() {
    Player* player = Player::get();
    const EventManager* events = EventManager::get();
    const RHDict parameters = player->getInterstitialParameters();
    const RHDict selling = parameters.getDictionary("sellingCar");
    if (!parameters.hasObject("sellingCar") || !parameters.getBool("active") ||
        !events->isDataForCurrentUser(parameters) || !events->isDataForCurrentUser(selling))
        return;

    const double elapsed = PlatformInterface::getCurrentTime() - AdsService::get()->getLastShowInterstitialTime();
    // The setting is in hours and the elapsed time in seconds: 2 hours need more than 7200 s.
    const double needed = selling.getDouble("minSellingTimeHours") * kSecondsPerHour;
    gxLog("%.0f s since last interstitial, needed %.0f", elapsed, needed);
    if (elapsed <= needed || player->getCurrentInterstitialDisplay() >= player->getInterstitialMaxDailyQuota())
        return;

    const int closings = player->getInterstitialSellingFrequency();
    // The counter is compared before it grows. With a menuFrequency of 3, three closings raise it
    // from 0 to 3, and the fourth adds one to the day's displays and resets it to 0.
    const bool isDue = closings >= selling.getInt("menuFrequency");
    player->setCurrentInterstitialDisplay(player->getCurrentInterstitialDisplay() + isDue);
    player->setInterstitialSellingFrequency(isDue ? 0 : closings + 1);
}

} // namespace

OptionBox* OptionBox::create(const std::string& spotKey, CommercialShop* shop) {
    return gxCreate<OptionBox>(spotKey, shop);
}

bool OptionBox::init(const std::string& spotKey, CommercialShop* shop) {
    shop_ = shop;
    spotKey_ = spotKey;
    // Changes to spot_ reach the shop's data directly, which is why storing needs no call back to
    // the shop.
    spot_ = RHDict(shop->getLocalParkingSpotData()).getDictionary(spotKey);
    modelIndex_ = spot_.getInt("carStockedIndex", 1);
    priceSetting_ = spot_.getInt("priceDiscount");
    priceBonus_ = spot_.getInt("priceBonus");
    quality_ = spot_.getInt("carQuality");
    // Remembered as the mark of this very sale; isOnSale compares against it later.
    saleStart_ = getStartSalingDateSince1970();
    modelData_ = CarLockManager::get()->getCarData(modelIndex_);

    // The order matters: the parts read the members set above, and makePriceTagZone also refreshes
    // the waiting time, whose label makeEstimatedDate has to create first.
    createBackground();
    makeTitle(modelData_.getLocalizedString("Name"));
    makeNumberVehicleSold(spot_.getInt("carQuality"));
    makeEstimatedDate();
    makeDemandZone();
    initOptionList();
    makePriceTagZone();
    makeOkayButton();

    startTutorial();
    schedule(&OptionBox::updatePriceTag, 1);
    scheduleUpdate();
    return true;
}

void OptionBox::update(float) {
    // Waits until the box accepts touches before closing. As the sale is over by then,
    // storeSettings writes nothing.
    if (!isOnSale() && acceptsTouches())
        exitMenu();
}

bool OptionBox::isOnSale() const {
    // The start date tells a new product on the same spot from the one the box was opened for.
    // Without that test, the old price could be stored on the new product.
    return shop_ && !shop_->hasBuyer(spotKey_) && getStartSalingDateSince1970() == saleStart_;
}

void OptionBox::exitMenu() {
    // A box already taken off the screen is neither counted nor stored a second time.
    if (!getParent())
        return;
    countTowardsInterstitial();
    storeSettings();
    MenuScreen::exitMenu();
}

void OptionBox::storeSettings() {
    if (!isOnSale())
        return;
    // While the shop is speeding up, the final date in the spot is left alone; the price setting
    // is stored all the same.
    if (!shop_->isSpeedingUp())
        spot_.setDouble("carFinalSalingDate", finalSaleDate_);
    spot_.setInt("priceDiscount", priceSetting_);
    Player::get()->setShallSavePlayerData(true);
}

// The fixed parts

void OptionBox::createBackground() {
    addBand(this, screenSize(), kGxBlack, ofScreen(0.5f, 0.5f)).opacity(180);
    box_ = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(2).softShadow();
}

void OptionBox::makeTitle(const std::string& name) {
    addTitleStrip(box_, 14).z(5);
    addLabel(box_, name, name.size() >= kLongTitle ? 12 : 16, ofParent(0.5f, 0.92f)).scale(0.5f).z(6);
}

void OptionBox::makeNumberVehicleSold(int quality) {
    addQuality(quality, /*captionEnd*/ 0, /*valueStart*/ 5);
}

// The caption ends and the value starts at the given offsets from the middle, so neither runs into
// the other when a translation is longer.
void OptionBox::addQuality(int quality, float captionEnd, float valueStart) {
    const Place row = ofParent(0.5f, 0.815f);
    addLabel(box_, GxLocalize("lbl_option_box_quality"), 12, row + GxPoint(captionEnd, 0)).anchor(1, 0.5f).scale(0.5f);
    addLabel(box_, gxFormat("%i", quality), 24, row + GxPoint(valueStart, 0))
        .anchor(0, 0.5f)
        .scale(0.3f)
        .color(colorOfQuality(quality));
}

void OptionBox::makeOkayButton() {
    GxSprite* ok = addButton(box_, "greenButton.png", GxLocalize("btn_ok"), 16, ofParent(0.5f, -0.04f)).scale(0.5f);
    taps_.add(ok, &OptionBox::exitMenu);
}

// Options

void OptionBox::initOptionList() {
    // Also called after a purchase, so the old list goes first. A product without option data gets
    // no list.
    if (optionList_)
        optionList_->removeFromParent();
    if (spot_.hasObject("carOptionData") && modelData_.count() > 0)
        optionList_ = addAt(box_, List::create(modelData_, spot_), ofParent(0.3f, 0.45f)).scale(0.5f).z(2);
    // Puts a rebuilt list back where the player had scrolled to, instead of at its top.
    updateOptionList(0);
}

void OptionBox::updateOptionList(float dy) {
    if (!optionList_)
        return;
    listScroll_ = std::clamp(listScroll_ + dy, 0.0f, optionList_->getLongestScroll());
    // Scrolling lowers the window on the canvas: at 30 points its y is 352 - 30 = 322. The clamp
    // stops it at the first and last rows.
    optionList_->setTextureRect({{0, List::kTopOffset - listScroll_}, List::kWindowSize});
}

void OptionBox::tapOptionList(const GxTouch& touch) {
    const int band = optionList_->getTouchedIndex(touch);
    std::vector<RHDict> wanted;
    int optionBand = List::kFirstOptionBand;
    for (const RHDict& option : ProductOptions::offeredFor(spot_)) {
        if ((band == optionBand || band == List::kAllOptionsBand) && ProductOptions::isForSale(option))
            wanted.push_back(option);
        // Counts bought options too, as they have a row of their own. The second option is band 3
        // whether or not the first is bought.
        ++optionBand;
    }
    if (!wanted.empty() || band == List::kAllOptionsBand)
        buy(wanted);
}

// All or nothing: the whole cost is taken first, and if the coins don't suffice, no option, bonus
// or reputation changes.
void OptionBox::buy(const std::vector<RHDict>& options) {
    Player* player = Player::get();
    int cost = 0;
    for (const RHDict& option : options)
        cost = gxSaturatedSum(cost, ProductOptions::costOf(option, modelData_));
    if (!player->substractCoins(cost))
        return;

    const double bonus = ProductOptions::bonusOf(options);
    for (const RHDict& option : options)
        option.setBool("isEquiped", true);
    priceBonus_ = gxSaturatedSum(priceBonus_, bonus);
    spot_.setInt("priceBonus", priceBonus_);
    ReputationManager::get()->increaseReputation(
        gxSaturatedInt(bonus * kReputationShare * CarLockManager::get()->getCarPriceInCoins(modelIndex_) / 100));
    player->setShallSavePlayerData(true);
    player->setShallSaveProductionData(true);

    // Comes after the options are marked, since the new rows are drawn from those marks; the price
    // likewise needs the new priceBonus_.
    initOptionList();
    updatePriceTag();
    GxAudio::get()->playEffect("click.mp3");
}

// Touches

void OptionBox::onTouchMoved(const GxTouch& touch) {
    updateOptionList(touch.getDelta().y);
}

void OptionBox::onTouchEnded(const GxTouch& touch) {
    // Buttons come first; the list gets the touch only if none of them took it.
    if (!taps_.tap(touch) && GxSpriteExt::doStandardCheck(optionList_, touch))
        tapOptionList(touch);
    // A purchase changes the bonus but not the gauge, so the demand is brought up to date here.
    updateDemandZone();
}

// The tutorial

void OptionBox::startTutorial() {
    Player* player = Player::get();
    if (MainGameLayer* factory = player->getMainGameLayer(); factory && factory->isWaitCarToDisplayOptions())
        factory->tutorialCarOptionsHasBeenDisplayed();
    else if (!player->isTutorialFinished("carOptions"))
        player->finishTutorial("carOptions"); // He has found the box himself.
    if (player->isTutorialFinished("carOptionsDetails"))
        return;
    tutorialMenu_ = TutorialMenu::create("carOptionsDetails", 0, this);
    // The HUD is hidden only when there is a tutorial menu, because the end of that tutorial is
    // what restores it.
    if (!tutorialMenu_)
        return;
    player->addPopupWindowDelayed(tutorialMenu_, 1);
    hideHudButDonuts();
}

void OptionBox::performTutorialActionByName(const std::string& action) {
    if (action != "tutorialIsFinished")
        return gxLog("OptionBox does not support such TutorialMenuDelegate action: %s", action.c_str());
    if (tutorialMenu_)
        tutorialMenu_->exitMenu();
    restoreHud();
}
