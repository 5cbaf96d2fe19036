/*
 * Keeps a list of observers and calls those whose name matches a posted one, in the order they
 * were added. The records are shared with posts under way, so handlers may add or remove observers
 * freely. Both ways of removing, and the clearing of dead observers, go through forget.
 */
#include "base/GxNotificationCenter.h"

#include <algorithm>

GxNotificationCenter* GxNotificationCenter::get() {
    static auto* center = new GxNotificationCenter;
    return center;
}

void GxNotificationCenter::addObserver(GxObject* target, Handler handler, const std::string& name) {
    forget(nullptr, nullptr); // The dead ones.
    // The handler isn't compared: adding the same target and name with another handler keeps the
    // first one.
    const auto isSame = [&](const auto& observer) { return observer->target == target && observer->name == name; };
    if (target && std::none_of(observers_.begin(), observers_.end(), isSame))
        observers_.push_back(std::make_shared<Observer>(Observer{target, handler, name}));
}

void GxNotificationCenter::removeObserver(const GxObject* target, const std::string& name) {
    forget(target, &name);
}

void GxNotificationCenter::removeAllObservers(const GxObject* target) {
    forget(target, nullptr);
}

void GxNotificationCenter::postNotification(const std::string& name, GxObject* object) {
    // A copy, because a handler may change the list during the loop. Observers added meanwhile
    // wait for the next post.
    std::vector<std::shared_ptr<Observer>> addressees;
    std::copy_if(observers_.begin(), observers_.end(), std::back_inserter(addressees),
                 [&](const auto& observer) { return observer->name == name; });
    const GxPointer<GxObject> payload = object;
    for (const auto& observer : addressees)
        if (const GxPointer<GxObject> target = observer->target.data())
            observer->handler(target, payload);
}

void GxNotificationCenter::forget(const GxObject* target, const std::string* name) {
    // Emptied first, since a post that is under way still holds the record.
    for (const auto& observer : observers_)
        if (observer->target == target && (!name || observer->name == *name))
            observer->target = nullptr;
    const auto isGone = [](const auto& observer) { return observer->target.isNull(); };
    observers_.erase(std::remove_if(observers_.begin(), observers_.end(), isGone), observers_.end());
}
