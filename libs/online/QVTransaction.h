#pragma once

#include "base/GxPointer.h"
#include "online/GameTypes.h"

namespace tulvex {

/// One purchase in the store, with the store's proof of it. Receipt and signature never go into the log.
class QVTransaction : public GxObject {
public:
    /// Null for null.
    static GxPointer<QVTransaction> createWithItemData(game::ItemData* item) {
        const auto transaction = GxPointer<QVTransaction>::adopt(new QVTransaction());
        return transaction->initWithItemData(item) ? transaction : nullptr;
    }
    bool initWithItemData(game::ItemData* item) {
        itemData_ = item;
        return item != nullptr;
    }

    void completeTransaction(const std::string& transactionId, const std::string& receipt,
                             const std::string& signature = {}) {
        transactionId_ = transactionId;
        receipt_ = receipt;
        signature_ = signature;
    }

    game::ItemData* getItemData() const { return itemData_; }
    std::string getReceipt() const { return receipt_; }
    std::string getTransactionId() const { return transactionId_; }
    std::string getSignature() const { return signature_; }

private:
    GxPointer<game::ItemData> itemData_;
    std::string receipt_;
    std::string transactionId_;
    std::string signature_;
};

} // namespace tulvex
