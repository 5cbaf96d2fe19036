/*
 * Shows a gacha machine as a card and leads a tap either to its details window or straight to a
 * draw. directGachaOpen_ decides between the two and also what the button says. The undiscounted
 * price stays in price_; the discount is applied whenever a price is asked for, so the button and
 * the payment agree. Changing the discount or the mode therefore has to redraw the button.
 */
#include "store/ShopCardGacha.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "gacha/Gacha.h"
#include "gacha/GachaDetailsWindow.h"
#include "gacha/GachaManager.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"

ShopCardGacha* ShopCardGacha::create(Gacha* machine) {
    return gxCreate<ShopCardGacha>(machine);
}

bool ShopCardGacha::init(Gacha* machine) {
    if (!machine)
        return false;
    gacha_ = machine;
    price_ = CardPrice::of(machine->getPriceInCoins(), machine->getPriceInCash());

    DiskDataManager::addSpriteFramesWithEncryptedFile("mysteryCardAnimation.plist");
    const std::string picture = machine->getCardGFX();
    // A machine without a picture of its own gets the standard face. If its own picture yields no
    // sprite, init fails.
    GxSprite* face = picture.empty() ? GxSprite::create("mysteryCard1.png") : Player::get()->getOnlineSprite(picture);
    if (!face)
        return false;
    setFrame(face, 2 * getScaleFactor(), /*zOrder*/ 1);
    HDLabelTTF* title =
        GxLabelTTFUtil::createUpscaled(machine->getTitle(), {size_.width - 20, 30}, GxTextAlignment::Center,
                                       GxVerticalTextAlignment::Center, 4, /*upscale*/ 2);
    addAt(face, title, ofParent(0.5f, 1) + GxPoint{0, -9}).shadow({0.5f, -0.5f});
    addSparkles();
    displayBuyNowButton();
    turnIn();
    return true;
}

void ShopCardGacha::onEnter() {
    ShopCard::onEnter();
    // The badge needs the number of stored tries, which is read anew each time the card enters the
    // scene.
    Player::get()->makeNotificationSpriteForSprite(cardSprite_, gacha_->getNbTry(), /*animate*/ false);
}

void ShopCardGacha::setDiscount(float fraction) {
    discount_ = fraction;
    // The circle takes a signed percentage: a fraction of 0.25 becomes -25.
    GxSprite* circle =
        Player::get()->makeDiscountCircleForSprite(cardSprite_, gxSaturatedInt(fraction * -100), "right");
    Placed(circle).scale(0.3f).attract();       // Else its pulse would bring the usual size back.
    circle->setPositionY(0.68f * size_.height); // At the top it would lie on the title.
    displayBuyNowButton();
}

void ShopCardGacha::setDirectGachaOpen(bool direct) {
    directGachaOpen_ = direct;
    displayBuyNowButton();
}

int ShopCardGacha::discounted(int price) const {
    // A price of 80 with a discount of 0.25 becomes 80 * 0.75 = 60.
    return gxSaturatedInt(price * (1 - discount_));
}

CardPrice ShopCardGacha::getChargedPrice() const {
    // The test uses the undiscounted cash price, so even a full discount doesn't switch the card
    // to coins. A machine at 5 cash and 100 coins charges cash alone.
    return price_.cash != 0 ? CardPrice::of(0, getPriceInCash()) : CardPrice::of(getPriceInCoins(), 0);
}

void ShopCardGacha::displayBuyNowButton() {
    const Place place = ofParent(0.5f, 0.17f) + GxPoint{0, -2};
    // The setters call this again after init, so the previous button has to go first.
    discard(buyButton_);
    if (!directGachaOpen_) {
        buyButton_ = addSprite(cardSprite_, "greenButtonSmall.png", place);
        addAt(buyButton_, GxLabelTTFUtil::createUpscaled(GxLocalize("btn_item_card_get_now"), 4, /*upscale*/ 2),
              centered());
        return;
    }
    if (price_.isFree())
        gxLog("Is it really a free card ?");
    const CardPrice price = getChargedPrice();
    addBuyButton(place, /*zOrder*/ 10, /*scale*/ 1);
    addPriceLabel(gxFormatText("%'i", price.shown()), price_.isFree() ? "" : price.symbol());
}

void ShopCardGacha::displayConfirmationButtonWithSender(GxNode*, GxMethod<GxObject*>) {
    // Neither the sender nor its selector is used, and the null menu is harmless because
    // hasBeenSelected ignores it.
    hasBeenSelected(nullptr);
}

bool ShopCardGacha::hasBeenSelected(RHMenuInterface*) {
    if (!GachaManager::get()->canUseGacha(gacha_->getName()))
        return false;
    if (!directGachaOpen_)
        openDetailsBox();
    else if (gacha_->drawPrize() && buyTryUnlessThereIsOne())
        GachaManager::get()->useGacha(gacha_);
    // False even after a draw, so the result doesn't tell the host whether anything was bought.
    return false;
}

void ShopCardGacha::openDetailsBox() {
    Player::get()->addPopupWindow(GachaDetailsWindow::create(gacha_), 0);
}

bool ShopCardGacha::buyTryUnlessThereIsOne() {
    // A stored try wins over paying. With none left, a machine without a price gives false;
    // otherwise a successful payment adds the try through the callback.
    return gacha_->getNbTry() > 0 ||
           (!price_.isFree() && getChargedPrice().buy("gacha", gacha_->getName(), [this] { gacha_->addTry(); }));
}
