#pragma once

#include "gacha/Gacha.h"
#include "store/ShopCard.h"

/// The card of a gacha machine, with its stored tries as a badge. A tap opens the machine's window.
class ShopCardGacha : public ShopCard {
public:
    /// Null without a machine.
    static ShopCardGacha* create(Gacha* machine);
    using GxNode::init;
    bool init(Gacha* machine);

    /// 0.2 takes a fifth off.
    void setDiscount(float fraction);
    /// The button then shows the price, and a tap draws from the machine at once.
    void setDirectGachaOpen(bool direct);
    void openDetailsBox();
    /// At the price that the card shows. True when the machine has a try now.
    bool buyTryUnlessThereIsOne();

    void onEnter() override;
    /// Asks nothing: it is the tap.
    void displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) override;
    bool hasBeenSelected(RHMenuInterface* menu) override;
    int getPriceInCoins() const override { return discounted(price_.coins); }
    int getPriceInCash() const override { return discounted(price_.cash); }

private:
    int discounted(int price) const;
    /// Of a machine with two prices, the one in cash.
    CardPrice getChargedPrice() const;
    void displayBuyNowButton();

    GxPointer<Gacha> gacha_;
    bool directGachaOpen_ = false;
    float discount_ = 0;
};
