#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "ext/RHDict.h"
#include "player/Player.h"
#include "services/GameManager.h"

namespace {

const PlayValue values[] = {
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
