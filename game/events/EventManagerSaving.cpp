/*
 * Moves the event state between the members of EventManager and eventLog_, the dictionary that is
 * written to disk. saveData copies the members into the log and stores it; loadData reads the log
 * back, restores the members from it and then tidies and previews the event pool. A total play
 * time of 0 marks a log as empty, and such a log is neither written nor restored.
 */
#include "events/EventManager.h"

#include "base/GxNumbers.h"
#include "events/EventLetters.h"
#include "events/LoadedEvents.h"
#include "ext/GxForeach.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"

#include <algorithm>

namespace {

// saveData and restoreFromEventLog share these keys. Renaming one would lose that value from the
// files that players already have.
constexpr const char* kPlayTimeKey = "totalPlayTime";
constexpr const char* kZombiesKey = "lifeTimeZombieShot";
constexpr const char* kZombieAttacksKey = "zombieAttacksOwed";
constexpr const char* kDiscountsKey = "allDiscount";
constexpr const char* kTimersKey = "allTimers";
constexpr const char* kVariablesKey = "allEventVariable";

} // namespace

void EventManager::setEventLog(bool keep) {
    // A new log keeps only the date on which play began; the session length below starts again in
    // both cases.
    if (!keep) {
        eventLog_ = RHDict::create();
        eventLog_.setDictionary(kBuiltInEventsKey, RHDict::create());
        eventLog_.setDouble("startDateOfPlay", startDateOfPlay_);
        eventLog_.setDouble(kPlaySecondsKey, 0);
        eventLog_.setDouble(kMenuSecondsKey, 0);
    }
    eventLog_.setDouble("currentSessionLengthOfPlay", 0);
}

void EventManager::saveData() {
    if (allCustomEvent_.count() > 0) // Without play time the file counts for nothing, and letters can come before any.
        totalPlayTime_ = std::max(totalPlayTime_, 1.0);
    eventLog_.setDouble(kPlayTimeKey, totalPlayTime_);
    eventLog_.setInt(kZombiesKey, lifeTimeZombieShot_);
    eventLog_.setInt(kZombieAttacksKey, zombieAttacksOwed_);
    eventLog_.setArray(EventLogKey::kPool, allCustomEvent_);
    eventLog_.setArray(kDiscountsKey, allDiscount_);
    eventLog_.setDictionary(EventLogKey::kRules, activeEventDrivenActions_);
    eventLog_.setDictionary(kTimersKey, allTimers_);
    eventLog_.setDictionary(kVariablesKey, allEventVariable_);
    eventLog_.setDictionary(EventLogKey::kPast, pastEvents_);
    // The log in memory has been updated by now; only the write to disk is left out.
    if (eventLog_.getDouble(kPlayTimeKey) == 0)
        return gxLog("Didn't save all event data");
    DiskDataManager::saveDocument(eventLog_.data(), SaveFile::kEvents);
    gxLog("Did save all event data");
}

void EventManager::loadData() {
    eventLog_ = DiskDataManager::loadDictionaryOrBackup(SaveFile::kEvents);
    if (eventLog_.getDouble(kPlayTimeKey) == 0)
        gxLog("NOT LOADING EVENT DATA");
    else
        restoreFromEventLog();
    eventLog_.setDictionary(kBuiltInEventsKey, eventLog_.getDictionary(kBuiltInEventsKey));

    EventLetters::checkSaved();
    // Comes before the loop, so that images are cached and previews shown only for the events that
    // this check leaves in the pool. All of this also runs when nothing was restored.
    checkIfNeedToEraseSomeOutDatedEvent();
    for (const RHDict event : GxForeach<GxDictionary>(allCustomEvent_)) {
        Player::get()->preCacheAllImageForevent(event);
        showPreviewOf(event);
    }
    checkIfNeedToFlush();
}

void EventManager::restoreFromEventLog() {
    // Has to come first: it rewrites the pool, the rules and the past events inside the log, and
    // the lines below take them over from there.
    if (eventLog_.hasObject(kLoadedEventsKey))
        renewLoadedEvents(eventLog_);
    totalPlayTime_ = eventLog_.getDouble(kPlayTimeKey);
    // Else the timers that run on time spent would jump until the first menu is opened.
    totalMenuTime_ = eventLog_.getDouble(kMenuSecondsKey);
    lifeTimeZombieShot_ = gxSaturatedInt(eventLog_.getDouble(kZombiesKey));
    // makeOwedZombieAttack stops only at exactly 0, so a negative count would start attacks and
    // sink further.
    zombieAttacksOwed_ = std::max(eventLog_.getInt(kZombieAttacksKey), 0);
    allCustomEvent_ = eventLog_.getArray(EventLogKey::kPool);
    gxLog("LOADING ALL EVENT DATA COMPLETE");
    allDiscount_ = eventLog_.getArray(kDiscountsKey);
    // Without this key the member stays as it is, and getVariableForEventIdentifier creates the
    // dictionary on first use.
    if (eventLog_.hasObject(kVariablesKey))
        allEventVariable_ = eventLog_.getDictionary(kVariablesKey);
    activeEventDrivenActions_ = eventLog_.getDictionary(EventLogKey::kRules);
    allTimers_ = eventLog_.getDictionary(kTimersKey);
    pastEvents_ = eventLog_.getDictionary(EventLogKey::kPast);
}

void EventManager::checkIfNeedToFlush() {
    const std::string path = DiskDataManager::getEncryptedDocumentPath("gameValue.dat");
    // The file is optional; without it no event is flushed.
    if (!PlatformInterface::fileExists(path))
        return;
    const RHDict tuning = DiskDataManager::deserializeDictFromEncryptedXML(path);
    for (const RHDict entry : GxForeach<GxDictionary>(tuning.getArray("flushEventPool")))
        flushEventDic(entry);
}
