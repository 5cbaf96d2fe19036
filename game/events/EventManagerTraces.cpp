// What an event leaves behind in the game goes over to its next version, and ends with it.

#include "events/EventManager.h"

#include "events/EventLetters.h"
#include "events/LoadedEvents.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "store/CarShopLayer.h"

#include <algorithm>
#include <functional>

namespace {

constexpr const char* kRulesKey = "eventDrivenActions";
constexpr const char* kRemindersKey = "notification";
constexpr const char* kDiscountsKey = "discount";
constexpr const char* kStartKey = "startDate";
constexpr const char* kVersionKey = "version";
constexpr const char* kAutoApplyKey = "isAutoApply";
constexpr const char* kOverKey = "isOver";

/// Of an event that has left the pool, all but its pages.
const std::vector<std::string> kPastKeys = {"eventIdentifier",  kVersionKey,       kStartKey,
                                            "lengthInHours",    kAutoApplyKey,     "mustBeGroups",
                                            "mustBeOfAnyGroup", "mustNotBeGroups", "mustNotBeOfAnyGroup",
                                            kRemindersKey,      kDiscountsKey};
/// How far the player has come with an event.
const std::vector<std::string> kStateKeys = {"eventIdentifier", kStartKey, "lengthInHours", OnlineEventWindow::kSeenKey,
                                             OnlineEventWindow::kRewardTakenKey};
/// What a rule has done.
const std::vector<std::string> kRuleStateKeys = {"lastCheckTime", "allreadyTriggered"};

// Two rules are the same when their printed text matches without the keys that record what they
// have done. Those keys are removed from copies, so the rules keep their state. Gives the first
// match, or null.
RHDict findSameRule(const RHDict& rule, GxArray* rules) {
    const auto describe = [](const RHDict& any) {
        const RHDict published = GxDictionary::createWithDictionary(any);
        published.removeKeys(kRuleStateKeys);
        return published.prettyPrint();
    };
    for (const RHDict candidate : GxForeach<GxDictionary>(rules)) {
        if (describe(candidate) == describe(rule))
            return candidate;
    }
    return nullptr;
}

/// A changed rule goes on from the one that stood in its place.
void carryOverRules(const RHArray& before, const RHArray& after) {
    // An unchanged rule finds its state wherever it stood. From A, B to A, C, the new C takes over
    // the state of B, whose place it has. From A, B to B, C, rule B keeps its own state and C
    // starts fresh, because its predecessor B is still in use.
    for (int place = 0; place < after.count(); ++place) {
        const RHDict rule = after.getDictionaryAt(place);
        const RHDict predecessor = before.getDictionaryAt(place);
        const RHDict same = findSameRule(rule, before);
        if (!same.isNull())
            rule.copyKeysFromDict(kRuleStateKeys, same);
        else if (findSameRule(predecessor, after).isNull())
            rule.copyKeysFromDict(kRuleStateKeys, predecessor);
    }
}

/// What is open would go on selling at the old price.
void showNewPrices() {
    if (OnlineEventWindow* page = Player::get()->getCurrentOnlineEventWindow())
        page->redrawSoon();
    if (CarShopLayer* store = Player::get()->getShopScene())
        store->showNewPrices();
}

void removeDiscounts(GxArray* discounts, const std::function<bool(const RHDict&)>& isOver) {
    // The count tells afterwards whether anything went, so that open shops are redrawn and a save
    // is requested only then.
    const std::size_t before = discounts->count();
    for (const RHDict discount : GxForeach<GxDictionary>(discounts)) {
        if (isOver(discount))
            discounts->removeObject(discount.data());
    }
    if (discounts->count() == before)
        return;
    showNewPrices();
    Player::get()->setShallSaveEventData(true);
}

} // namespace

// Brings the events of a loaded log up to date with their published definitions, while keeping how
// far the player has come. It changes the log in place and must run before EventManager takes its
// members from it. Events with a definition are rebuilt from it; the others stay in the pool,
// signed as letters, and their rules move to the past events.
void renewLoadedEvents(const RHDict& eventLog) {
    const RHDict published = DiskDataManager::deserializeDictFromEncryptedXML(
        DiskDataManager::getEncryptedDocumentPath("OnlineEvent.plist"));
    const RHDict offers = EventManager::get()->getCustomOfferData();
    const RHDict loadedRules = eventLog.getDictionary(EventLogKey::kRules), rules = RHDict::create();
    const RHDict past = eventLog.getDictionary(EventLogKey::kPast);
    for (const RHDict event : GxForeach<GxDictionary>(eventLog.getArray(EventLogKey::kPool))) {
        const std::string identifier = EventManager::identifierOf(event);
        // Cuts the plus signs off the end: "sale++" is looked up as "sale", while the event keeps
        // its full identifier.
        const std::string name = identifier.substr(0, identifier.find_last_not_of('+') + 1); // Earned more than once.
        // The published file goes before the custom offers. Each event gets a copy, since several
        // in the pool can share one name, and their rules take on different states.
        const RHDict known = (published.hasDictionary(name) ? published : offers).getDictionaryEx(name).copy();
        const RHDict state = RHDict::create();
        if (known.count() == 0) {
            EventLetters::sign(event);
            event.removeKeys({"forceOpen", "forceOpenAtLaunch", kVersionKey});
            // The rules of an event without a definition aren't put into the new rules. They wait
            // under the past events, where leaveTraces looks first for the state to carry over.
            if (loadedRules.hasObject(identifier)) {
                state.setArray(kRulesKey, loadedRules.getArray(identifier));
                past.setDictionary(identifier, state);
            }
            continue;
        }
        // Saved before the event is emptied below. The version becomes the lower of the two: with
        // 3 in the log and 5 in the definition it stays 3, so that the delivery of 5 still counts
        // as new.
        state.copyKeysFromDict(kStateKeys, event);
        // A newer version is still to come, with its dates and sales.
        if (known.hasObject(kVersionKey))
            state.setDouble(kVersionKey, std::min(event.getDouble(kVersionKey), known.getDouble(kVersionKey)));
        // Emptied and refilled rather than replaced, so that the pool keeps the same dictionary.
        event.data()->removeAllObjects();
        event.copyAll(known);
        // Takes out what the definition says about these keys, so that a key the loaded event
        // lacked, such as a start date, stays absent instead of coming from the definition.
        event.removeKeys(kStateKeys);
        event.copyAll(state);
        if (const RHArray knownRules = known.getArray(kRulesKey); knownRules.count() > 0) {
            carryOverRules(loadedRules.getArray(identifier), knownRules);
            rules.setArray(identifier, knownRules);
        }
    }
    // Replaces the old rules as a whole: whatever wasn't carried over in the loop is gone from the
    // active ones.
    eventLog.setDictionary(EventLogKey::kRules, rules);
    eventLog.setDictionary(EventLogKey::kPast, past);
    // Without this key restoreFromEventLog doesn't renew the same log again.
    eventLog.removeKeys({kLoadedEventsKey});
}

/// The one in the pool, or else what is remembered of one that has left it.
RHDict EventManager::findKnownEvent(const std::string& identifier) const {
    GxDictionary* event = getEventForIdentifier(identifier);
    // Null when the event is in neither place.
    return event ? event : pastEvents_.getObject<GxDictionary>(identifier);
}

void EventManager::leaveTraces(const RHDict& event) {
    const std::string identifier = identifierOf(event);
    const std::string start = event.getString(kStartKey);
    const RHDict past = pastEvents_.getDictionary(identifier);
    // Or whoever erases an undated event would have its sale of an hour for good.
    const bool comesBack = past.hasObject(kVersionKey) && past.getDouble(kVersionKey) == event.getDouble(kVersionKey);
    // When the same version is remembered, its discounts and reminders have been set up before,
    // and doing so again would double them or bring back a sale that has ended.
    if (!comesBack) {
        addDiscountDic(event.getArray(kDiscountsKey), start, static_cast<float>(event.getDouble("lengthInHours")),
                       identifier);
        if (event.hasObject(kRemindersKey))
            scheduleNotification(event.getArray(kRemindersKey), start, identifier);
    }

    // The state comes from the remembered rules if there are any, else from those still active.
    // Both must be read before the lines below remove them.
    const RHArray rules = GxArray::createWithArray(event.getArray(kRulesKey));
    carryOverRules(
        past.hasObject(kRulesKey) ? past.getArray(kRulesKey) : activeEventDrivenActions_.getArray(identifier), rules);
    pastEvents_.removeKeys({identifier});
    // Removed even when nothing follows, so that a version without rules doesn't leave those of
    // its predecessor running.
    activeEventDrivenActions_.removeKeys({identifier});
    if (rules.count() > 0)
        activeEventDrivenActions_.setArray(identifier, rules);
}

void EventManager::removeAnnouncementsOf(const RHDict& event) {
    const std::string identifier = identifierOf(event);
    // Discounts are matched by the identifier of the event that brought them, which leaveTraces
    // hands over with them.
    removeDiscounts(allDiscount_, [&](const RHDict& discount) { return identifierOf(discount) == identifier; });
    cancelNotifications(event.getArray(kRemindersKey), identifier);
}

/// It may be delivered again, corrected or withdrawn while its time runs.
void EventManager::rememberPastEvent(const RHDict& event) {
    const std::string identifier = identifierOf(event);
    const RHDict past = RHDict::create();
    past.copyKeysFromDict(kPastKeys, event);
    if (activeEventDrivenActions_.hasObject(identifier))
        past.setArray(kRulesKey, activeEventDrivenActions_.getArray(identifier));
    // An event with none of these, for example one with only an identifier and a version, has
    // nothing to end or withdraw later and isn't remembered.
    if (past.hasObject(kStartKey) || past.hasObject(kAutoApplyKey) || past.hasObject(kDiscountsKey) ||
        past.hasObject(kRemindersKey) || past.hasObject(kRulesKey))
        pastEvents_.setDictionary(identifier, past);
    // Only after the copy above, or the state of the rules would be lost.
    activeEventDrivenActions_.removeKeys({identifier});
}

void EventManager::withdrawEvent(const std::string& identifier) {
    const RHDict known = findKnownEvent(identifier);
    // Nothing happens for an unknown event or one marked as over, so a repeated withdrawal doesn't
    // end it twice.
    if (known.isNull() || known.hasObject(kOverKey))
        return;
    removeAnnouncementsOf(known);
    endEvent(known);
    // Comes last, so that the variables are still there while the event ends.
    RHDict(allEventVariable_).removeKeys({identifier});
}

void EventManager::endPastEvents() {
    // Goes over a list of names taken beforehand, and skips the events marked as over. Without a
    // signed-in user isEventOutdated is false, so no event ends here until there is one.
    for (const std::string& identifier : pastEvents_.getAllKeys()) {
        if (const RHDict past = pastEvents_.getDictionary(identifier);
            !past.hasObject(kOverKey) && isEventOutdated(past))
            endEvent(past);
    }
    removeDiscounts(allDiscount_, [this](const RHDict& discount) {
        // Without a date it lasts until it is withdrawn; one that can't be read is over.
        return discount.hasObject(kStartKey) && (discount.getStartDate() == 0 || isEventOutdated(discount));
    });
}
