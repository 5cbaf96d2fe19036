/*
 * Keeps a list of purchases, each a set of texts by key, and mirrors it in an encrypted file. A
 * record without a transaction id is unpaid; later it can be marked as delivered or refused, until
 * it is cleared. The whole list is written each time: save also waits for the disk, while write
 * doesn't. As a write replaces what the file held, load has to come before the first change. The
 * queries find records by item or transaction id and go by the marks.
 */
#include "services/PendingTransactionManager.h"

#include "base/GxTime.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "online/QVClient.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace tulvex {
namespace {

constexpr const char* kListKey = "transactions";

std::string filePath() {
    return DiskDataManager::getEncryptedDocumentPath(PendingTransactionManager::PENDING_TRANSACTIONS_FILENAME);
}

// A missing text matches nothing, not even an empty one.
bool holds(const std::string* entry, const std::string& text) {
    return entry && *entry == text;
}

} // namespace

PendingTransaction::PendingTransaction(GxDictionary* dictionary) {
    const RHDict record = dictionary;
    for (const std::string& key : record.getAllKeys())
        entries_[key] = record.getString(key);
}

void PendingTransaction::setReported() {
    entries_[REPORTED_KEY] = std::to_string(GameManager::get()->getOnlineTime());
}

bool PendingTransaction::wasReportedLately() const {
    const std::string* time = find(REPORTED_KEY);
    const bool hasConfiguration = QVClient::knowsService("purchase"); // Before that the store isn't asked.
    // A record without a time counts as recent. The difference has no sign, so 10 days ago passes,
    // while 40 days ago and 40 days ahead, after a change of the clock, don't.
    return !time || !hasConfiguration ||
           std::abs(GameManager::get()->getOnlineTime() - StringUtils::parseDouble(*time)) < 30 * kSecondsPerDay;
}

GxDictionary* PendingTransaction::getDataCopy() const {
    GxDictionary* dictionary = GxDictionary::create();
    for (const auto& [key, text] : entries_)
        dictionary->setText(key, text);
    return dictionary;
}

const std::string* PendingTransaction::find(const char* key) const {
    const auto entry = entries_.find(key);
    return entry == entries_.end() ? nullptr : &entry->second;
}

void PendingTransactionManager::load() {
    // Adds to the records that are there, so a second load would double them.
    const RHArray saved = RHDict(DiskDataManager::deserializeDictFromEncryptedXML(filePath())).getArray(kListKey);
    for (int index = 0; index < saved.count(); ++index)
        records_.emplace_back(saved.getDictionaryAt(index));
}

void PendingTransactionManager::dateOldPayments() {
    for (PendingTransaction& record : records_) {
        if (!record.getTransactionId() || record.hasDate())
            continue;
        // Without a time the record would count as recent for good; its 30 days begin now.
        record.setReported();
        write();
    }
}

void PendingTransactionManager::save() const {
    write();
    DiskDataManager::waitForWrites();
}

void PendingTransactionManager::write() const {
    GxArray* list = GxArray::create();
    for (const PendingTransaction& record : records_)
        list->addObject(record.getDataCopy());
    const RHDict file = RHDict::create();
    file.setArray(kListKey, list);
    DiskDataManager::get()->serializeToEncryptedXML(file.data(), filePath());
}

void PendingTransactionManager::addPendingTransaction(const PendingTransaction& record) {
    records_.push_back(record);
    save();
}

template <class Test>
int PendingTransactionManager::indexWhere(Test fits) const {
    // The first match wins, which is the record added earliest; -1 stands for none.
    const auto found = std::find_if(records_.begin(), records_.end(), fits);
    return found == records_.end() ? -1 : static_cast<int>(found - records_.begin());
}

PendingTransaction& PendingTransactionManager::getOrAddUnpaid(const std::string& itemId) {
    // A second attempt for the same item takes over the unpaid record. The reference points into a
    // vector, so adding or clearing a record can make it invalid.
    if (const int index = getIndexOfUnpaid(itemId); index >= 0)
        return records_[index];
    PendingTransaction record;
    record.setItemId(itemId);
    addPendingTransaction(record);
    return records_.back();
}

// Doesn't wait for the disk, unlike markRefused. An unknown id changes no record.
void PendingTransactionManager::markDelivered(const std::string& transactionId) {
    if (const int index = getIndexByTransactionId(transactionId); index >= 0)
        records_[index].setDelivered();
    write();
}

void PendingTransactionManager::markRefused(const std::string& transactionId) {
    if (const int index = getIndexByTransactionId(transactionId); index >= 0)
        records_[index].setRefused();
    save();
}

void PendingTransactionManager::clearTransaction(const std::string& transactionId) {
    // The records behind the erased one move up, so an index from before may no longer fit.
    if (const int index = getIndexByTransactionId(transactionId); index >= 0)
        records_.erase(records_.begin() + index);
    save();
}

int PendingTransactionManager::getIndexByTransactionId(const std::string& id) const {
    return indexWhere([&](const PendingTransaction& record) { return holds(record.getTransactionId(), id); });
}

int PendingTransactionManager::getIndexByItemId(const std::string& id) const {
    return indexWhere([&](const PendingTransaction& record) { return holds(record.getItemId(), id); });
}

int PendingTransactionManager::getIndexOfUnpaid(const std::string& itemId) const {
    return indexWhere([&](const PendingTransaction& record) {
        return holds(record.getItemId(), itemId) && !record.getTransactionId();
    });
}

bool PendingTransactionManager::isDelivered(const std::string& transactionId) const {
    const int index = getIndexByTransactionId(transactionId);
    return index >= 0 && records_[index].isDelivered();
}

// A second manager reads the file, so the answer tells what has reached the disk, whatever this
// one holds in memory.
bool PendingTransactionManager::isOnDisk(const std::string& itemId) {
    PendingTransactionManager onDisk;
    onDisk.load();
    return onDisk.getIndexOfUnpaid(itemId) >= 0;
}

// An unpaid or refused record counts as well, since only the delivery matters here.
bool PendingTransactionManager::isAnyUndelivered(const std::string& itemId) const {
    return indexWhere([&](const PendingTransaction& record) {
               return holds(record.getItemId(), itemId) && !record.isDelivered();
           }) >= 0;
}

// An empty item id stands for all items. Open means paid and reported lately, but neither
// delivered nor refused.
bool PendingTransactionManager::isPaymentOpen(const std::string& itemId) const {
    return indexWhere([&](const PendingTransaction& record) {
               return (itemId.empty() || holds(record.getItemId(), itemId)) && record.getTransactionId() &&
                      record.wasReportedLately() && !record.isDelivered() && !record.isRefused();
           }) >= 0;
}

// The -1 of a search without a match ends in the exception too. What is changed through the
// reference reaches the file only with the next write.
PendingTransaction& PendingTransactionManager::getTransactionByIndex(int index) {
    if (index < 0 || index >= static_cast<int>(records_.size()))
        throw std::out_of_range("transaction id not found");
    return records_[index];
}

} // namespace tulvex
