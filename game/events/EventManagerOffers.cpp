/*
 * Stores timed discounts, finds the one that applies to an item, and schedules reminders on the
 * device. Discounts arrive as an array, are completed with start, length and owner, replace what
 * the same owner had for the same item, and join allDiscount_, where findDiscount looks them up.
 * Reminders carry a type built from owner and delay, which cancelNotifications rebuilds to find
 * them again.
 */
#include "events/EventManager.h"

#include "addons/GxLocalNotification.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxForeach.h"
#include "ext/GxThreadExecutor.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kStartKey = "startDate";
constexpr const char* kDelayKey = "fireDelayInHours";
constexpr const char* kLengthKey = "lengthInHours";
constexpr const char* kTypeKey = "itemType";
constexpr const char* kIndexKey = "itemIndex";
constexpr const char* kNotificationSound = "daveruruVidod.mp3";

bool isFor(const RHDict& discount, const std::string& type, int index) {
    return discount.getString(kTypeKey) == type && discount.getInt(kIndexKey) == index;
}

/// An undated event begins when it arrives.
double delayedStart(const std::string& eventStart, double arrival, const RHDict& record) {
    // The string goes into a dictionary so that getStartDate can read it. A delay of 2 hours on an
    // event without a date, arriving at second 1000, gives 8200.
    const RHDict event = RHDict::create();
    event.setString(kStartKey, eventStart);
    return (eventStart.empty() ? arrival : event.getStartDate()) + record.getDouble(kDelayKey) * kSecondsPerHour;
}

// A delay wins over the reminder's own start date; with neither, the time is now.
double fireTimeOf(const RHDict& notification, const std::string& eventStart) {
    const double now = PlatformInterface::getCurrentTime();
    if (notification.hasObject(kDelayKey))
        return delayedStart(eventStart, now, notification);
    return notification.hasObject(kStartKey) ? notification.getStartDate() : now;
}

/// By which the device knows it.
std::string typeOf(const RHDict& notification, const std::string& owner) {
    // The %f writes six decimals, so owner "sale" with a delay of 1.5 gives "sale1.500000". A
    // changed format would no longer match reminders that are already scheduled.
    return gxFormat("%s%f", owner.c_str(), notification.getDouble(kDelayKey));
}

void sendNotification(double fireTime, const std::string& text, const std::string& type) {
    const double delay = fireTime - PlatformInterface::getCurrentTime();
    if (delay >= 0)
        GxLocalNotification::createAndSend(delay, text, GxLocalNotification::Action::Open, {}, type);
}

} // namespace

void EventManager::addDiscountDic(GxArray* discounts, const std::string& startDate, float lengthInHours,
                                  const std::string& owner) {
    const RHArray added = GxArray::create();
    for (GxDictionary* entry : GxForeach<GxDictionary>(discounts)) {
        if (!isDataForCurrentUser(entry))
            continue;
        const RHDict discount = GxDictionary::createWithDictionary(entry);
        // Remembered before the event's date is filled in, because a later condition asks whether
        // the entry came with its own.
        const bool hasStart = discount.hasObject(kStartKey);
        if (!hasStart && !startDate.empty())
            discount.setString(kStartKey, startDate);
        // A delay counts from the event's start, even if the entry has its own date. Without a
        // delay, an undated entry of an undated event is stamped with the arrival time only if it
        // brings its own length; otherwise it stays without a start.
        if (discount.hasObject(kDelayKey) || (!hasStart && startDate.empty() && discount.hasObject(kLengthKey)))
            discount.setStartDate(delayedStart(startDate, GameManager::get()->getOnlineTime(), discount));
        if (!discount.hasObject(kLengthKey))
            discount.setDouble(kLengthKey, lengthInHours);
        discount.setString(kIdentifierKey, owner);
        added.addObject(discount.data());
    }
    // Not one by one: an event may have several for an item, one after the other.
    for (const RHDict discount : GxForeach<GxDictionary>(added))
        checkForOldDiscountForThisItem(discount);
    for (GxDictionary* discount : GxForeach<GxDictionary>(added))
        allDiscount_->addObject(discount);
    if (added.count() > 0)
        Player::get()->setShallSaveEventData(true);
}

// Only entries with the same owner, type and index go, so another event's discount for that item
// stays.
void EventManager::checkForOldDiscountForThisItem(const RHDict& discount) {
    for (const RHDict stored : GxForeach<GxDictionary>(allDiscount_)) {
        if (identifierOf(stored) == identifierOf(discount) &&
            isFor(stored, discount.getString(kTypeKey), discount.getInt(kIndexKey)))
            allDiscount_->removeObject(stored.data());
    }
}

GxDictionary* EventManager::findDiscount(const std::string& type, int index) const {
    RHDict latest;
    for (const RHDict discount : GxForeach<GxDictionary>(allDiscount_)) {
        // Among the discounts that are running, the latest start wins; on a tie the one stored
        // later does, because of >=.
        if (isFor(discount, type, index) && isStartDatePast(discount) && checkIfTimeIsValid(discount) &&
            discount.getStartDate() >= latest.getStartDate())
            latest = discount;
    }
    return latest;
}

float EventManager::getDiscountForItemType(const std::string& type, int index) const {
    return static_cast<float>(RHDict(findDiscount(type, index)).getDouble("discountPercentage"));
}

void EventManager::makeOffersEvent() {
    for (const RHDict event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (event.isOffer()) {
            // The flag holds for this one call. The first offer found is enough, since the call
            // takes no event.
            setOnlyOffers(true);
            displayNewCustomEvent();
            return setOnlyOffers(false);
        }
    }
}

void EventManager::scheduleNotification(GxArray* notifications, const std::string& startDate,
                                        const std::string& owner) {
    // Comes before the settings check, so that old reminders are cancelled even when notifications
    // are switched off.
    cancelNotifications(notifications, owner);
    if (!Player::get()->generalNotificationIsOn())
        return;
    // Time, text and type are worked out here and captured by value, so the task does not need the
    // dictionary; only the remaining delay is computed when it runs.
    for (const RHDict notification : GxForeach<GxDictionary>(notifications))
        gxPerformTaskOnMainThread([fireTime = fireTimeOf(notification, startDate),
                                   text = notification.getLocalizedString("text"),
                                   type = typeOf(notification, owner)] { sendNotification(fireTime, text, type); });
}

void EventManager::cancelNotifications(GxArray* notifications, const std::string& owner) {
    GxLocalNotification::cancelAllWithType(owner, kNotificationSound);
    for (const RHDict notification : GxForeach<GxDictionary>(notifications))
        GxLocalNotification::cancelAllWithType(typeOf(notification, owner), kNotificationSound);
}
