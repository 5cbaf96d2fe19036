#include "events/EventManager.h"

#include "actions/GxActions.h"
#include "base/GxTime.h"
#include "campaigns/CampaignManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>

namespace {

constexpr const char* kVersionKey = "version";
constexpr const char* kAutoApplyKey = "isAutoApply";
constexpr const char* kOverKey = "isOver";
/// Beside the variables of a run that is over: when it had begun.
constexpr const char* kPastRunKey = "pastRun";
constexpr float kSecondsBetweenButtonUpdates = 1;

void reloadCampaignOf(const RHDict& event) {
    CampaignManager& campaigns = *CampaignManager::get();
    if (event.hasObject("campaignLoad") && campaigns.isCampaignStarted() &&
        event.getDictionaryEx("campaignLoad").getString("campaignID") == campaigns.getCampaignId())
        campaigns.loadCurrentStage();
}

bool isRunningCampaign(const RHDict& event) {
    CampaignManager& campaigns = *CampaignManager::get();
    return event.getBool("isCampaign") && campaigns.isCampaignStarted() &&
           EventManager::identifierOf(event) == campaigns.getCurrentCampaignId();
}

/// The same event once more, for another week: it begins when the known one is over. When the clocks are set on in
/// between, that is an hour early. A short one that moves by an hour was only corrected.
bool isNextRun(const RHDict& event, const RHDict& known) {
    const double length = known.getDouble("lengthInHours") * kSecondsPerHour;
    const double start = known.getStartDate();
    const double overlap = length >= kSecondsPerDay ? kSecondsPerHour : 0;
    return start > 0 && length > 0 && event.getStartDate() >= start + length - overlap;
}

/// A time that was over before the known one began is a slip, or withdraws it.
bool hasSoundDates(const RHDict& event, const RHDict& known) {
    const double start = known.getStartDate();
    return start > 0 && event.getStartDate() + event.getDouble("lengthInHours") * kSecondsPerHour > start;
}

/// Whoever voted last week may vote again. A run whose length was corrected goes on.
void forgetPastRun(const RHDict& event, const RHDict& allVariables) {
    const std::string identifier = EventManager::identifierOf(event);
    const RHDict variables = allVariables.getDictionary(identifier);
    if (variables.hasObject(kPastRunKey) && variables.getString(kPastRunKey) != event.getString("startDate"))
        allVariables.removeKeys({identifier});
    variables.removeKeys({kPastRunKey});
}

bool hasSameAudience(const RHDict& event, const RHDict& other) {
    constexpr const char* kGroupLists[] = {"mustBeGroups", "mustBeOfAnyGroup", "mustNotBeGroups",
                                           "mustNotBeOfAnyGroup"};
    return std::all_of(std::begin(kGroupLists), std::end(kGroupLists),
                       [&](const char* list) { return event.getString(list) == other.getString(list); });
}

} // namespace

// ---- Adding

void EventManager::addCustomEventToPool(const RHDict& event) {
    if (event.isNull() || !makeWayFor(event))
        return;
    leaveTraces(event);
    allCustomEvent_.addObject(event.data());
    Player::get()->preCacheAllImageForevent(event);
    callEventButton();
    addImagesFromSpriteArray(event.getArray("sprite"));
    if (event.getInt(kAutoApplyKey) != 0) {
        applyConsequence(event.getDictionary("consequence"));
        eraseEvent(event);
    }
    showPreviewOf(event);
    checkIfNeedToEraseSomeOutDatedEvent();
    schedule(&EventManager::callEventButton, kSecondsBetweenButtonUpdates);
    reloadCampaignOf(event);
    Player::get()->setShallSaveEventData(true);
}

/// Settles what becomes of the version that the player has, or has had. Whether the new one comes in.
bool EventManager::makeWayFor(const RHDict& event) {
    const RHDict known = findKnownEvent(identifierOf(event));
    const bool isInPool = allCustomEvent_.containsObject(known);
    const bool isPlayed = isRunningCampaign(known);
    // What is still to come would act at once. It is delivered again when its time has come.
    const bool isAhead = GameManager::get()->getCurrentUser() && checkifStartDateIsNotInFuture(event);
    const bool isOn = !isAhead && !isEventOutdated(event);
    if (isOn)
        forgetPastRun(event, allEventVariable_);
    const bool isForPlayer = isDataForCurrentUser(event);
    // A published gift that pays on arrival comes with each delivery, but pays once. Letters have no version.
    const bool hasPaid = !isInPool && known.getInt(kAutoApplyKey) != 0 && event.hasObject(kVersionKey);

    if (isNextRun(event, known)) {
        if (!isOn || !isForPlayer || isPlayed) // The last one ends first.
            return false;
        withdrawEvent(identifierOf(event));
        pastEvents_.removeKeys({identifierOf(event)});
        return true;
    }
    if (!isMoreRecent(event))
        return isOn && isForPlayer && !isInPool && !hasPaid;

    // He may have left the audience himself, as by taking the gift. Then the rest is still his.
    const bool isStillHis = isForPlayer || hasSameAudience(event, known);
    if (!isOn || !isStillHis) {
        known.copyKeysFromDict({kVersionKey}, event);
        if (isPlayed || hasSoundDates(event, known)) // He finishes what he plays, by the new dates.
            known.copyKeysFromDict({"startDate", "lengthInHours"}, event);
        if (!isPlayed)
            withdrawEvent(identifierOf(event));
        Player::get()->setShallSaveEventData(true);
        return false;
    }
    removeAnnouncementsOf(known);
    allCustomEvent_.removeObject(known);
    if (isInPool || (isForPlayer && !hasPaid))
        return true;
    leaveTraces(event);
    rememberPastEvent(event);
    return false;
}

void EventManager::showPreviewOf(const RHDict& event) const {
    CampaignManager::get()->displayEventPreviewImage(identifierOf(event));
}

void EventManager::addCustomEventByName(const std::string& name, const RHDict& source, bool stampStartDate) {
    const RHDict event = source.getObject<GxDictionary>(name);
    if (event.isNull())
        return;
    event.setString(kIdentifierKey, name);
    if (stampStartDate)
        event.setStartDate(GameManager::get()->getOnlineTime());
    addCustomEventToPool(event);
    Player::get()->preCacheAllImageForevent(event);
}

void EventManager::addLocalOnlineEvent() {
    const RHDict events = DiskDataManager::loadTable("OnlineEvent.plist");
    for (const std::string& identifier : events.getAllKeys())
        addCustomEventByName(identifier, events);
}

GxDictionary* EventManager::getEventForIdentifier(const std::string& identifier) const {
    for (GxDictionary* event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (identifierOf(event) == identifier)
            return event;
    }
    return nullptr;
}

bool EventManager::isMoreRecent(GxDictionary* event) const {
    const RHDict known = findKnownEvent(identifierOf(event));
    return !known.isNull() && RHDict(event).getDouble(kVersionKey) > known.getDouble(kVersionKey);
}

// ---- Showing

OnlineEventWindow* EventManager::displayCustomEventByName(const std::string& name, GxDictionary* source,
                                                          const std::string& pageName) {
    const GxDictionary* stored = RHDict(source).getObject<GxDictionary>(name);
    GX_ASSERT(stored, "dic not NULL");
    const RHDict event = GxDictionary::createWithDictionary(stored);
    OnlineEventWindow* window = OnlineEventWindow::createForData(event, pageName, true, name, /*offersOnly*/ false);
    if (getCurrentEventIdentifier().empty() && window)
        RHDict(currentOnlineEvent_).setString(kIdentifierKey, name);
    Player::get()->addPopupWindowDelayed(window, 0);
    Player::get()->preCacheImageForEvent(event.data());
    addImagesFromSpriteArray(event.getArray("sprite"));
    return window;
}

void EventManager::displayPageFromCurrentEvent(const std::string& pageName) {
    auto* window = OnlineEventWindow::createForData(currentOnlineEvent_, pageName, true, {}, /*offersOnly*/ false);
    gxLog("currentOnlineEvent identifier %s", getCurrentEventIdentifier().c_str());
    Player::get()->addPopupWindowDelayed(window, 0);
}

void EventManager::addImagesFromSpriteArray(const RHArray& names) {
    for (int index = 0; index < names.count(); ++index)
        Player::get()->addImageToLoadingQue(names.getStringAt(index)->getText());
}

void EventManager::callEventButton() {
    if (HUDLayer* hud = factoryHud())
        hud->displayOnlineEventButton();
}

// ---- Erasing

void EventManager::eraseEvent(GxDictionary* event) {
    const std::string identifier = identifierOf(event);
    const RHDict twin = identifier.empty() ? event : getEventForIdentifier(identifier);
    if (allCustomEvent_.containsObject(twin))
        rememberPastEvent(twin);
    allCustomEvent_.removeObject(twin);
    activeEventDrivenActions_.removeKeys({identifier});
    RHDict(allTimers_).removeKeys({identifier});
    schedule(&EventManager::callEventButton, kSecondsBetweenButtonUpdates);
    Player::get()->setShallSaveEventData(true);
}

/// Discounts and reminders have dates of their own. Other events may ask for the variables until its next run begins.
void EventManager::endEvent(const RHDict& event) {
    const std::string identifier = identifierOf(event);
    allCustomEvent_.removeObject(event);
    for (const RHDict& traces : {activeEventDrivenActions_, pastEvents_, RHDict(allTimers_)})
        traces.removeKeys({identifier});
    if (RHDict(getVariableForEventIdentifier(identifier)).count() > 0)
        RHDict(allEventVariable_).getDictionaryEx(identifier).setString(kPastRunKey, event.getString("startDate"));
    else
        RHDict(allEventVariable_).removeKeys({identifier});
    if (event.getInt(kAutoApplyKey) != 0 && event.hasObject(kVersionKey)) {
        // What has paid pays again with its next run, but not when it is corrected.
        const RHDict payment = RHDict::create();
        payment.copyKeysFromDict({"eventIdentifier", kVersionKey, "startDate", "lengthInHours", kAutoApplyKey}, event);
        payment.setBool(kOverKey, true);
        pastEvents_.setDictionary(identifier, payment);
    }
    Player::get()->setShallSaveEventData(true);
}

void EventManager::eraseCurrentOnlineEvent() {
    eraseEvent(currentOnlineEvent_);
}

GxCallFunc* EventManager::callerForEraseCurrentOnlineEvent() {
    return GxCallFunc::create(this, &EventManager::eraseCurrentOnlineEvent);
}

bool EventManager::checkIfNeedToEraseSomeOutDatedEvent() {
    const int before = allCustomEvent_.count();
    for (GxDictionary* event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (isEventOutdated(event) && !isRunningCampaign(event))
            endEvent(event);
    }
    endPastEvents();
    return allCustomEvent_.count() < before;
}

void EventManager::flushEventDic(const RHDict& entry) {
    flushEventID(entry.getString("eventID"), static_cast<float>(entry.getDouble("bellowVersion")));
}

void EventManager::flushEventID(const std::string& identifier, float belowVersion) {
    if (static_cast<float>(findKnownEvent(identifier).getDouble(kVersionKey)) < belowVersion)
        withdrawEvent(identifier);
}
