// The keywords that act on the page and its event, lead into the store, pay and reward.

#include "events/EventAction.h"

#include "base/GxSafeName.h"
#include "collection/CarDetailsBox.h"
#include "collection/DetailBoxBuilder.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/StringUtils.h"
#include "factory/LayerBuilder.h"
#include "gacha/Gacha.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "services/GameManager.h"
#include "services/PurchaseSpinner.h"
#include "social/SocialManager.h"
#include "store/ShopCardCash.h"
#include "store/ShopCardWorker.h"
#include "store/StoreCategory.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"

namespace {

// payPrice compares a button's opacity with this value, and any other opacity makes it ignore the
// tap. A button that is dimmed to refuse payment therefore needs no other flag.
constexpr std::uint8_t kOpacityOfEnabledButton = 255;
constexpr int kAboveTextsZ = 3;

// ---- Pages and events

template <void (OnlineEventWindow::*operation)()>
void tellWindow(const EventAction& action) {
    (action.window.data()->*operation)();
}

void displayEvent(const EventAction& action) {
    EventManager::get()->displayCustomOffer(action.tail());
}

// Walks the pool of custom events and opens the first one whose identifier equals the keyword's
// argument. The pool's index is what the manager needs for the display, hence the counting loop.
// If no event matches, nothing is opened and the current window stays.
void openLiveEvent(const EventAction& action) {
    const RHArray pool = EventManager::get()->getAllCustomEvent();
    const std::string identifier = action.argument().value_or("");
    for (int index = 0; index < pool.count(); ++index) {
        if (const RHDict event = pool.getDictionaryAt(index);
            !event.isNull() && EventManager::identifierOf(event) == identifier) {
            // The window is closed before the event is shown, and only once a match is certain.
            // The return ends the search, so a second event with the same identifier isn't opened
            // too.
            action.closeWindow();
            return EventManager::get()->displayOnlineEventAtIndex(index);
        }
    }
}

void eraseEvent(const EventAction& action) {
    EventManager::get()->eraseEventAction(action.event, action.window);
}

// Erases the event after the number of seconds in the argument. A negative number or zero becomes
// a delay of 0. When a window is open and the data holds a "consequence", the event is erased at
// once and marked, and the delayed call then erases it again together with its window.
void eraseEventLater(const EventAction& action) {
    const auto seconds = static_cast<float>(StringUtils::parseDouble(action.argument().value_or("")));
    // With a reward only the closing waits: else a second tap or a restart would take it again.
    if (action.window && action.data.hasObject("consequence")) {
        EventManager::get()->eraseEvent(action.event);
        action.event.setBool(OnlineEventWindow::kRewardTakenKey, true);
    }
    // The timer is given the manager as its target, not the window. The action is captured by
    // value because the caller's own one may be gone when the delay ends.
    gxAfter(EventManager::get(), seconds > 0 ? seconds : 0, [action] {
        // The mark only serves while the window waits to close, so it is taken off the event's
        // record before the last erase.
        action.event.removeKeys({OnlineEventWindow::kRewardTakenKey});
        eraseEvent(action);
    });
}

void changeLanguage(const EventAction& action) {
    Player::get()->addPopupWindowDelayed(EventPrompt::createForChangeLanguage(action.tail()), 0);
}

// The same car index decides both the lock check and the box: a locked car gets the window that
// says so, any other its detail box.
void viewModel(const EventAction& action) {
    const int model = action.data.getInt("collectionSprite");
    GxNode* window = CarLockManager::get()->isCarIndexLocked(model)
                         ? LayerBuilder::get()->createCarIsLocked(model)
                         : DetailBoxBuilder::get()->createCarDetailBox(model);
    Player::get()->addPopupWindowDelayed(window, 0);
}

// ---- Links

std::string fillPlaceholders(std::string query) {
    StringUtils::replace_all(query, "&FBNBID&", SocialManager::get()->getPlayerID());
    // Device model and user agent can contain spaces, '&' or '='. Percent-encoding keeps those
    // from breaking the query, which parseQuery splits at these very signs after the filling.
    StringUtils::replace_all(query, "&DEVMODNO&", gxPercentEncode(PlatformInterface::deviceModelNumber()));
    StringUtils::replace_all(query, "&USERAGENT&", gxPercentEncode(PlatformInterface::defaultUserAgent()));
    return query;
}

// Turns "a=1&b=2" into a dictionary with two entries. A part that doesn't split into exactly two
// pieces is left out: "a=1=2" gives three pieces and adds nothing.
RHDict parseQuery(const std::string& query) {
    const RHDict parameters = RHDict::create();
    for (const std::string& part : StringUtils::split(query, '&')) {
        if (const std::vector<std::string> pair = StringUtils::split(part, '='); pair.size() == 2)
            parameters.setString(pair[0], pair[1]);
    }
    return parameters;
}

// There are three ways out. Without "params" the link is opened unchanged; with the method "post"
// the filled query travels as a dictionary; otherwise it is appended after a '?', so "params" must
// not begin with one. Placeholders are filled in "params" only, not in "link".
void openLink(const EventAction& action) {
    const std::string link = action.data.getString("link");
    const std::string query = action.data.getString("params");
    if (query.empty())
        PlatformInterface::tryOpenUrl(link);
    else if (action.data.getString("method") == "post")
        PlatformInterface::tryOpenUrl(link, parseQuery(fillPlaceholders(query)));
    else
        PlatformInterface::tryOpenUrl(link + '?' + fillPlaceholders(query));
}

// ---- The store and its cards

template <StoreCategory category>
void openStore(const EventAction&) {
    // The category is a template argument so that each shop keyword in the table gets a plain
    // function of its own, without a lambda or extra data.
    Player::get()->openShopOnCategory(category);
}

// Gives true only if the pressed node is a shop card and that card accepts the selection. Anything
// else pressed gives false, and clickCardAndReward then grants nothing.
bool selectCard(const EventAction& action) {
    auto* card = action.pressedCard<ShopCardInterface>();
    return card && card->hasBeenSelected(action.window.data());
}

/// Else a countdown could close the page under a payment.
void stopTimersForCashCard(const EventAction& action) {
    // This stops all timers of the window, not just a countdown. The window isn't tested here, so
    // the keywords that lead here must carry kNeedsWindow.
    if (action.pressedCard<ShopCardCash>())
        action.window->unscheduleAllSelectors();
}

void clickCard(const EventAction& action) {
    selectCard(action);
    stopTimersForCashCard(action);
}

void clickCardAndReward(const EventAction& action) {
    // The kind of card is read before the selection and the reward run, so the last step doesn't
    // depend on what they do to the pressed node.
    const bool isWorker = action.pressedCard<ShopCardWorker>();
    stopTimersForCashCard(action);
    // The reward hangs on the selection: a card that refuses leaves both the player and the window
    // without the consequence.
    if (selectCard(action)) {
        EventManager::get()->applyConsequence(action.consequence());
        action.window->actionApplyConsequence(action.data);
    }
    if (isWorker)
        Player::get()->addWorkerLineMonsterLocalization();
}

// ---- Prices and rewards

bool drawsOnEmptyGacha(const RHDict& consequence) {
    // A consequence without a "gachaDic" gives false, so ordinary purchases pass. Otherwise a
    // machine is built for a trial draw whose prize is only tested for null. A machine that can't
    // be created counts as empty.
    const RHDict definition = consequence.getDictionaryEx("ressources").getDictionary("gachaDic");
    if (definition.count() == 0)
        return false;
    Gacha* machine = Gacha::create(definition);
    return !machine || !machine->drawPrize();
}

// The order protects the player: first the checks that cost nothing, then the charge, then the
// reward and its display, and last the closing of the window. An action without a pressed node
// skips the opacity check.
void payPrice(const EventAction& action) {
    if (action.pressed && action.pressed->getOpacity() != kOpacityOfEnabledButton)
        return;
    const RHDict consequence = action.consequence();
    // This has to come before payPriceForDic, because nothing below gives a price back.
    if (drawsOnEmptyGacha(consequence))
        return gxLogError("Nothing is charged for a gacha without a prize for this player");
    if (!Player::get()->payPriceForDic(action.data, 0))
        return;
    EventManager::get()->applyConsequence(consequence);
    EventManager::get()->showRewardOn(action.pressed, consequence);
    if (action.window)
        action.window->endAfterGift(action.data);
}

// Applies the consequence through the manager first, then lets the window react. Without a window
// it stops there, and the nested "actions" aren't run.
void applyConsequence(const EventAction& action) {
    const RHDict consequence = action.consequence();
    EventManager::get()->applyConsequence(consequence);
    if (!action.window)
        return;
    action.window->actionApplyConsequence(action.data);

    // A nested "applyConsequence" would find the same list again, without end.
    const std::string nested = consequence.getString("actions");
    if (action.isNested || nested.empty() || !Player::get()->mustBeGroups(consequence.getString("mustBeGroups")))
        return;
    // "openShopOnCash,openURL" runs two actions in that order with the same data, event and
    // window. They get no pressed node, so a keyword that looks for a pressed card finds none.
    for (const std::string& text : StringUtils::split(nested, ','))
        EventAction{text, action.data, action.event, action.window, nullptr, /*isNested*/ true}.run();
}

void buySpecialOffer(const EventAction& action) {
    GameManager& services = *GameManager::get();
    if (!services.isCurrentUserValid() || !CloudFolder::checkIsOnline())
        return;
    const RHDict offer = action.data.getDictionary("specialOffer");
    const RHDict content = offer.getDictionary("offerData");
    // The offer is registered with the player before the payment is queued, so that an answer to
    // the payment can find it.
    Player::get()->beginSpecialOfferPurchase(offer.getString("id"), content);
    if (action.pressed) {
        action.pressed->setZOrder(kAboveTextsZ); // It carries the spinner, and the bubble of a failure.
        services.setActiveButtonSprite(action.pressed);
    }
    services.queuePaymentsForObject(Player::get()->convertProductId(content.getString("product")));
    PurchaseSpinner::addTo(action.pressed);
}

} // namespace

const std::vector<ActionKeyword>& getPageKeywords() {
    using K = ActionKeyword;
    using Window = OnlineEventWindow;
    // Built at the first call and shared by all later ones. A null effect means that the flags do
    // all the work, as for "closeEvent". An effect that reaches through action.window without
    // testing it must be listed with kNeedsWindow.
    static const std::vector<ActionKeyword> keywords = {
        {"acceptEvent", nullptr, K::kClosesWindowFirst},
        {"sendMessage", nullptr, K::kClosesWindowFirst},
        {"closeEvent", nullptr, K::kClosesWindowFirst},
        {"openPage:", [](auto& action) { action.window->openPage(action.text); }, K::kPrefix | K::kNeedsWindow},
        {"displayEvent:", displayEvent, K::kPrefix | K::kClosesWindowFirst},
        {"openLiveEvent", openLiveEvent, K::kPrefix | K::kLate},
        {"eraseThisEvent", eraseEvent},
        {"eraseThisEventWithDelay", eraseEventLater, K::kAnywhere},
        {"changeLanguage:", changeLanguage, K::kPrefix},
        {"viewCarDetails", viewModel},
        {"openURL", openLink},

        {"editTextZone", [](auto& action) { action.window->editTextZone(action.pressed, action.data); },
         K::kNeedsWindow},
        {"verifyReferalCode", tellWindow<&Window::verifyReferalCode>, K::kNeedsWindow},
        {"verifyPassword", tellWindow<&Window::verifyPassword>, K::kNeedsWindow},
        {"addFriendCode", tellWindow<&Window::addFriendCode>, K::kNeedsWindow},
        {"closeFriendCode", tellWindow<&Window::closeFriendCode>, K::kNeedsWindow},

        {"openShopOnMysteryCards", openStore<kMysteryCardsCategory>, K::kClosesWindowAfter},
        {"openShopOnWorkers", openStore<kWorkersCategory>, K::kClosesWindowAfter},
        {"openShopOnBuildings", openStore<kBuildingsCategory>, K::kClosesWindowAfter},
        {"openShopOnDonuts", openStore<kDonutsCategory>, K::kClosesWindowAfter},
        {"openShopOnCoins", openStore<kCoinsCategory>, K::kClosesWindowAfter},
        {"openShopOnCash", openStore<kCashCategory>, K::kClosesWindowAfter},
        {"openShopOnUpgrades", openStore<kFuelCategory>, K::kClosesWindowAfter},
        {"clickCard", clickCard, K::kNeedsWindow},
        {"clickCardAndApplyConsequence", clickCardAndReward, K::kNeedsWindow},

        {"payPrice", payPrice, K::kLate},
        {"applyConsequence", applyConsequence, K::kLate},
        {"buySpecialOffer", buySpecialOffer, K::kLate},
    };
    return keywords;
}
