#include "events/EventManager.h"

#include "actions/GxActions.h"
#include "campaigns/CampaignManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr const char* kVersionKey = "version";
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

void redrawEventWindow() {
    if (OnlineEventWindow* window = Player::get()->getCurrentOnlineEventWindow())
        window->drawBody();
}

} // namespace

// ---- Adding

void EventManager::addCustomEventToPool(const RHDict& event) {
    // What is still to come would act at once. It is delivered again when its time has come.
    const bool isAhead = GameManager::get()->getCurrentUser() && checkifStartDateIsNotInFuture(event);
    if (event.isNull() || !isDataForCurrentUser(event) || isEventOutdated(event) || isAhead || !makeRoomFor(event))
        return;
    allCustomEvent_.addObject(event.data());
    Player::get()->preCacheAllImageForevent(event);
    callEventButton();
    registerExtrasOf(event);
    if (event.getInt("isAutoApply") != 0) {
        applyConsequence(event.getDictionary("consequence"));
        eraseEvent(event);
    }
    showPreviewOf(event);
    checkIfNeedToEraseSomeOutDatedEvent();
    schedule(&EventManager::callEventButton, kSecondsBetweenButtonUpdates);
    reloadCampaignOf(event);
    Player::get()->setShallSaveEventData(true);
}

bool EventManager::makeRoomFor(const RHDict& event) {
    const GxDictionary* twin = getEventForIdentifier(identifierOf(event));
    if (!twin)
        return true;
    if (!isMoreRecent(event))
        return false;
    allCustomEvent_.removeObject(twin);
    return true;
}

void EventManager::registerExtrasOf(const RHDict& event) {
    const std::string start = event.getString("startDate");
    addDiscountDic(event.getArray("discount"), start, static_cast<float>(event.getDouble("lengthInHours")));
    if (event.hasObject("eventDrivenActions"))
        activeEventDrivenActions_.setArray(identifierOf(event),
                                           GxArray::createWithArray(event.getArray("eventDrivenActions")));
    addImagesFromSpriteArray(event.getArray("sprite"));
    if (event.hasObject("notification"))
        scheduleNotification(event.getArray("notification"), start, identifierOf(event));
}

void EventManager::showPreviewOf(const RHDict& event) const {
    if (event.hasObject("eventPreviewImage") && isStartDatePast(event))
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
    const RHDict twin = getEventForIdentifier(identifierOf(event));
    return !twin.isNull() && RHDict(event).getDouble(kVersionKey) > twin.getDouble(kVersionKey);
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
    for (int index = 0; index < names.count(); ++index) {
        const bool isLast = index == names.count() - 1;
        Player::get()->addImageToLoadingQue(names.getStringAt(index)->getText(),
                                            isLast ? redrawEventWindow : std::function<void()>());
    }
}

void EventManager::callEventButton() {
    if (HUDLayer* hud = factoryHud())
        hud->displayOnlineEventButton();
}

// ---- Erasing

void EventManager::eraseEvent(GxDictionary* event) {
    const RHDict erased = event;
    if (erased.hasObject(kIdentifierKey)) {
        activeEventDrivenActions_.removeKeys({identifierOf(erased)});
        RHDict(allTimers_).removeKeys({identifierOf(erased)});
    }
    allCustomEvent_.removeObject(event);
    schedule(&EventManager::callEventButton, kSecondsBetweenButtonUpdates);
    Player::get()->setShallSaveEventData(true);
}

void EventManager::eraseCurrentOnlineEvent() {
    eraseEvent(currentOnlineEvent_);
}

GxCallFunc* EventManager::callerForEraseCurrentOnlineEvent() {
    return GxCallFunc::create(this, &EventManager::eraseCurrentOnlineEvent);
}

void EventManager::eraseAllEvent() {
    allCustomEvent_.removeAllObjects();
    callEventButton();
    Player::get()->setShallSaveEventData(true);
}

bool EventManager::checkIfNeedToEraseSomeOutDatedEvent() {
    const int before = allCustomEvent_.count();
    for (GxDictionary* event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (isEventOutdated(event) && !isRunningCampaign(event))
            eraseEvent(event);
    }
    return allCustomEvent_.count() < before;
}

void EventManager::checkAllCustomEventTimeValidity() {
    if (!GameManager::get()->getCurrentUser())
        return;
    for (GxDictionary* event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (!checkIfTimeIsValid(event))
            eraseEvent(event);
    }
}

void EventManager::flushEventDic(const RHDict& entry) {
    flushEventID(entry.getString("eventID"), static_cast<float>(entry.getDouble("bellowVersion")));
}

void EventManager::flushEventID(const std::string& identifier, float belowVersion) {
    for (const RHDict event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (identifierOf(event) == identifier && static_cast<float>(event.getDouble(kVersionKey)) < belowVersion)
            return eraseEvent(event);
    }
}
