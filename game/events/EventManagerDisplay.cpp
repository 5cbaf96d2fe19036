/*
 * Chooses which custom event to show and opens its window. The choice is stored in
 * currentOnlineEvent_, which displayCurrentOnlineEvent then reads, so it must be set first. Unseen
 * events go before seen ones, and an event counts as seen from the moment it is chosen by index.
 * Only one event window is open at a time.
 */
#include "events/EventManager.h"

#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "player/Player.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kFirstPage = "body";

void reportOfferView(const std::string& offer) {
    gxLog("OFFER_OPENED:");
    gxLog("offer %s", offer.c_str());
    GameManager::get()->logGameEvent("OFFER_OPENED", {{"offer", offer}});
}

} // namespace

// Tests the index first, because displayOnlineEventAtIndex would answer a missing event by showing
// another one. Here nothing happens instead.
void EventManager::callDisplayOnlineEventAtIndex(GxString* index) {
    if (allCustomEvent_.getDictionaryAt(index->intValue()))
        displayOnlineEventAtIndex(index->intValue());
}

void EventManager::displayOnlineEventAtIndex(int index) {
    const RHDict event = allCustomEvent_.getDictionaryAt(index);
    if (event.isNull())
        return displayNewCustomEvent();
    currentOnlineEvent_ = event.data();
    if (!event.hasObject(OnlineEventWindow::kSeenKey)) {
        // Marked before the display, which may still return without a window if one is already
        // open.
        event.setBool(OnlineEventWindow::kSeenKey, true);
        Player::get()->setShallSaveEventData(true);
    }
    displayCurrentOnlineEvent();
}

void EventManager::displayNewCustomEvent() {
    // Outdated events go first, so that the indices below stay valid and none of them is chosen.
    checkIfNeedToEraseSomeOutDatedEvent();
    if (allCustomEvent_.count() == 0)
        return;
    const auto qualifies = [this](const RHDict& event) {
        return canBeShown(event) && (!onlyOffers_ || event.isOffer());
    };
    // The first unseen event in pool order is shown and ends the search.
    for (int index = 0; index < allCustomEvent_.count(); ++index) {
        if (const RHDict event = allCustomEvent_.getDictionaryAt(index);
            qualifies(event) && !event.hasObject(OnlineEventWindow::kSeenKey))
            return displayOnlineEventAtIndex(index);
    }
    // Runs through to the end on purpose of the choice: if events 1 and 3 qualify, 3 is the
    // current one afterwards.
    for (GxDictionary* event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (qualifies(event)) {
            currentOnlineEvent_ = event;
            gxLog("ALL EVENT ARE ALREADY SHOWN ONCE");
        }
    }
    // Without any, the event shown last comes again: but not one that was erased, perhaps with its reward.
    if (allCustomEvent_.containsObject(currentOnlineEvent_) ||
        !RHDict(currentOnlineEvent_).hasObject(OnlineEventWindow::kSeenKey))
        displayCurrentOnlineEvent();
}

void EventManager::displayCurrentOnlineEvent() {
    // Returns before the offer is reported, so a view that never opens isn't logged.
    if (Player::get()->getCurrentOnlineEventWindow())
        return;
    if (const std::string offer = getOfferKeyOfCurrentEvent(); !offer.empty())
        reportOfferView(offer);
    makeNewOnlineEvent(RHDict(currentOnlineEvent_).getObject<GxArray>(kFirstPage));
}

// Gives the name of the first key that contains "offer" or "Offer", not its value; empty when
// there is none.
std::string EventManager::getOfferKeyOfCurrentEvent() const {
    for (const std::string& key : RHDict(currentOnlineEvent_).getAllKeys()) {
        if (key.find("offer") != std::string::npos || key.find("Offer") != std::string::npos)
            return key;
    }
    return {};
}

void EventManager::makeNewOnlineEvent(GxArray* page) {
    if (!page)
        return;
    auto* window = OnlineEventWindow::createForData(currentOnlineEvent_, kFirstPage, false, {}, onlyOffers_);
    Player::get()->addPopupWindowDelayed(window, 0);
}

// An event needs a first page that is an array, and its start date must have passed. Letters
// without a page stay in the pool but are not shown or counted.
bool EventManager::canBeShown(const RHDict& event) const {
    return event.getObject<GxArray>(kFirstPage) && isStartDatePast(event);
}

int EventManager::getNumberOfActiveEvent() const {
    int count = 0;
    for (const RHDict event : GxForeach<GxDictionary>(allCustomEvent_))
        count += canBeShown(event);
    return count;
}

// Compares the page by identity, not by content, so two events with equal pages stay apart. A null
// page finds nothing, although an event without a page would match it.
GxDictionary* EventManager::getEventForBody(const GxObject* page) const {
    for (GxDictionary* event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (page && event->objectForKey(kFirstPage) == page)
            return event;
    }
    return nullptr;
}
