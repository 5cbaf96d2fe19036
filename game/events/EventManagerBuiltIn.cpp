/*
 * Starts the game's built-in events by two routes: a table of timed events measured against the
 * play time, and calls that follow what the player has built or been promised. Prompts go to
 * Notices as a name, a function that creates the prompt and, for some, a condition. A timed event
 * writes its run time to the event log under the key the table reads, so the next interval counts
 * from that moment.
 */
#include "events/EventManager.h"

#include "base/GxRandom.h"
#include "brand/BrandManager.h"
#include "customers/Customer.h"
#include "customers/CustomerFindMeBox.h"
#include "events/EventBigWindow.h"
#include "events/EventSaintPatrick.h"
#include "ext/GxForeach.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/SpyPhotographerBuilder.h"
#include "player/Player.h"
#include "player/PlayerClock.h"
#include "player/PromisedGifts.h"
#include "products/CarLockManager.h"
#include "shops/CommercialShop.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"

namespace {

// The event log keeps the play time of each event's last run under these keys.
constexpr const char* kLastHunt = "lastFindCustomerEvent";
constexpr const char* kLastNews = "lastTVReport";
constexpr const char* kLastSpy = "lastSpyShot";
constexpr const char* kLastBigEvent = "lastBigEvent";
constexpr const char* kLastBrandReport = "lastBrandReport";
constexpr const char* kLastCatch = "lastSaintPatrick";

// An event is due when its last run plus its interval lies strictly below the play time: a hunt
// noted at 1000 is due at 1701, not at 1700. The key in a row must be the one its method passes to
// noteRun, or the event would stay due at each check.
const struct TimedEvent {
    const char* lastRunKey;
    double secondsOfPlayBetween;
    void (EventManager::*run)();
} kTimedEvents[] = {
    {kLastHunt, 700, &EventManager::makeAFindCustomerEvent},
    {kLastNews, 800, &EventManager::makeATVReport},
    {kLastSpy, 240, &EventManager::makeASpyShot},
    {kLastBigEvent, 850, &EventManager::makeBigEvent},
    {kLastBrandReport, 500, &EventManager::makeBrandReport},
    {kLastCatch, 1777, &EventManager::makeSaintPatrick},
};

bool popupsAreOn() {
    return Player::get()->popupAreOn();
}

Customer* sendCustomerToAnyShop() {
    const RHArray shops = Player::get()->getCommercialShopLine();
    // An entry that isn't a CommercialShop becomes null in the cast, and then no customer is sent.
    auto* shop = dynamic_cast<CommercialShop*>(shops.getObjectAt(static_cast<int>(gxRandomBelow(shops.count()))));
    return shop ? Customer::createWithModel(Customer::kOrdinary, shop, shop->getShopPositionIndex()) : nullptr;
}

// Runs when Notices calls it, so the shop and the customer are chosen then and not when the event
// became due. Null means that there was no customer to look for.
CustomerFindMeBox* createHunt() {
    Customer* wanted = sendCustomerToAnyShop();
    if (!wanted)
        return nullptr;
    // Asked once and passed to both the customer and the box, so the two agree.
    const bool isFirstOfTheDay = PlayerClock::get().useToday("hunt");
    if (isFirstOfTheDay)
        gxLog("isFirstOfTheDay %i", isFirstOfTheDay);
    wanted->setAsFindMeCustomer(isFirstOfTheDay);
    if (HUDLayer* hud = factoryHud())
        hud->hideActionMenu();
    gxLog("ALL Customer Event ok");
    return CustomerFindMeBox::create(wanted, isFirstOfTheDay);
}

// The pool holds car indices as texts, hence the conversion for each comparison.
bool isNewInAlbum(int carIndex) {
    for (const GxString* model : GxForeach<GxString>(Player::get()->getCarCollectionPool())) {
        if (model->intValue() == carIndex)
            return true;
    }
    return false;
}

// Counts on the car being included in the number built already: 1 is the first of its model, 2 is
// silent. The index is part of the notice's name, so two new models get different names.
void announceIfFirstOfSpecies(int carIndex) {
    if (CarLockManager::get()->getNumberOfCarBuilt(carIndex) == 1 && popupsAreOn()) // He may welcome it before.
        Notices::add({"new species " + std::to_string(carIndex), EventPrompt::createForNewCarInCollection,
                      [carIndex] { return isNewInAlbum(carIndex); }});
}

} // namespace

// ---- By play time

void EventManager::checkBuiltInEvents() {
    const RHDict lastRuns = eventLog_.getDictionary(kBuiltInEventsKey);
    // Several events can be due in the same pass; they run in table order.
    for (const TimedEvent& event : kTimedEvents) {
        if (lastRuns.getDouble(event.lastRunKey) + event.secondsOfPlayBetween < totalPlayTime_)
            (this->*event.run)();
    }
}

// Stores the present play time and not the time the event was due, so a late run moves the next
// one back as well.
void EventManager::noteRun(const char* key) {
    eventLog_.getDictionaryEx(kBuiltInEventsKey).setDouble(key, totalPlayTime_);
    Player::get()->setShallSaveEventData(true);
}

// Popups are tested before the run is noted. While they are off the hunt stays due, and it comes
// at the first check after they are on again.
void EventManager::makeAFindCustomerEvent() {
    if (!popupsAreOn())
        return;
    gxLog("Make A Find Customer Event");
    noteRun(kLastHunt);
    Notices::add({"wanted", createHunt});
}

void EventManager::makeATVReport() {
    if (!popupsAreOn())
        return;
    noteRun(kLastNews);
    Notices::add({"news", EventPrompt::createForNewsReport});
}

void EventManager::makeASpyShot() {
    // Noted before the builder is looked up: without a builder this turn is lost and the next
    // comes after a full interval.
    noteRun(kLastSpy);
    // Passes 1 or 2, since the random number is 0 or 1.
    if (SpyPhotographerBuilder* builder = SpyPhotographerBuilder::get())
        builder->createSpy(1 + static_cast<int>(gxRandomBelow(2)));
}

void EventManager::makeBigEvent() {
    noteRun(kLastBigEvent);
    makeARandomBigEvent();
}

// The number of events is fixed when the notice is added, but which of them is shown is drawn only
// when the window is created.
void EventManager::makeARandomBigEvent() {
    const int count = RHArray(allEventPool_).count();
    if (count > 0 && popupsAreOn())
        Notices::add({"big event", [count] { return EventBigWindow::create(static_cast<int>(gxRandomBelow(count))); }});
}

void EventManager::makeBrandReport() {
    noteRun(kLastBrandReport);
    // Returns no prompt: the notice only serves to make the report when Notices gets to it.
    Notices::add({"brand report", [] {
                      BrandManager::get()->makeCurrentBrandReport();
                      return nullptr;
                  }});
}

void EventManager::makeAnnualReport() {
    BrandManager::get()->makeCurrentAnnualReport();
}

void EventManager::makeSaintPatrick() {
    noteRun(kLastCatch);
    EventSaintPatrick::create();
}

// ---- By what the player has done

void EventManager::makeStageKitUnlock(int carIndex) {
    if (popupsAreOn())
        Notices::add({"stage kit " + std::to_string(carIndex),
                      [carIndex] { return EventPrompt::createForStageKitCar(carIndex); }});
}

void EventManager::checkIfFirstCarIsBuilt() {
    if (Player::get()->getTotalCarBuilt() != 1)
        return;
    // Must be set before the next check, which then takes the route for later cars.
    totalCarBuiltSeen_ = 1;
    announceIfFirstOfSpecies(Player::get()->getLastCarBuilt());
}

// Goes on only when the total is exactly one above the cars seen: 4 seen and 5 built makes it 5.
// The subtraction is done in long long, so it can't overflow.
void EventManager::checkIfNewCarInCollectionIsBuilt(int carIndex) {
    if (Player::get()->getTotalCarBuilt() - 1LL != totalCarBuiltSeen_)
        return;
    ++totalCarBuiltSeen_;
    announceIfFirstOfSpecies(carIndex);
}

void EventManager::makeADailyFreeGift() {
    if (!popupsAreOn())
        return;
    // A gift still promised from before moves to the earlier gift's promise, so the new promise
    // doesn't swallow it.
    if (PromisedGifts::isPromised(EventPrompt::kDailyGift))
        PromisedGifts::promise(EventPrompt::kEarlierDailyGift);
    PromisedGifts::promise(EventPrompt::kDailyGift);
    bringBackDailyGift();
}

// Can be called repeatedly: it adds a notice only while the gift is promised and dailyGift_ holds
// no prompt. The same promise test goes along as the notice's condition.
void EventManager::bringBackDailyGift() {
    const auto isPromised = [] { return PromisedGifts::isPromised(EventPrompt::kDailyGift); };
    const auto createPrompt = [this] {
        dailyGift_ = EventPrompt::createForDailyGift();
        return dailyGift_.data();
    };
    if (isPromised() && !dailyGift_ && popupsAreOn())
        Notices::add({"daily gift", createPrompt, isPromised});
}
