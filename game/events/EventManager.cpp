#include "events/EventManager.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxLog.h"
#include "base/GxText.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "storage/SharedManager.h"

EventManager* EventManager::get() {
    return SharedManager<EventManager>::get();
}

GxArray* EventManager::getAllDiscount() const {
    GX_NOT_BUILT();
    return GxArray::create();
}

GxDictionary* EventManager::getCurrentEventVariable() {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxDictionary* EventManager::getVariableForEventIdentifier(const std::string& identifier) {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

void EventManager::saveData() {
    GX_NOT_BUILT();
}

void EventManager::loadData() {
    GX_NOT_BUILT();
}

int EventManager::getCurrentDayOfTheMonth() const {
    return gxToInt(PlatformInterface::formatCurrentTime("dd").c_str());
}

bool EventManager::isDataForCurrentUser(GxDictionary* data) const {
    const RHDict audience = data;
    Player& player = *Player::get();
    return player.mustBeGroups(audience.getString("mustBeGroups")) &&
           player.mustBeOfAnyGroup(audience.getString("mustBeOfAnyGroup")) &&
           player.mustNotBeOfAnyGroup(audience.getString("mustNotBeOfAnyGroup")) &&
           player.mustNotBeGroups(audience.getString("mustNotBeGroups"));
}

double EventManager::getTotalPlayTime() const {
    GX_NOT_BUILT();
    return 0;
}

double EventManager::getTotalMenuTime() const {
    GX_NOT_BUILT();
    return 0;
}

int EventManager::getFullTimeSpent() const {
    GX_NOT_BUILT();
    return 0;
}

int EventManager::getGameQuarter() const {
    GX_NOT_BUILT();
    return 0;
}

double EventManager::getSecondLeftForCurrentEvent() {
    GX_NOT_BUILT();
    return 0;
}

bool EventManager::isTimerStarted(const std::string& name) {
    GX_NOT_BUILT();
    return false;
}

GxDictionary* EventManager::getCustomOfferData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxArray* EventManager::getAllCustomEvent() const {
    GX_NOT_BUILT();
    return GxArray::create();
}

void EventManager::addCustomEventByName(const std::string& name, const RHDict& source, bool stampStartDate) {
    GX_NOT_BUILT();
}

void EventManager::displayCustomEventByName(const std::string& name, GxDictionary* source,
                                            const std::string& pageName) {
    GX_NOT_BUILT();
}

void EventManager::addLocalOnlineEvent() {
    GX_NOT_BUILT();
}

float EventManager::getDiscountForItemType(const std::string& type, int index) {
    GX_NOT_BUILT();
    return 0;
}

void EventManager::displayNewCustomEvent() {
    GX_NOT_BUILT();
}

void EventManager::makeOffersEvent() {
    GX_NOT_BUILT();
}

int EventManager::getNumberOfActiveEvent() const {
    GX_NOT_BUILT();
    return 0;
}

void EventManager::checkMessageToOpen() {
    GX_NOT_BUILT();
}

GxDictionary* EventManager::getCurrentOnlineEvent() const {
    GX_NOT_BUILT();
    return nullptr;
}

void EventManager::scheduleNotification(GxArray* notifications, const std::string& startDate,
                                        const std::string& owner) {
    GX_NOT_BUILT();
}

void EventManager::initOnlineEvent() {
    GX_NOT_BUILT();
}

void EventManager::checkTheHour(float elapsed) {
    GX_NOT_BUILT();
}

void EventManager::makeADailyFreeGift() {
    GX_NOT_BUILT();
}

void EventManager::applyConsequence(GxDictionary* consequence) {
    GX_NOT_BUILT();
}
