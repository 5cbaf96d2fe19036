/*
 * Reads a pack from the player's pool of upgrades, shows the price of the next step and sells it.
 * The extra donuts limit of the research manager ties the parts together: it selects the price
 * row, and a purchase raises it through a made-up research item. After each sale the card draws
 * itself anew for the following step.
 */
#include "store/ShopCardUpgrades.h"

#include "base/GxNumbers.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "ui/Rest.h"

#include <algorithm>

namespace {

/// Who keeps tapping for coins must see that the next step takes cash.
constexpr float kSecondsToSeeNewCurrency = 3;

} // namespace

ShopCardUpgrades* ShopCardUpgrades::create(int upgradeNumber) {
    return gxCreate<ShopCardUpgrades>(upgradeNumber);
}

bool ShopCardUpgrades::init(int upgradeNumber) {
    if (!readPack(Player::get()->getAllUpgradesPool(), upgradeNumber))
        return false;
    addFace(0.8f);
    showNextPrice();
    addDiscountMarks("right");
    return true;
}

void ShopCardUpgrades::showNextPrice() {
    const RHArray rows = packData_.getArray("Price");
    // The limit doubles as the index of the price row: of 4 rows, a limit of 2 reads the third,
    // and a limit of 7 stays at the last.
    const int limit = ResearchManager::get()->getExtraDonutsLimit();
    price_ = CardPrice::read(rows.getDictionaryExAt(std::min(limit, rows.count() - 1)))
                 .discountedInWholeSteps(getDiscount("upgrades"));
    gxLog("numberOfUpgrade %i", limit);
    gxLog("priceInCoins %i", price_.coins);
    gxLog("priceInCash %i", price_.cash);
    drawBuyButton();
}

bool ShopCardUpgrades::hasBeenSelected(RHMenuInterface* menu) {
    if (isResting(this) || price_.isFree() ||
        !price_.buy("buy donutsbar upgrade", "UpgradeDonuts", [this] { enlargeDonutBar(); }))
        return false;
    reportPack("UPGRADE_BOUGHT", "UPGRADE_MODEL");
    // Must be read before showNextPrice() overwrites price_ with that of the next step.
    const bool tookCoins = price_.coins != 0;
    showNextPrice();
    playPurchaseSound();
    press(buyButton_);
    press(cardSprite_);
    rest(menu);
    if (tookCoins && price_.coins == 0)
        letRest(this, kSecondsToSeeNewCurrency);
    return true;
}

/// The bar's size is a research result, and is saved as one.
void ShopCardUpgrades::enlargeDonutBar() const {
    ResearchManager& research = *ResearchManager::get();
    const int step = packData_.getArrayEx("searchConsequence").getDictionaryExAt(0).getInt("triggerValue");
    const RHDict consequence = RHDict::create();
    // The entry holds the new total, not the increase: a limit of 4 and a step of 2 give 6.
    consequence.setInt("triggerValue", gxSaturatedSum(research.getExtraDonutsLimit(), step));
    consequence.setString("researchTrigger", "maxExtraDonuts");
    const RHArray consequences = GxArray::create();
    consequences.addObject(consequence.data());

    const RHDict item = RHDict::create();
    item.setArray("searchConsequence", consequences);
    item.setString("title", "increase");
    research.addResearchToTechTree(item);

    Player& player = *Player::get();
    // Asked only after the research is entered. A player with 9 donuts and a maximum of 12 gets 3.
    player.addFreeDonuts(gxSaturatedDifference(player.getMaxDonut(), player.getGeneralDonutValue()));
}
