/*
 * Sells a product model, or lets a picker charge its own prices for it. For a sale,
 * hasBeenSelected takes the coins and hands over the product at once, and hasBeenValidated closes
 * the menus once the button's press has played. For a locked card the same second step opens the
 * window about unlocking. A picker calls a select mode to change the caption and canPayPrice to
 * charge.
 */
#include "store/ShopCardCar.h"

#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxLocalize.h"
#include "factory/LayerBuilder.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/LaboratoryMenu.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/RHMenuInterface.h"

namespace {

constexpr float kSecondsUntilSelectable = 1;

/// A picker's prices. The card shows the last one that is asked.
constexpr struct {
    const char* key;
    const char* symbol;
} kCurrencies[] = {{"priceInDonuts", "donutSymbol.png"},
                   {"priceInFuel", "fuelSymbol.png"},
                   {"priceInCoins", "coinSymbol.png"},
                   {"priceInCash", "cashSymbol.png"}};

struct ShownPrice {
    int amount = 0;
    std::string symbol = "donutSymbol.png";
    float symbolScale = 1;
};

ShownPrice shownPriceOf(const RHDict& prices) {
    if (const int amount = prices.getInt("priceInVariable"); amount > 0) {
        const std::string file = prices.getString("variableGfx");
        // A name that is not a plain path is never looked up. It ends in the general item symbol,
        // as does a file that is not on the disk.
        const std::string path = gxIsPlainPath(file) ? DiskDataManager::getEncryptedDocumentPath(file) : "";
        if (file.empty() || path.empty() || !PlatformInterface::fileExists(path))
            return {amount, "itemSymbol.png"};
        return {amount, path, static_cast<float>(prices.getDouble("scale", 1))};
    }
    ShownPrice shown;
    // Later entries win: 5 fuel and 2 cash show as 2 cash, though canPayPrice charges both. With
    // no price at all, 0 donuts are shown.
    for (const auto& [key, symbol] : kCurrencies) {
        if (const int amount = prices.getInt(key); amount > 0)
            shown = {amount, symbol};
    }
    return shown;
}

} // namespace

bool ShopCardCar::hasBeenSelected(RHMenuInterface* menu) {
    senderMenu_ = menu;
    if (selectionPending_)
        return false;
    if (locked_) {
        if (dynamic_cast<OnlineEventWindow*>(menu))
            hasBeenValidated();
        else
            GxSpriteExt::validateButton(cardSprite_, this, &ShopCardCar::hasBeenValidated);
        return false;
    }

    Player& player = *Player::get();
    // Ends the attempt without a sale if the coins can't be taken. The callback tries again with
    // the menu kept in senderMenu_.
    if (!player.substractCoins(getPriceInCoins(), this, &ShopCardCar::reselectAfterNeedThis))
        return false;
    GameManager::get()->logGameEvent("CAR_BOUGHT", {{"CAR_MODEL", std::to_string(carIndex_)}});
    // Blocks further taps through the press and for kSecondsUntilSelectable after it, so two quick
    // taps pay once.
    selectionPending_ = true;
    // At once: the screen, or the game, may close before the press is over.
    player.addCarToBuild(carIndex_);
    press(buyButton_);
    later(menu, GxSpriteExt::kPressSeconds, [card = GxPointer(this)] { card->hasBeenValidated(); });
    playPurchaseSound();
    return true;
}

void ShopCardCar::hasBeenValidated() {
    Player& player = *Player::get();
    if (locked_) {
        player.addPopupWindowDelayed(LayerBuilder::get()->createCarIsLocked(carIndex_), 0);
        return;
    }
    // Before the menu closes, whose clean-up then takes the timer along.
    scheduleOnce(&ShopCardCar::canBeSelectedAgain, kSecondsUntilSelectable);
    if (!senderMenu_)
        return;
    senderMenu_->exitMenu();
    if (LaboratoryMenu* laboratory = player.getQuestMenu())
        laboratory->exitMenu();
}

void ShopCardCar::setSelectMode() {
    if (!locked_)
        writeOnBuyButton(GxLocalize("msg_select"));
}

void ShopCardCar::setSelectModeForDic(const RHDict& prices) {
    if (locked_)
        return;
    // A copy, so that canPayPrice charges what was shown even if the caller changes its dictionary
    // afterwards.
    pickerPrices_ = prices.copy();
    price_ = CardPrice::of(prices.getInt("priceInCoins"), prices.getInt("priceInCash"));
    const ShownPrice shown = shownPriceOf(prices);
    addSprite(writeOnBuyButton(gxFormatText("%'i", shown.amount)), shown.symbol, {0, 0})
        .anchor(1.2f, 0)
        .scale(shown.symbolScale)
        .z(-1);
}

bool ShopCardCar::canPayPrice() {
    return !locked_ && Player::get()->payPriceForDic(pickerPrices_, 0);
}
