#pragma once

#include <map>
#include <string>
#include <vector>

class GxDictionary;

namespace tulvex {

/// A purchase that was begun and isn't closed at the store. It gets its transaction id when the store reports it paid.
class PendingTransaction {
public:
    static constexpr const char* ITEM_ID_KEY = "itemId";
    static constexpr const char* TRANSACTION_ID_KEY = "transactionId";
    static constexpr const char* DELIVERED_KEY = "delivered";
    static constexpr const char* REFUSED_KEY = "refused";
    static constexpr const char* REPORTED_KEY = "reported";

    PendingTransaction() = default;
    explicit PendingTransaction(GxDictionary* dictionary);

    // Null when the record has none.
    const std::string* getItemId() const { return find(ITEM_ID_KEY); }
    const std::string* getTransactionId() const { return find(TRANSACTION_ID_KEY); }
    void setItemId(const std::string& id) { entries_[ITEM_ID_KEY] = id; }
    void setTransactionId(const std::string& id) {
        entries_[TRANSACTION_ID_KEY] = id;
        setReported();
    }
    /// The store says that it is paid.
    void setReported();
    /// In the last month, or who knows when.
    bool wasReportedLately() const;
    bool hasDate() const { return find(REPORTED_KEY); }
    /// Its goods are in the save pass that wrote this.
    bool isDelivered() const { return find(DELIVERED_KEY); }
    void setDelivered() { entries_[DELIVERED_KEY] = "1"; }
    /// The backend has refused it, and is asked once more at the next start.
    bool isRefused() const { return find(REFUSED_KEY); }
    void setRefused() { entries_[REFUSED_KEY] = "1"; }
    GxDictionary* getDataCopy() const;

private:
    const std::string* find(const char* key) const;

    std::map<std::string, std::string> entries_;
};

/// The pending purchases, kept on disk so that a payment is matched with its goods after a crash.
class PendingTransactionManager {
public:
    static constexpr const char* PENDING_TRANSACTIONS_FILENAME = "pendingTransactionItem.dat";

    void load();
    /// For those of older versions, which noted no date, the month begins now.
    void dateOldPayments();
    /// The file is on disk when this returns.
    void save() const;

    void addPendingTransaction(const PendingTransaction& record);
    /// The item's record that has no transaction id yet. It is added, and saved, when there is none.
    PendingTransaction& getOrAddUnpaid(const std::string& itemId);
    /// The mark goes in with the open save pass.
    void markDelivered(const std::string& transactionId);
    void markRefused(const std::string& transactionId);
    void clearTransaction(const std::string& transactionId);

    bool hasPendingTransactions() const { return !records_.empty(); }
    // The first that fits, or -1.
    int getIndexByTransactionId(const std::string& id) const;
    int getIndexByItemId(const std::string& id) const;
    int getIndexOfUnpaid(const std::string& itemId) const;
    bool isDelivered(const std::string& transactionId) const;
    /// Whether the item's unpaid record has been written.
    static bool isOnDisk(const std::string& itemId);
    bool isAnyUndelivered(const std::string& itemId) const;
    /// That item, or any, is paid for, and its goods will come or aren't saved yet. Not so a month after the store's
    /// last report, since it forgets a payment that it gives back. The record stays, since it may yet come.
    bool isPaymentOpen(const std::string& itemId = {}) const;
    /// Throws std::out_of_range for any other index than these.
    PendingTransaction& getTransactionByIndex(int index);

private:
    template <class Test>
    int indexWhere(Test fits) const;
    void write() const;

    std::vector<PendingTransaction> records_;
};

} // namespace tulvex
