/*
 * Gives the probe named numbers about the signed-in account, read from GameManager, and one gift
 * that starts a purchase.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "ext/RHDict.h"
#include "player/Player.h"
#include "services/GameManager.h"

#include <algorithm>

namespace {

int countDigits(const std::string& text) {
    // Letters are taken as unsigned because std::isdigit is undefined for negative values, which
    // the bytes of a non-ASCII name can be.
    return std::count_if(text.begin(), text.end(), [](unsigned char letter) { return std::isdigit(letter); });
}

/// Stands for the player's id, since values are numbers.
double getAccountNumber() {
    const std::string id = GameManager::get()->getCurrentUserId();
    // The first eight characters are read as a hexadecimal number, so "0000001f" gives 31. An
    // empty id is answered with 0 beforehand, since std::stoul throws on it.
    return id.empty() ? 0 : std::stoul(id.substr(0, 8), nullptr, 16);
}

const PlayValue values[] = {
    {"account", getAccountNumber},
    {"digitsInName", [] { return countDigits(GameManager::get()->getCurrentUserNickname()); }},
    {"loggedIn", [] { return GameManager::get()->isLogin(); }},
    {"canBuy", [] { return GameManager::get()->isTransactionAvailable(); }},
};

/// Pays for an offer of CashData.plist, as its page's button does.
const PlayGift paidOffer("paidOffer", [](const std::string& id) {
    const RHDict offer = RHDict(player().getCashFileData()).getDictionaryEx("SpecialOffer").getDictionary(id);
    player().beginSpecialOfferPurchase(id, offer);
    GameManager::get()->queuePaymentsForObject(offer.getString("product"));
});

} // namespace
