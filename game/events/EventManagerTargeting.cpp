/*
 * Decides whether an event or discount is meant for this player and whether its time has come, is
 * running or is over. Its methods only read the dictionary they are given, and take their dates
 * from startDate and lengthInHours. Most comparisons use the online time of GameManager;
 * getSecondLeftForDic can use the clock of the platform instead.
 */
#include "events/EventManager.h"

#include "base/GxTime.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kLengthKey = "lengthInHours";
constexpr double kSecondsLeftWithoutLength = 1000;

double onlineTime() {
    return GameManager::get()->getOnlineTime();
}

} // namespace

bool EventManager::isDataForCurrentUser(GxDictionary* data) const {
    const RHDict audience = data;
    Player& player = *Player::get();
    // All four conditions must hold, and the first that fails ends the check.
    return player.mustBeGroups(audience.getString("mustBeGroups")) &&
           player.mustBeOfAnyGroup(audience.getString("mustBeOfAnyGroup")) &&
           player.mustNotBeOfAnyGroup(audience.getString("mustNotBeOfAnyGroup")) &&
           player.mustNotBeGroups(audience.getString("mustNotBeGroups"));
}

double EventManager::getSecondLeftForDic(GxDictionary* data, bool useOnlineTime) const {
    const RHDict dated = data;
    const double start = dated.getStartDate();
    if (start == 0)
        return PlatformInterface::timeSinceWeekStarted();
    // Published data may rely on this spelling.
    if (!dated.hasObject("starDate") && !dated.hasObject(kLengthKey))
        return kSecondsLeftWithoutLength;
    // The length is stored in hours and the start in seconds: 24 hours add 86400 to the start. The
    // result turns negative once the end has passed.
    const float length = static_cast<float>(dated.getDouble(kLengthKey)) * kSecondsPerHour;
    return start + length - (useOnlineTime ? onlineTime() : PlatformInterface::getCurrentTime());
}

double EventManager::getSecondLeftForCurrentEvent() const {
    return getSecondLeftForDic(currentOnlineEvent_, /*useOnlineTime*/ true);
}

bool EventManager::checkIfTimeIsValid(GxDictionary* data) const {
    // An event that hasn't begun passes as well: one that starts in 24 hours and lasts 24 has 48
    // hours left. At the exact end it no longer passes.
    return RHDict(data).getStartDate() == 0 || getSecondLeftForDic(data, /*useOnlineTime*/ true) > 0;
}

bool EventManager::isStartDatePast(const RHDict& data) const {
    return onlineTime() >= data.getStartDate();
}

bool EventManager::checkifStartDateIsNotInFuture(const RHDict& data) const {
    // True while the start still lies ahead, so exactly where isStartDatePast gives false.
    return data.getStartDate() > onlineTime();
}

bool EventManager::isEventOutdated(GxDictionary* event) const {
    const RHDict dated = event;
    // Without a signed-in user or a start date nothing counts as outdated, so callers that erase
    // or end events leave it alone.
    if (!GameManager::get()->getCurrentUser() || !dated.hasObject("startDate"))
        return false;
    return dated.getStartDate() + dated.getDouble(kLengthKey) * kSecondsPerHour <= onlineTime();
}
