#pragma once

#include <string>

class GxDictionary;
class GxSprite;
class ShopCardPurchaseInterface;
namespace game {
class ItemData;
}
namespace tulvex {
class QVTransaction;
}

/// Knows the card, or the button of an offer, whose purchase is under way.
class IPurchaseService {
public:
    virtual ~IPurchaseService() = default;

    /// A card raises the GUI level until its purchase ends, and is told how it ends.
    virtual void setActiveShopCardPurchase(ShopCardPurchaseInterface* card) = 0;
    virtual ShopCardPurchaseInterface* getActiveShopCardPurchase() const = 0;
    /// When the purchase ends, the button loses its `PurchaseSpinner`.
    virtual void setActiveButtonSprite(GxSprite* sprite) = 0;
    virtual void resetPurchaseService() = 0;
};

/// Purchases with real money. `GameManager::get()` is the one service.
class ICashPurchaseService : public virtual IPurchaseService {
public:
    /// The store's items by product id, which is in lower case.
    virtual GxDictionary* getAllItemInBank() const = 0;
    virtual void setAllItemInBank(GxDictionary* items) = 0;
    /// Asks the store for them.
    virtual void getAllItemFromBank() = 0;
    /// Begins a purchase. The GUI level is raised until it ends, in a later frame: the caller raises none.
    virtual void queuePaymentsForObject(const std::string& itemId) = 0;
    /// Delivers a purchase that the backend has validated.
    virtual void completePaymentForItemId(game::ItemData* item, tulvex::QVTransaction* transaction) = 0;
    /// Null for an unknown id.
    virtual game::ItemData* getItemDataFromItemId(const std::string& itemId) const = 0;
    virtual void displayBalanceButton() = 0;
    virtual void hideBalanceButton() = 0;
    virtual void openBank() = 0;
    /// There is a network, and the store's items and the exchange rates have come.
    virtual bool isTransactionAvailable() const = 0;

    // A delivered purchase stays open until its goods are saved.
    /// Called within the save pass that writes the player's file.
    virtual void onPlayerSaved() = 0;
    /// The goods that weren't saved are gone: their purchases are replayed at the next start.
    virtual void onPlayerLoaded() = 0;
    /// Closes those at the store whose save pass has reached the disk.
    virtual void finishSavedPurchases() = 0;
};
