#pragma once

#include "store/ShopCardPack.h"

/// The store's card of a cash pack or of the special offer, paid with real money. It only begins the purchase and
/// shows its end: the goods come from the purchase service.
class ShopCardCash : public ShopCardPack, public ShopCardPurchaseInterface {
public:
    /// Packs count from 1. Null outside the pool.
    static ShopCardCash* create(int packNumber);
    bool init(int packNumber);
    /// It closes its popup after a purchase.
    void setIsNeedThisItemCard() { isNeedThisItemCard_ = true; }

    bool hasBeenSelected(RHMenuInterface* menu) override;
    void transactionIsConfirmed() override;
    void transactionIsDelayed() override;
    void cancelTransaction() override;

private:
    bool setData(int packNumber);
    void drawFace();
    void waitAppstoreAnswer();
    void displayPriceLabel(const std::string& price);
    void waitingTransactionConfirmed();
    void endTransaction(const char* textKey);
    void reportPurchase() const;
    void celebrate();

    GxWeakRef<RHMenuInterface> menu_;
    std::string productId_;
    /// Only the special offer's card has these.
    std::string specialOffer_;
    RHDict offerData_;
    int discount_ = 0;
    bool isWaitingStoreAnswer_ = true;
    bool isTransactionPending_ = false;
    bool isNeedThisItemCard_ = false;
};
