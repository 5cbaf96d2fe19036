/*
 * Writes the countdowns of an event's page, keeps them current and leaves the page when its event
 * is over. drawTimer draws each one as a text zone and keeps it in timerZones_; refreshAllTimer
 * later puts a new text into the kept dictionary and has the zone redrawn. Both get the text from
 * getStringForTimer, which lets countdownOf choose between the dates of the zone, those of the
 * event and a named timer. lastSecondsLeft_ holds this work to one pass for each new whole second.
 */
#include "events/OnlineEventWindow.h"

#include "base/GxNumbers.h"
#include "base/GxTime.h"
#include "events/EventManager.h"
#include "ext/GxSpriteExt.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kStartKey = "startDate";
constexpr const char* kLengthKey = "lengthInHours";
constexpr int kDaysPerWeek = 7;

/// Gives the zone the period from now until Monday ends.
void aimAtNextWeek(const RHDict& zone) {
    std::vector<int> clock;
    StringUtils::splitToIntegers(PlatformInterface::formatTime("DD:MM:HH:mm:ss", GameManager::get()->getOnlineTime()),
                                 ':', clock);
    // A short answer is filled up with zeros, so the reads below stay within the vector.
    clock.resize(5);
    const int hour = clock[2], minute = clock[3], second = clock[4];
    // Tuesday is day 1 and Monday day 7; the platform counts from 0 on Sunday.
    const int day = (PlatformInterface::weekday() + 5) % kDaysPerWeek + 1;
    // On Sunday, day 6, at 18:30 this gives (8 - 6) * 24 - 18 - 0.5 = 29.5 hours, which ends with
    // Monday.
    const float hours = (kDaysPerWeek + 1 - day) * 24 - hour - minute / 60.f - second / 3600.f;
    gxLog("day %i minutes %i", day, minute);
    gxLog("day left %f", hours);
    zone.setDouble(kStartKey, PlatformInterface::getCurrentTime());
    zone.setDouble(kLengthKey, hours);
}

void aimAtDiscount(const RHDict& zone, const std::string& itemType, int itemIndex) {
    // Only writes the two dates into the zone; countdownOf reads them back from there.
    zone.copyKeysFromDict({kStartKey, kLengthKey}, EventManager::get()->findDiscount(itemType, itemIndex));
}

std::string countdownOf(const RHDict& zone, const RHDict& event) {
    // "discountForItem:car:3" splits into the kind, the item type and the index. The first two
    // kinds store dates in the zone and go on to the common reading below, "timer" returns at
    // once, and an unknown kind gives an empty text. Filling up to three parts lets a target leave
    // out the later ones.
    if (zone.hasObject("timerTarget")) {
        std::vector<std::string> target = StringUtils::split(zone.getString("timerTarget"), ':');
        target.resize(3);
        if (StringUtils::hasPrefix(target[0], "next")) {
            aimAtNextWeek(zone);
        } else if (StringUtils::hasPrefix(target[0], "discountForItem")) {
            aimAtDiscount(zone, target[1], StringUtils::parseInt(target[2]));
        } else if (StringUtils::hasPrefix(target[0], "timer")) {
            const double seconds = EventManager::get()->getRemainingTime(target[1]);
            return Player::get()->getLocalizedStringForRemainingTime(seconds, {}, /*showDays*/ true);
        } else {
            return {};
        }
    }
    // Start and length fall back to the event separately, so a zone that gives only
    // "lengthInHours" counts from the event's start.
    const double start = (zone.hasObject(kStartKey) ? zone : event).getStartDate();
    const float hours = static_cast<float>((zone.hasObject(kLengthKey) ? zone : event).getDouble(kLengthKey));
    return Player::get()->getLocalizedStringForStartDateWithOnlineDate(start, hours * kSecondsPerHour, {},
                                                                       /*showDays*/ true);
}

/// At each full minute, and in the last one ever more often.
void blinkWhenUrgent(const GxNode* label, long long secondsLeft) {
    // From a minute upwards only multiples of 60 pass: 120 blinks, 119 does not.
    if (!label || (secondsLeft >= kSecondsPerMinute && secondsLeft % kSecondsPerMinute != 0))
        return;
    // The whole division raises the count near the end: 45 seconds give 1, 25 give 2, 15 give 3
    // and 9 give 4.
    const int count = static_cast<int>(std::max(1LL, 4 - secondsLeft / 10));
    for (GxNode* word : label->getChildren())
        GxSpriteExt::makeSpriteBlink(word, word->getColor(), {255, 0, 0}, count, 0.1f);
}

} // namespace

void OnlineEventWindow::drawTimer(const RHDict& element) {
    const std::string text = getStringForTimer(element);
    // The text goes into a dictionary of the zone's own, which each refresh overwrites, so the
    // element of the page keeps its data.
    const RHDict zone = GxDictionary::createWithDictionary(element);
    zone.setString("text", text);
    timerZones_.push_back(drawTextZone(zone));
}

std::string OnlineEventWindow::getStringForTimer(const RHDict& zone) const {
    // A "refreshText" stands in for the whole line, and no countdown is computed.
    if (zone.hasObject("refreshText"))
        return zone.getLocalizedString("refreshText");
    return zone.getLocalizedString("timerText") + "&O" + countdownOf(zone, eventData_);
}

void OnlineEventWindow::refreshAllTimer() {
    EventManager& events = *EventManager::get();
    const double secondsLeft = events.getSecondLeftForCurrentEvent();
    const long long wholeSeconds = gxSaturatedInt(std::floor(secondsLeft));
    // Stores the new value while comparing with the old, so further calls within the same second
    // end here.
    if (std::exchange(lastSecondsLeft_, wholeSeconds) == wholeSeconds)
        return;

    for (TextZone& zone : timerZones_) {
        zone.dic.setString("text", getStringForTimer(zone.dic));
        redrawTextZone(zone);
        if (secondsLeft > 0)
            blinkWhenUrgent(zone.textNode, wholeSeconds);
    }
    // An open text field does not count as a cover, so the page can close while the player is
    // typing.
    const bool isCovered = !acceptsTouches() && !textField_; // As by a payment, whose spinner is on the page.
    if (secondsLeft > 0 || isCovered)
        return;
    const bool hasErased = events.checkIfNeedToEraseSomeOutDatedEvent();
    // The regular sweep may have come first. A page without a countdown goes with it, since "Back" would lead to one.
    if ((hasErased && !timerZones_.empty()) || (shownFromPool_ && !isEventInPool()))
        exitMenu();
}
