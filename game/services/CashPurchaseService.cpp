/*
 * Takes a purchase from the shop's request through the store's debit and the server's verdict to
 * the delivery of the goods, and closes it at the store only when they are on the disk. A
 * delivered transaction waits in unsaved_ until the player is saved, then in beingSaved_ until the
 * writes are done. The number in awaitedPurchase_ ties an answer to the waiting screen: a verdict
 * for another purchase is dealt with in the background. The item list and the balance button are
 * kept here too.
 */
#include "services/CashPurchaseService.h"

#include "base/GxNumbers.h"
#include "ext/GxForeach.h"
#include "ext/GxThreadExecutor.h"
#include "ext/GxUtils.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "files/GxWriteQueue.h"
#include "graphics/GxSprite.h"
#include "online/GameServices.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/OffersBeingBought.h"
#include "player/Player.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxView.h"
#include "services/GameManager.h"
#include "services/PurchaseSpinner.h"
#include "services/QVBank.h"
#include "storage/DiskDataManager.h"
#include "store/ShopCardInterface.h"

#include <algorithm>

using tulvex::QVBank;
using tulvex::QVTransaction;

namespace {

constexpr float kSecondsUntilNextBalanceButton = 1;
constexpr float kSecondsBetweenValidations = 20;

// A height of 768 gives a side of 100, a top edge at 768 - 100 - 20 = 648 and a width of 300. At
// 320 the side would be 41, so the minimum of 50 applies.
GxRect balanceButtonRect() {
    constexpr float kDesignHeight = 768;
    const float height = GxView::get()->getFrameSize().height;
    const float side = std::trunc(std::max(50.0f, height * 100 / kDesignHeight));
    return {{0, height - side - height * 20 / kDesignHeight}, {3 * side, side}};
}

} // namespace

// A card locks the screen until endWait unlocks it. Null just forgets the card and locks nothing.
void PurchaseService::setActiveShopCardPurchase(ShopCardPurchaseInterface* card) {
    if (card)
        locker_.lock();
    activeCard_ = card;
    // activeCard_ is a plain pointer, so this one holds the object while its purchase runs.
    activeCardKeptAlive_ = gxObjectOf(card);
}

void PurchaseService::tellActiveCard(void (ShopCardPurchaseInterface::*outcome)()) {
    // The local pointer holds the card until its method has returned. activeCard_ is null by then,
    // so one purchase is reported to its card once.
    const GxPointer<const GxObject> keptAlive = std::move(activeCardKeptAlive_);
    if (ShopCardPurchaseInterface* card = std::exchange(activeCard_, nullptr))
        (card->*outcome)();
}

CashPurchaseService::CashPurchaseService() {
    // Named with its class because a constructor doesn't dispatch to overrides in derived classes.
    CashPurchaseService::resetPurchaseService();
    pending_.load();
}

CashPurchaseService::~CashPurchaseService() = default;

// The store's items

void CashPurchaseService::resetPurchaseService() {
    itemBankFail_ = 0;
    items_ = GxDictionary::create();
}

void CashPurchaseService::getAllItemFromBank() {
    itemBankFail_ = 0;
    game::BankInventory::getItems([this](bool success, game::Error* error, GxArray* items) {
        gxLog("getItems return %d items (success %d)", RHArray(items).count(), success);
        // A success without a list counts as a failure.
        if (!success || !items) {
            if (isCorrectObjectAddress(error))
                gxLog("error description:%s", error->description().c_str());
            itemBankFail_ = gxSaturatedInt(2.0 * std::max(itemBankFail_, 1));
            return;
        }
        for (game::ItemData* item : GxForeach<game::ItemData>(items)) {
            addItemToItemArray(item);
            itemBankFail_ = 0;
        }
    });
}

void CashPurchaseService::addItemToItemArray(game::ItemData* item) {
    // setAllItemInBank may have put null here.
    if (!items_)
        items_ = GxDictionary::create();
    const std::string id = item->itemId();
    gxLog("item id = %s", id.c_str());
    items_->setObject(id, item);
}

game::ItemData* CashPurchaseService::getItemDataFromItemId(const std::string& itemId) const {
    return RHDict(items_).getObject<game::ItemData>(itemId);
}

// Needs a connection, at least one item and a known exchange rate.
bool CashPurchaseService::isTransactionAvailable() const {
    return PlatformInterface::isConnectedToNet() && RHDict(items_).count() > 0 &&
           !QVBank::currencyExchangeRate().isNull();
}

// A purchase

void CashPurchaseService::setActiveButtonSprite(GxSprite* sprite) {
    activeButtonSprite_ = sprite;
}

void CashPurchaseService::queuePaymentsForObject(const std::string& itemId) {
    gxLog("START PAYMENT LOGIC FOR ITEM: %s", itemId.c_str());
    locker_.lock();
    // A fresh number for this purchase. Counting starts at 1, which leaves 0 to mean that nothing
    // is awaited.
    awaitedPurchase_ = ++lastPurchase_;
    GxKeyDispatcher::get()->addDelegate(&backKey_);
    // Items are stored under the id as the store gave it, so this lookup relies on the store's ids
    // being in lower case.
    const std::string id = StringUtils::toLowerCase(itemId);
    game::ItemData* item = getItemDataFromItemId(id);
    // These two not at once: the caller has yet to show its spinner.
    if (isOnItsWay(id))
        gxPerformTaskOnMainThread([this] { delayTransaction(); });
    else if (!item)
        gxPerformTaskOnMainThread([this] { endPurchase(false, false, nullptr); });
    else
        debitItem(item);
}

// pending_ learns of a delivery only in onPlayerSaved. Goods already given but not yet saved are
// therefore looked up in unsaved_, and such an item may be bought again.
bool CashPurchaseService::isOnItsWay(const std::string& itemId) const {
    return pending_.isPaymentOpen(itemId) && std::none_of(unsaved_.begin(), unsaved_.end(), [&](const auto& given) {
               return given->getItemData()->itemId() == itemId;
           });
}

// An answer may end the purchase before that frame comes, so the number is checked again there.
void CashPurchaseService::BackKey::keyBackClicked() {
    // In the next frame, or the same press would close the store too.
    if (service.locker_.acceptsTouches()) {
        gxPerformTaskOnMainThread([this] {
            if (service.awaitedPurchase_ != 0)
                service.delayTransaction();
        });
    }
}

void CashPurchaseService::debitItem(game::ItemData* item) {
    // The callback keeps this purchase's number. A successful debit is validated even if the
    // player has stopped waiting, because it is paid for; a failed one matters only to a screen
    // that still waits.
    QVBank::createTransaction(item, 1, "NULL",
                              [this, purchase = awaitedPurchase_](bool success, QVTransaction* transaction) {
                                  if (success)
                                      validatePayment(transaction, purchase);
                                  else if (purchase == awaitedPurchase_)
                                      endPurchase(false, false, nullptr);
                              });
}

void CashPurchaseService::validatePayment(QVTransaction* transaction, int purchase) {
    // Marks the transaction as known to this run, so that takeCareOf gives false if the bank comes
    // upon it again.
    takeCareOf(transaction->getTransactionId());
    pending_.getOrAddUnpaid(transaction->getItemData()->itemId()).setTransactionId(transaction->getTransactionId());
    // Saved before the server is asked, so the record exists if the app is killed during the wait.
    pending_.save();
    // The copied pointer holds the transaction until the verdict arrives.
    const auto onVerdict = [this, purchase, transaction = GxPointer(transaction)](QVBank::Verdict verdict) {
        // The player stopped waiting, or has begun another purchase. The verdict is handled as a
        // replay, and the waiting card and button are left alone.
        if (purchase != awaitedPurchase_)
            return QVBank::endReplay(transaction, verdict);
        if (verdict == QVBank::Verdict::Refused)
            pending_.markRefused(transaction->getTransactionId());
        // A clear answer ends the purchase, with goods if valid and as cancelled if refused.
        if (verdict != QVBank::Verdict::NoAnswer)
            return endPurchase(true, verdict == QVBank::Verdict::Valid, transaction);
        // No answer decides nothing: the validation is repeated later, and the player is told of a
        // delay, not of a cancellation.
        tryAgainLater(transaction);
        delayTransaction();
        reportEnd(true, false);
    };
    QVBank::validateTransaction(transaction, onVerdict, /*checkReplay*/ true);
}

/// Without the store, which reports only its oldest purchase: one that was refused would hold up this one.
void CashPurchaseService::tryAgainLater(QVTransaction* transaction) {
    // The lambda's pointer holds the transaction through the 20 seconds.
    GxThreadExecutor::get()->runOnMainThread([transaction = GxPointer(transaction)] { QVBank::replay(*transaction); },
                                             kSecondsBetweenValidations);
}

void CashPurchaseService::endPurchase(bool storeSuccess, bool serverSuccess, QVTransaction* transaction) {
    // A server success requires a transaction. Callers that pass null report a failure, and that
    // branch doesn't touch it.
    if (serverSuccess) {
        // The goods are given before the card hears of the success.
        completePaymentForItemId(transaction->getItemData(), transaction);
        transactionIsConfirmed();
    } else {
        gxLog("TRANSACTION WILL END");
        cancelTransaction();
    }
    reportEnd(storeSuccess, serverSuccess);
}

void CashPurchaseService::reportEnd(bool storeSuccess, bool serverSuccess) {
    GameManager::get()->logGameEvent("Purchase End", {{"StoreSuccess", storeSuccess ? "true" : "false"},
                                                      {"ServerSuccess", serverSuccess ? "true" : "false"}});
}

void CashPurchaseService::completePaymentForItemId(game::ItemData* item, QVTransaction* transaction) {
    gxLog("TRANSACTION WILL CONTINUE");
    GameManager::get()->logPurchase(item->itemId(), item->price(), transaction);
    unsaved_.push_back(transaction); // First, since the delivery ends with a save pass.
    provideContentForItem(item);
}

void CashPurchaseService::provideContentForItem(game::ItemData* item) {
    Player::get()->provideContent(item);
}

void CashPurchaseService::transactionIsConfirmed() {
    tellActiveCard(&ShopCardPurchaseInterface::transactionIsConfirmed);
    // Unlike a delay or a cancellation, a success takes the spinner away without putting a message
    // on the button.
    PurchaseSpinner::removeFrom(std::exchange(activeButtonSprite_, nullptr));
    endWait();
}

void CashPurchaseService::delayTransaction() {
    // Sets the awaited number to 0, so a verdict that comes later takes the replay path in
    // validatePayment.
    endWait();
    tellActiveCard(&ShopCardPurchaseInterface::transactionIsDelayed);
    releaseButton("msg_shop_cash_transaction_delayed");
}

void CashPurchaseService::cancelTransaction() {
    endWait();
    tellActiveCard(&ShopCardPurchaseInterface::cancelTransaction);
    releaseButton("msg_shop_cash_transaction_cancelled");
}

// Undoes the three steps with which queuePaymentsForObject began: the number, the back key and the
// lock.
void CashPurchaseService::endWait() {
    awaitedPurchase_ = 0;
    GxKeyDispatcher::get()->removeDelegate(&backKey_);
    locker_.unlock();
}

void CashPurchaseService::releaseButton(const char* textKey) {
    GxSprite* button = std::exchange(activeButtonSprite_, nullptr);
    PurchaseSpinner::removeFrom(button);
    PurchaseSpinner::say(button, textKey);
}

// Closing it

void CashPurchaseService::onPlayerSaved() {
    if (unsaved_.empty())
        return;
    // The list is emptied first, so a purchase delivered from now on waits for the next save.
    for (const GxPointer<QVTransaction>& transaction : std::exchange(unsaved_, {})) {
        pending_.markDelivered(transaction->getTransactionId());
        // The offer stays blocked while another purchase of the same item is undelivered: of two,
        // the first delivery leaves it and the second frees it.
        if (const std::string itemId = transaction->getItemData()->itemId(); !pending_.isAnyUndelivered(itemId))
            OffersBeingBought::remove(itemId);
        beingSaved_.push_back(transaction);
    }
    // Being saved isn't yet being on the disk. If the store's purchase were closed now, a kill
    // before the write would lose the goods.
    whenOnDisk([this] { finishSavedPurchases(); });
}

/// The goods went with the game that has given way.
void CashPurchaseService::onPlayerLoaded() {
    // Taken out of unsaved_ so that the next save doesn't mark them as delivered, and replayed
    // after the usual delay.
    for (const GxPointer<QVTransaction>& transaction : std::exchange(unsaved_, {}))
        tryAgainLater(transaction);
}

/// Also called by who leaves the app, since no frame runs after that.
void CashPurchaseService::finishSavedPurchases() {
    // While a write is still open the list stays as it is, for a later call. An empty list makes a
    // repeated call harmless.
    if (beingSaved_.empty() || !GxWriteQueue::get()->isEveryGroupWritten())
        return;
    for (const GxPointer<QVTransaction>& transaction : std::exchange(beingSaved_, {})) {
        QVBank::finishTransaction(transaction);
        // The record goes after the store has been told, so it still exists if the app stops
        // between the two steps.
        pending_.clearTransaction(transaction->getTransactionId());
    }
    // The store reports only its oldest purchase, so closing some may bring the next one to light.
    QVBank::retrieveUncompletedPurchases();
}

// The balance button and the bank's dialog

void CashPurchaseService::displayBalanceButton() {
    if (!GameManager::get()->isLogin() || balanceButton_)
        return;
    game::SocialService::getBalanceButton(balanceButtonRect(), [this](game::Error* error, game::BalanceButton* button) {
        if (!error) {
            // Two requests may overlap; the button of the earlier one is hidden before the new one
            // replaces it.
            hideBalanceButton();
            balanceButton_ = button;
            button->setShown(true);
        } else if (!balanceButton_) {
            // Asks again every second while errors last. Each attempt checks the login anew, so
            // the retries end when the player logs out.
            GxThreadExecutor::get()->runOnMainThread([this] { displayBalanceButton(); },
                                                     kSecondsUntilNextBalanceButton);
        }
    });
}

void CashPurchaseService::hideBalanceButton() {
    // The reference is dropped together with the display, so displayBalanceButton can fetch a new
    // button afterwards.
    if (balanceButton_ && balanceButton_->isShown())
        std::exchange(balanceButton_, nullptr)->setShown(false);
}

void CashPurchaseService::openBank() {
    game::SocialService::openBankDialog([](bool success, game::Error* error) {
        if (success)
            gxLog("Bank Open success.");
        else if (isCorrectObjectAddress(error))
            gxLog("An error occured during opening bank: %s", error->description().c_str());
    });
}
