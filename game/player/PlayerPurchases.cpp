/*
 * Hands over what a store purchase contains. beginSpecialOfferPurchase records an offer and the
 * event page it came from; once the purchase goes through, provideContent picks the delivery by
 * the prefix of the product id. Deliveries prefer what OffersBeingBought recorded and fall back to
 * the current data. Special offers run their list of actions and are then reported as a game
 * event. The cash gained is measured around the delivery, and the data is saved at the end.
 */
#include "player/Player.h"

#include "addons/GxLocalNotification.h"
#include "base/GxNumbers.h"
#include "events/EventAction.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "online/GameTypes.h"
#include "player/BoughtCash.h"
#include "player/OffersBeingBought.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "store/ShopCardCash.h"
#include "ui/GuiInfo.h"

namespace {

constexpr std::string_view kCashPackPrefix = "dinocashpack";
constexpr std::string_view kSpecialOfferPrefix = "dinospecialoffer";

RHDict allOffersOf(const Player& player) {
    return RHDict(player.getCashFileData()).getDictionary("SpecialOffer");
}

RHDict currentOfferOf(const Player& player) {
    return allOffersOf(player).getDictionary(player.getSpecialOffer());
}

int quantityOfPack(const Player& player, int packIndex) {
    const RHDict pack = RHDict(player.getCashFileData()).getArrayEx("CashPool").getDictionaryExAt(packIndex);
    const auto quantity = static_cast<float>(pack.getInt("Quantity"));
    // A negative discount counts as none. A quantity of 500 with a bonus of 20 gives 600.
    const float bonus = std::max(0.f, EventManager::get()->getDiscountForItemType("cash", packIndex));
    return gxSaturatedInt(quantity + quantity * bonus / 100);
}

void deliverCashPack(Player& player, const std::string& productId) {
    // The number after the prefix is moved up by one: "dinocashpack3" reads entry 4 of "CashPool".
    const int packIndex = gxSaturatedSum(StringUtils::parseInt(productId, kCashPackPrefix.size()), 1);
    const int promised = OffersBeingBought::find(productId).getInt("quantity");
    // The quantity recorded for this purchase wins, so a bonus that has since begun or ended
    // doesn't change what the player gets. Without a positive record, today's quantity is
    // computed.
    const int cash = promised > 0 ? promised : quantityOfPack(player, packIndex);
    player.addCash(cash);
    reportCashGain(cash, "cash bought");
}

std::string describeResources(const RHDict& resources) {
    std::vector<std::string> pairs;
    for (const std::string& name : resources.getAllKeys())
        pairs.push_back(name + ':' + StringUtils::to_string(resources.getDouble(name)));
    return '{' + StringUtils::join(pairs, ',') + '}';
}

void reportOffer(const std::string& productId, const std::string& offerId, const RHDict& offer) {
    const game::ItemData* item = GameManager::get()->getItemDataFromItemId(productId);
    const RHDict properties = RHDict::create();
    properties.setString("PRODUCT_ID", productId);
    properties.setString("OFFER_BOUGHT", offerId);
    // An item that isn't found is reported with a price of 0 instead of stopping the report.
    properties.setString("PRICE", StringUtils::to_string(item ? item->price() : 0));
    properties.setString("offer", EventManager::get()->getOfferKeyOfCurrentEvent());
    properties.setString("CONTENT",
                         describeResources(offer.getDictionaryEx("consequence").getDictionary("ressources")));

    gxLog("OFFER_ACCEPTED:");
    for (const char* key : {"offer", "PRODUCT_ID", "OFFER_BOUGHT", "PRICE", "CONTENT"})
        gxLog("%s %s", key, properties.getString(key).c_str());
    GameManager::get()->logGameEvent("OFFER_ACCEPTED", properties);
}

/// An offer that is delivered later than it was bought has nothing to do with the page that is open by then.
void runActions(GxArray* actions, const RHDict& offer, const std::string& eventId) {
    EventManager& events = *EventManager::get();
    OnlineEventWindow* window = Player::get()->getCurrentOnlineEventWindow();
    // The open window counts only if it shows the very event the offer was bought from.
    const bool isOnItsPage = window && EventManager::identifierOf(window->getEventData()) == eventId;
    // Three cases: the open page's own event, no event if the id is empty, or else the event
    // looked up by its id. A window is handed to the actions in the first case alone.
    const RHDict event = isOnItsPage       ? window->getEventData()
                         : eventId.empty() ? nullptr
                                           : events.getEventForIdentifier(eventId);
    EventAction action{{}, offer, event, isOnItsPage ? window : nullptr, nullptr};
    // One EventAction serves the whole list; just its text changes, and the actions run in list
    // order.
    for (const GxString* text : GxForeach<GxString>(actions)) {
        action.text = text->getText();
        action.run();
    }
    // Applies to a delivery away from the event's page. Both an event that was found and an
    // "applyAnim" entry in the offer are needed before the event is erased.
    if (!isOnItsPage && !event.isNull() && offer.hasObject("applyAnim"))
        events.eraseEvent(event);
}

void deliverOffer(const std::string& productId, const std::string& offerId, const RHDict& offer,
                  const std::string& eventId) {
    // A list of its own: the offer's would grow with each purchase, and give more each time.
    GxArray* actions = GxArray::createWithArray(offer.getArray("actions"));
    const std::string action = offer.getString("action");
    // The main action goes last. A list of two with an empty "action" runs those two and then
    // "applyConsequence".
    actions->addObject(GxString::create(action.empty() ? "applyConsequence" : action));
    // Set before runActions, because the actions are given this same offer.
    offer.setString("finishTutorial", "avoidErase");
    runActions(actions, offer, eventId);
    reportOffer(productId, offerId, offer);
}

void deliverSpecialOffer(Player& player, const std::string& productId) {
    // A recorded purchase keeps its own offer and event, even if the player has since turned to
    // another offer. Without a record, the current special offer is delivered with an empty event
    // id.
    if (const RHDict purchase = OffersBeingBought::find(productId); purchase.count() > 0)
        deliverOffer(productId, purchase.getString("id"), purchase.getDictionary("offerData"),
                     purchase.getString("event"));
    else
        deliverOffer(productId, player.getSpecialOffer(), currentOfferOf(player), {});
}

} // namespace

void Player::beginSpecialOfferPurchase(const std::string& offerId, const RHDict& offer) {
    setSpecialOffer(offerId);
    // Stored under the id set above, which is where currentOfferOf looks for it.
    allOffersOf(*this).setDictionary(offerId, offer);
    setShallSavePlayerData(true);
    const OnlineEventWindow* page = getCurrentOnlineEventWindow();
    // The key is the converted product id, since deliverSpecialOffer searches by the id that
    // provideContent receives. Without an open page the event id is empty.
    OffersBeingBought::add(convertProductId(offer.getString("product")), offerId, offer,
                           page ? EventManager::identifierOf(page->getEventData()) : "");
}

void Player::provideContent(game::ItemData* item) {
    if (!item)
        return;
    dollarSpent_ = gxSaturatedSum(dollarSpent_, item->price());
    provideContent(item->itemId());
}

void Player::provideContent(const std::string& productId) {
    gxLog("provideContent to productID: %s", productId.c_str());
    // The difference also covers cash given by an offer's actions: 200 before and 700 after
    // records 500.
    const int cashBefore = generalCashValue_;
    // The prefixes are in lower case, matching what convertProductId returns. An id with neither
    // prefix delivers nothing, but the data is still saved.
    if (StringUtils::hasPrefix(productId, kCashPackPrefix))
        deliverCashPack(*this, productId);
    else if (StringUtils::hasPrefix(productId, kSpecialOfferPrefix))
        deliverSpecialOffer(*this, productId);
    BoughtCash::add(generalCashValue_ - cashBefore);
    shallSaveAllDataTurnOn();
    saveAllData(false);
}

std::string Player::convertProductId(std::string productName, bool) const {
    // "playnetDinoCashPack3" becomes "dinocashpack3". The replacement runs before the lowering, so
    // it sees the name in its original case.
    StringUtils::replace(productName, "playnet", "");
    return StringUtils::toLowerCase(productName);
}

std::string Player::getPriceForSpecialOffer() const {
    const RHDict items = GameManager::get()->getAllItemInBank();
    const auto* item = items.getObject<game::ItemData>(convertProductId(currentOfferOf(*this).getString("product")));
    // An offer whose product isn't in the bank gets an empty label.
    return item ? item->ww_originPriceLabel() : std::string();
}

std::string Player::getLocalizedSpecialOfferNameForCard() const {
    return currentOfferOf(*this).getLocalizedString("name");
}

void Player::setActiveCashCard(ShopCardCash* card) {
    GuiInfo::pushGui();
    screens_.activeCashCard = card;
}

void Player::addBadgeCount() {
    GxLocalNotification::increaseBadgeCount();
}

void Player::subBadgeCount() {
    GxLocalNotification::decreaseBadgeCount();
}
