#pragma once

#include "scene/GxNode.h"

class GxSprite;
class RHMenuInterface;

/// Something to buy, pick or open, as the screens that show it see it. Most cards derive from `ShopCard`.
class ShopCardInterface : public GxNode {
public:
    /// From one card of a row to the next, before the scale factor.
    static constexpr float kPitch = 120;

    /// Cards are a little larger on a tablet.
    static float getScaleFactor();

    /// The only part that answers taps.
    virtual GxSprite* getCardSprite() const = 0;
    // As large as it is shown
    virtual int getTextureWidth() const = 0;
    virtual int getTextureHeight() const = 0;
    virtual bool isItemLocked() const = 0;

    /// For hosts that ask twice. Unless the player cancels, the sender's selector is called with this card.
    virtual void displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) {}
    /// The tap. A card that is done with its host closes it.
    virtual bool hasBeenSelected(RHMenuInterface* menu) { return false; }
    virtual int getPriceInCoins() const { return 0; }
    virtual int getPriceInCash() const { return 0; }
};

/// A card that is paid with real money. The purchase service calls one of the three, once.
class ShopCardPurchaseInterface {
public:
    virtual ~ShopCardPurchaseInterface() = default;

    virtual void transactionIsConfirmed() = 0;
    /// It will be delivered, but the player needn't wait for it here.
    virtual void transactionIsDelayed() = 0;
    virtual void cancelTransaction() = 0;
};
