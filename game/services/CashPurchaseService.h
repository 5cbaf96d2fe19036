#pragma once

#include "base/GxDictionary.h"
#include "base/GxWeakRef.h"
#include "online/QVTransaction.h"
#include "scene/GxKeyDelegate.h"
#include "services/IPurchaseService.h"
#include "services/PendingTransactionManager.h"
#include "ui/GUILevelLocker.h"

#include <set>

namespace game {
class BalanceButton;
}

class PurchaseService : public virtual IPurchaseService {
public:
    void setActiveShopCardPurchase(ShopCardPurchaseInterface* card) override;
    ShopCardPurchaseInterface* getActiveShopCardPurchase() const override { return activeCard_; }

protected:
    /// Forgets the card, and tells it how its purchase has ended.
    void tellActiveCard(void (ShopCardPurchaseInterface::*outcome)());

    /// Held while a purchase is under way.
    GUILevelLocker locker_{false};

private:
    ShopCardPurchaseInterface* activeCard_ = nullptr;
    GxPointer<const GxObject> activeCardKeptAlive_;
};

/// Carries a purchase from the store through the backend to its goods, which are given exactly once (docs/online.md).
class CashPurchaseService : public PurchaseService, public virtual ICashPurchaseService {
public:
    CashPurchaseService();
    ~CashPurchaseService() override;

    // The store's items
    void getAllItemFromBank() override;
    GxDictionary* getAllItemInBank() const override { return items_; }
    void setAllItemInBank(GxDictionary* items) override { items_ = items; }
    void addItemToItemArray(game::ItemData* item);
    game::ItemData* getItemDataFromItemId(const std::string& itemId) const override;
    bool isTransactionAvailable() const override;
    void resetPurchaseService() override;
    /// 0 after a good item list; doubles with each failed one.
    int getItemBankFail() const { return itemBankFail_; }
    void setItemBankFail(int value) { itemBankFail_ = value; }
    std::string getOauth2Token() const { return oauth2Token_; }
    void setOauth2Token(const std::string& token) { oauth2Token_ = token; }

    // A purchase
    void setActiveButtonSprite(GxSprite* sprite) override;
    void queuePaymentsForObject(const std::string& itemId) override;
    /// Paid for, but not given yet. Until then it isn't sold again.
    bool isOnItsWay(const std::string& itemId) const;
    void debitItem(game::ItemData* item);
    void completePaymentForItemId(game::ItemData* item, tulvex::QVTransaction* transaction) override;
    void provideContentForItem(game::ItemData* item);
    // Each ends the wait of the card or button.
    void transactionIsConfirmed();
    /// It goes on in the background, and a page tells when the goods have come.
    void delayTransaction();
    void cancelTransaction();

    // Closing it
    void onPlayerSaved() override;
    void onPlayerLoaded() override;
    void finishSavedPurchases() override;

    // For the bank, which replays what an earlier run left open
    tulvex::PendingTransactionManager& getPendingTransactionMgr() { return pending_; }
    /// False when this run has taken care of that purchase already.
    bool takeCareOf(const std::string& transactionId) { return knownPurchases_.insert(transactionId).second; }
    /// The backend gave no answer.
    void tryAgainLater(tulvex::QVTransaction* transaction);

    // This backend has neither: nothing is ever shown.
    void displayBalanceButton() override;
    void hideBalanceButton() override;
    void openBank() override;

private:
    using Transactions = std::vector<GxPointer<tulvex::QVTransaction>>;

    /// The player may stop waiting for any answer.
    struct BackKey : GxKeyDelegate {
        explicit BackKey(CashPurchaseService& service) : service(service) {}
        void keyBackClicked() override;

        CashPurchaseService& service;
    };

    void validatePayment(tulvex::QVTransaction* transaction, int purchase);
    void endWait();
    void endPurchase(bool storeSuccess, bool serverSuccess, tulvex::QVTransaction* transaction);
    void reportEnd(bool storeSuccess, bool serverSuccess);
    void releaseButton(const char* textKey);

    GxPointer<GxDictionary> items_;
    int itemBankFail_ = 0;
    std::string oauth2Token_;
    GxPointer<game::BalanceButton> balanceButton_;
    GxWeakRef<GxSprite> activeButtonSprite_;
    tulvex::PendingTransactionManager pending_;
    std::set<std::string> knownPurchases_;
    BackKey backKey_{*this};
    int lastPurchase_ = 0;
    /// The purchase that the screen waits for; 0 for none.
    int awaitedPurchase_ = 0;
    /// Delivered; the goods are in memory only.
    Transactions unsaved_;
    /// The goods are on their way to the disk.
    Transactions beingSaved_;
};
