/*
 * Runs the shared life of donut and fuel cards: initPack reads and prices the pack, and a tap
 * pays, delivers through the subclass and animates.
 */
#include "store/ShopCardEnergy.h"

bool ShopCardEnergy::initPack(const RHArray& pool, int packNumber) {
    if (!readPack(pool, packNumber))
        return false;
    price_ = price_.discounted(getDiscount(goods_.itemType));
    addFace(0.75f);
    drawBuyButton();
    addDiscountMarks("left");
    return true;
}

bool ShopCardEnergy::hasBeenSelected(RHMenuInterface* menu) {
    const std::string item = goods_.itemPrefix + std::to_string(packIndex_);
    // deliver belongs to the payment, so the effects below follow a successful purchase and never
    // a refused one.
    if (isResting(this) || !price_.buy(goods_.use, item, [this] { deliver(); }))
        return false;
    playPurchaseSound();
    press(buyButton_);
    floatQuantity(goods_.symbol);
    addChild(createBurst(), 1);

    rest();
    if (isNeedThisCard_) {
        press(cardSprite_);
        closeLater(menu, kSecondsUntilPopupCloses);
    }
    return true;
}
