#include "events/EventManager.h"

#include "addons/GxLocalNotification.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxForeach.h"
#include "ext/GxThreadExecutor.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

namespace {

constexpr const char* kStartKey = "startDate";
constexpr const char* kDelayKey = "fireDelayInHours";
constexpr const char* kLengthKey = "lengthInHours";
constexpr const char* kTypeKey = "itemType";
constexpr const char* kIndexKey = "itemIndex";
constexpr const char* kNotificationSound = "daveruruVidod.mp3";

double delayedStart(const std::string& eventStart, const RHDict& record) {
    const RHDict event = RHDict::create();
    event.setString(kStartKey, eventStart);
    return event.getStartDate() + record.getDouble(kDelayKey) * kSecondsPerHour;
}

double fireTimeOf(const RHDict& notification, const std::string& eventStart) {
    if (notification.hasObject(kDelayKey))
        return delayedStart(eventStart, notification);
    return notification.hasObject(kStartKey) ? notification.getStartDate() : PlatformInterface::getCurrentTime();
}

void sendNotification(double fireTime, const std::string& text, const std::string& type) {
    const double delay = fireTime - PlatformInterface::getCurrentTime();
    if (delay >= 0)
        GxLocalNotification::createAndSend(delay, text, GxLocalNotification::Action::Open, {}, type);
}

} // namespace

void EventManager::addDiscountDic(GxArray* discounts, const std::string& startDate, float lengthInHours) {
    if (!allDiscount_)
        allDiscount_ = GxArray::create();
    for (GxDictionary* entry : GxForeach<GxDictionary>(discounts)) {
        if (!isDataForCurrentUser(entry))
            continue;
        const RHDict discount = GxDictionary::createWithDictionary(entry);
        if (!discount.hasObject(kStartKey))
            discount.setString(kStartKey, startDate);
        if (discount.hasObject(kDelayKey))
            discount.setStartDate(delayedStart(startDate, discount));
        if (!discount.hasObject(kLengthKey))
            discount.setDouble(kLengthKey, lengthInHours);
        checkForOldDiscountForThisItem(discount);
        allDiscount_->addObject(discount.data());
        Player::get()->setShallSaveEventData(true);
    }
}

void EventManager::checkForOldDiscountForThisItem(const RHDict& discount) {
    for (const RHDict stored : GxForeach<GxDictionary>(allDiscount_)) {
        if (stored.getString(kTypeKey) == discount.getString(kTypeKey) &&
            stored.getInt(kIndexKey) == discount.getInt(kIndexKey))
            allDiscount_->removeObject(stored.data());
    }
}

float EventManager::getDiscountForItemType(const std::string& type, int index) {
    float percent = 0;
    for (const RHDict discount : GxForeach<GxDictionary>(allDiscount_)) {
        if (discount.getString(kTypeKey) != type)
            continue;
        gxLog("itemType OK");
        if (discount.getInt(kIndexKey) != index)
            continue;
        gxLog("itemIndex OK");
        if (checkIfTimeIsValid(discount)) {
            gxLog("checkIfTimeIsValid OK");
            percent = static_cast<float>(discount.getDouble("discountPercentage"));
        } else {
            gxLog("checkIfTimeIsValid FAIL");
            allDiscount_->removeObject(discount.data());
        }
        if (!isStartDatePast(discount))
            percent = 0;
    }
    return percent;
}

void EventManager::makeOffersEvent() {
    for (const RHDict event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (event.isOffer()) {
            setOnlyOffers(true);
            displayNewCustomEvent();
            return setOnlyOffers(false);
        }
    }
}

void EventManager::scheduleNotification(GxArray* notifications, const std::string& startDate,
                                        const std::string& owner) {
    GxLocalNotification::cancelAllWithType(owner, kNotificationSound);
    for (const RHDict notification : GxForeach<GxDictionary>(notifications)) {
        const std::string type = gxFormat("%s%f", owner.c_str(), notification.getDouble(kDelayKey));
        GxLocalNotification::cancelAllWithType(type, kNotificationSound);
        if (Player::get()->generalNotificationIsOn())
            gxPerformTaskOnMainThread([fireTime = fireTimeOf(notification, startDate),
                                       text = notification.getLocalizedString("text"),
                                       type] { sendNotification(fireTime, text, type); });
    }
}
