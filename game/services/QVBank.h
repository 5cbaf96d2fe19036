#pragma once

#include "online/QVItemData.h"
#include "online/QVTransaction.h"

namespace tulvex {

/// A purchase's dealings with the device's store and with the backend. Main thread only.
class QVBank : public QVExchangeRates {
public:
    enum class Verdict { Valid, Refused, NoAnswer };

    static void getItems(game::Callback<GxArray*> callback);
    /// A failure leaves the rates as they were.
    static void fetchCurrencyRate(std::function<void(bool success, const RHDict& rates)> callback);

    static void createTransaction(game::ItemData* item, int quantity, const std::string& unused,
                                  std::function<void(bool success, QVTransaction*)> callback);
    /// With `checkReplay`, a transaction id that was checked before is refused at once.
    static void validateTransaction(QVTransaction* transaction, std::function<void(Verdict)> callback,
                                    bool checkReplay);
    static void finishTransaction(const QVTransaction* transaction);

    /// Replays the oldest purchase that an earlier run left open, and then the next.
    static void retrieveUncompletedPurchases();
    /// Validates a paid purchase again.
    static void replay(const QVTransaction& transaction);
    static void validateUncompletedTransaction(const std::string& transactionId, const std::string& receipt,
                                               const std::string& signature);
    /// For a purchase that the player doesn't wait for any more: a page tells him how it ends.
    static void endReplay(QVTransaction* transaction, Verdict verdict);
    static void displayBankSupportPopup();
};

} // namespace tulvex
