/*
 * Takes a cash purchase from the device's store through the backend's check, and replays purchases
 * that an earlier run left open. A new purchase is noted in the pending records before the store
 * is asked, so that its goods can be found again after a crash. A replay waits until the items are
 * known, ties the store's proof to such a record and has it validated. It then ends in delivery, a
 * later try or a support page. The pending records behind service() are the state that these steps
 * share.
 */
#include "services/QVBank.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "events/PelloController.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHArray.h"
#include "online/JavaQV.h"
#include "online/QVClient.h"
#include "player/Player.h"
#include "services/QVManager.h"
#include "storage/DiskDataManager.h"

namespace tulvex {
namespace {

constexpr const char* kService = "purchase";
constexpr const char* kUsedTransactionsFile = "billingInformation.dat";
constexpr const char* kMessageEvent = "message1";
/// The backend couldn't ask the store. The player has paid, so he is believed.
constexpr int kStoreUnreachable = 503;
constexpr float kSecondsBetweenItemRequests = 2;

CashPurchaseService& service() {
    return *QVManager::get();
}

const char* digitOf(bool flag) {
    return flag ? "1" : "0";
}

/// False when the id was used before.
bool markAsUsed(const std::string& transactionId) {
    const std::string path = DiskDataManager::getEncryptedDocumentPath(kUsedTransactionsFile);
    const RHArray used = DiskDataManager::deserializeArrayFromEncryptedXML(path);
    // An empty id isn't looked up, so two purchases without one don't count as repeats of each
    // other.
    for (int index = 0; index < used.count() && !transactionId.empty(); ++index) {
        if (used.getStringAt(index)->getText() == transactionId)
            return false;
    }
    used.addObject(GxString::create(transactionId));
    DiskDataManager::get()->serializeToEncryptedXML(used.data(), path);
    return true;
}

RHDict validationBodyOf(const QVTransaction& transaction) {
    const RHDict body = RHDict::create();
    // Without an id the key is left out, rather than sent with an empty text.
    if (!transaction.getTransactionId().empty())
        body.setString("transactionId", transaction.getTransactionId());
    body.setDouble("price", transaction.getItemData()->price());
    body.setString("currency", "USD");
    body.setString("json", transaction.getReceipt());
    body.setString("signature", transaction.getSignature());
    body.setString("store", "Play");
    return body;
}

// Tells a refusal from silence, since only silence is worth another try. A failure with code 0 is
// NoAnswer, one with 400 is Refused, and 503 passes as Valid.
QVBank::Verdict verdictOf(const QVResponse& response) {
    if (response.isSuccessful() || response.getErrorCode() == kStoreUnreachable)
        return QVBank::Verdict::Valid;
    return response.getErrorCode() == 0 ? QVBank::Verdict::NoAnswer : QVBank::Verdict::Refused;
}

void showMessage(const char* file) {
    GxDictionary* events = DiskDataManager::loadTable(file);
    EventManager::get()->displayCustomEventByName(kMessageEvent, events, "body");
}

/// Null when the purchase can't be tied to a pending record with a known item.
game::ItemData* findItemOf(const std::string& transactionId, const std::string& receipt) {
    PendingTransactionManager& pending = service().getPendingTransactionMgr();
    if (!pending.hasPendingTransactions()) {
        gxLog("in validateTransaction no pending transaction");
        return nullptr;
    }
    gxLog("in validateTransaction pending transaction, transaction id %s", transactionId.c_str());
    // There are two ways to the record: by the id, if the game has noted it, or else by the
    // product named in the receipt, among the item's records that have no id yet. A record found
    // the second way takes the id, so the next replay finds it the first way.
    int index = pending.getIndexByTransactionId(transactionId);
    if (index < 0) { // The game ended before it heard of the payment.
        index = pending.getIndexOfUnpaid(RHDict(GxJSONConverter::getDictionary(receipt)).getString("productId"));
        if (index >= 0)
            pending.getTransactionByIndex(index).setTransactionId(transactionId);
        pending.save();
    }
    if (index < 0) {
        gxLog("transaction %s not found in pending transaction", transactionId.c_str());
        return nullptr;
    }
    gxLog("found transaction id in pendingTransaction");
    // For a record found by its id, this renews the date of the store's last report, from which
    // isPaymentOpen counts its month.
    pending.getTransactionByIndex(index).setReported();
    const std::string* itemId = pending.getTransactionByIndex(index).getItemId();
    game::ItemData* item = itemId ? service().getItemDataFromItemId(*itemId) : nullptr;
    if (item)
        gxLog("pendingTransaction has item id %s", itemId->c_str());
    else
        gxLog("Not able to retrieve product itemId, contact support");
    return item;
}

// The gain is measured, not taken from the item: 500 before and 620 after shows 120. This needs
// completePaymentForItemId to have credited the cash by the time it returns.
void deliverReplay(QVTransaction* transaction) {
    const int cashBefore = Player::get()->getGeneralCashValue();
    service().completePaymentForItemId(transaction->getItemData(), transaction);
    const int gained = gxSaturatedDifference(Player::get()->getGeneralCashValue(), cashBefore);
    PelloController::get()->setVariable(gained, "cashAmount", kMessageEvent);
    showMessage("iapRecover.plist");
}

// Looks every two seconds until there are items, because a record's item id can't be turned into
// goods before. Callers pass false, so the first miss only waits, and each later miss asks for the
// items too. The closure keeps its own copy of the proof, which outlives the caller's.
void replayWhenItemsAreKnown(const JavaQV::Proof& proof, bool askForItems) {
    if (RHDict(service().getAllItemInBank()).count() > 0)
        return QVBank::validateUncompletedTransaction(proof.transactionId, proof.receipt, proof.signature);
    if (askForItems)
        service().getAllItemFromBank();
    GxThreadExecutor::get()->runOnMainThread([proof] { replayWhenItemsAreKnown(proof, true); },
                                             kSecondsBetweenItemRequests);
}

} // namespace

void QVBank::getItems(game::Callback<GxArray*> callback) {
    JavaQV::getItems(std::move(callback));
}

void QVBank::fetchCurrencyRate(std::function<void(bool, const RHDict&)> callback) {
    QVClient::sendToService(kService, "/exchange/rates", GxHttpMethod::Get, [callback](QVResponse* response) {
        gxLog("fetchCurrencyRate response");
        // A successful reply without data keeps the former rates, yet is still reported as a
        // success. Whoever needs rates must therefore test them for null and not rely on the flag.
        if (response->isSuccessful() && response->getData())
            currencyExchangeRate() = response->getData();
        GameManager::get()->logGameEvent("FETCH_CURRENCY_RATE", {{"success", digitOf(response->isSuccessful())}});
        callback(response->isSuccessful(), currencyExchangeRate());
    });
}

void QVBank::createTransaction(game::ItemData* item, int quantity, const std::string&,
                               std::function<void(bool, QVTransaction*)> callback) {
    // The closure below holds this pointer too, which keeps the transaction alive until the store
    // answers.
    const GxPointer<QVTransaction> transaction = QVTransaction::createWithItemData(item);
    // The record has to be on disk before the store can take money. If the game ends during the
    // payment, findItemOf looks for just this unpaid record at the replay. When the write can't be
    // confirmed, the store isn't asked at all, and the callback gets a null transaction.
    service().getPendingTransactionMgr().getOrAddUnpaid(item->itemId());
    service().getPendingTransactionMgr().save();
    if (!service().getPendingTransactionMgr().isOnDisk(item->itemId())) // Nobody would know what he has paid for.
        return gxPerformTaskOnMainThread([callback] { callback(false, nullptr); });
    GameManager::get()->logGameEvent("Purchase Start", {{"productId", item->itemId()}});

    JavaQV::createTransaction(item, quantity, [transaction, callback](bool success, const JavaQV::Proof& proof) {
        gxLog("transaction->completeTransaction");
        GameManager::get()->logGameEvent("TRANSACTION_COMPLETE",
                                         {{"transactionID", proof.transactionId}, {"success", digitOf(success)}});
        // Done after a failure too, so here the callback gets a transaction in either case, and
        // only `success` tells whether it was paid.
        transaction->completeTransaction(proof.transactionId, proof.receipt, proof.signature);
        gxLog("transaction onComplete");
        callback(success, transaction);
    });
}

// The callback may run before this returns, for a repeated id or an unknown service, so callers
// must have their state ready before the call.
void QVBank::validateTransaction(QVTransaction* transaction, std::function<void(Verdict)> callback, bool checkReplay) {
    gxLog("validateTransaction");
    if (checkReplay && !markAsUsed(transaction->getTransactionId()))
        return callback(Verdict::Refused);
    gxLog("TRANSACTION ID %s", transaction->getTransactionId().c_str());
    // By now a checked id is on the used list, although the backend hasn't been asked. A further
    // try has to pass `checkReplay` as false, or it would be refused above.
    if (!QVClient::knowsService(kService))
        return callback(Verdict::NoAnswer);

    const RHDict body = validationBodyOf(*transaction);
    // The log gets a copy without the proof. Removing the keys from `body` itself would take them
    // out of the request as well.
    const RHDict withoutProof = body.copy();
    withoutProof.removeKeys({"json", "signature"});
    GameManager::get()->logGameEvent("VALIDATE_TRANSACTION_START", withoutProof);

    const auto onReply = [callback](QVResponse* response) {
        gxLog("validateTransaction response");
        const Verdict verdict = verdictOf(*response);
        // The flags can differ: a 503 is logged as no success, with an error code, and yet as
        // accepted by the server.
        GameManager::get()->logGameEvent("VALIDATE_TRANSACTION_END",
                                         {{"responseSuccess", digitOf(response->isSuccessful())},
                                          {"responseErrorCode", digitOf(response->getErrorCode() != 0)},
                                          {"serverSucess", digitOf(verdict == Verdict::Valid)}});
        callback(verdict);
    };
    QVClient::sendToService(kService, "", GxHttpMethod::Post, onReply, body);
}

void QVBank::finishTransaction(const QVTransaction* transaction) {
    JavaQV::finishTransaction(transaction->getReceipt());
}

void QVBank::retrieveUncompletedPurchases() {
    JavaQV::retrieveUncompletedPurchases([](const JavaQV::Proof& proof) {
        gxLog("retrieveUncompletePurchases Callback");
        if (service().takeCareOf(proof.transactionId))
            replayWhenItemsAreKnown(proof, /*askForItems*/ false);
    });
}

void QVBank::replay(const QVTransaction& transaction) {
    replayWhenItemsAreKnown({transaction.getTransactionId(), transaction.getReceipt(), transaction.getSignature()},
                            /*askForItems*/ false);
}

void QVBank::validateUncompletedTransaction(const std::string& transactionId, const std::string& receipt,
                                            const std::string& signature) {
    PendingTransactionManager& pending = service().getPendingTransactionMgr();
    // Read before the record is cleared below, since it also decides whether the support page is
    // shown. A delivered purchase is closed without new goods and without that page.
    const bool isDelivered = pending.isDelivered(transactionId);
    const GxPointer<QVTransaction> transaction =
        isDelivered ? nullptr : QVTransaction::createWithItemData(findItemOf(transactionId, receipt));
    if (!transaction) {
        // The store comes first. If the game ended between these two steps in the other order, an
        // open purchase could be left without its record, and the next start would show the
        // support page for goods that were delivered.
        JavaQV::finishTransaction(receipt);
        pending.clearTransaction(transactionId);
        if (!isDelivered)
            displayBankSupportPopup();
        // With this one closed, the next open purchase can have its turn.
        return retrieveUncompletedPurchases();
    }
    transaction->completeTransaction(transactionId, receipt, signature);
    validateTransaction(
        transaction, [transaction](Verdict verdict) { endReplay(transaction, verdict); }, /*checkReplay*/ false);
}

void QVBank::endReplay(QVTransaction* transaction, Verdict verdict) {
    const std::string id = transaction->getTransactionId();
    GameManager::get()->logGameEvent("VALIDATE_UNCOMPLETED_TRANSACTION",
                                     {{"transactionId", id}, {"success", digitOf(verdict == Verdict::Valid)}});
    if (verdict == Verdict::Valid) {
        deliverReplay(transaction);
    } else if (verdict == Verdict::NoAnswer) {
        // The pending record stays as it is, so a later replay still finds the item by the
        // transaction id.
        service().tryAgainLater(transaction);
    } else {
        gxLog("TRANSACTION WILL END");
        service().getPendingTransactionMgr().clearTransaction(id);
        displayBankSupportPopup();
    }
}

void QVBank::displayBankSupportPopup() {
    GameManager::get()->logGameEvent("DISPLAY_BANK_SUPPORT_POPUP");
    showMessage("iapSupport.plist");
}

} // namespace tulvex
