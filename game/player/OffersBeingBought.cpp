/*
 * Keeps one dictionary on disk with a record for each product id. Each change reads the whole
 * dictionary, alters one entry and hands it all back to the player's save; nothing is cached here
 * between calls.
 */
#include "player/OffersBeingBought.h"

#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "services/QVManager.h"
#include "storage/DiskDataManager.h"

namespace {

RHDict readAll() {
    return DiskDataManager::loadDictionaryOrBackup(SaveFile::kOffersBeingBought);
}

void write(const std::string& productId, const RHDict& purchase) {
    if (QVManager::get()->isOnItsWay(productId))
        return; // He gets what he has paid for, and can't buy another now.
    const RHDict all = readAll();
    // A second attempt at the same product replaces the first record, so the latest offer or
    // quantity counts.
    all.setDictionary(productId, purchase);
    Player::get()->saveDictionary(all, SaveFile::kOffersBeingBought);
    // Blocks until the record is written, so a payment started after this call can't be ahead of
    // it.
    DiskDataManager::waitForWrites();
}

} // namespace

void OffersBeingBought::add(const std::string& productId, const std::string& offerId, const RHDict& offer,
                            const std::string& eventId) {
    const RHDict purchase = RHDict::create();
    purchase.setString("id", offerId);
    purchase.setDictionary("offerData", offer);
    purchase.setString("event", eventId);
    write(productId, purchase);
}

void OffersBeingBought::addPack(const std::string& productId, int quantity) {
    const RHDict purchase = RHDict::create();
    purchase.setInt("quantity", quantity);
    write(productId, purchase);
}

RHDict OffersBeingBought::find(const std::string& productId) {
    return readAll().getDictionary(productId);
}

void OffersBeingBought::remove(const std::string& productId) {
    const RHDict all = readAll();
    // Without an entry there is nothing to change, so no write is queued.
    if (!all.hasObject(productId))
        return;
    all.removeKeys({productId});
    Player::get()->saveDictionary(all, SaveFile::kOffersBeingBought);
}
