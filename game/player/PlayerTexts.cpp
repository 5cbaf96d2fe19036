/*
 * Turns durations and large numbers into short localized texts. The methods for dates and
 * remaining time split their input into parts and leave the wording to `durationText`, while
 * `convertTimeIntervalInString` does its own splitting and follows other rules for zeros and
 * seconds. Large numbers come either as a string or as a label whose unit is a separate child, and
 * the two round differently. None of this changes the player.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxDecimals.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "platform/PlatformInterface.h"
#include "services/GameManager.h"
#include "ui/Layout.h"

#include <cmath>

namespace {

constexpr const char* kDayUnit = "msg_day_prefix";
constexpr const char* kHourUnit = "msg_hour_prefix";
constexpr const char* kMinuteUnit = "msg_minute_prefix";
constexpr const char* kSecondUnit = "msg_second_prefix";
constexpr const char* kThousandUnit = "msg_big_value_thousand";
constexpr const char* kMillionUnit = "msg_big_value_million";
constexpr const char* kBillionUnit = "msg_big_value_billion";

constexpr int kDaysPerMonth = 30;
constexpr int kHoursPerDay = 24;
constexpr int kMinutesPerHour = 60;

constexpr float kThousand = 1e3f;
constexpr float kMillion = 1e6f;
constexpr float kBillion = 1e9f;

constexpr float kValueFontSize = 8;
constexpr int kUnitLabelTag = 2;

/// Whole years are left out.
std::string durationText(const DurationParts& time, const std::string& separator, bool showDays) {
    std::string text;
    // `digits` is the least width, filled with zeros. With an empty separator the parts run
    // together, as in "5m07s". With a space each part also ends in one, as in "5 m 07 s ".
    const auto append = [&](int number, const char* unit, int digits = 1) {
        text += gxFormat("%0*d", digits, number) + separator + GxLocalize(unit) + (separator.empty() ? "" : " ");
    };
    // A month counts as 30 days here: 2 months and 3 days give 63.
    const int days = time.months * kDaysPerMonth + time.days;
    if (showDays) {
        if (days > 0)
            append(days, kDayUnit);
        // Hours are written after days even when they are 0, so 2 days sharp still show both
        // units.
        if (time.hours > 0 || time.days > 0)
            append(time.hours, kHourUnit);
    } else if (days > 0 || time.hours > 0) {
        // Without a day unit the days go into the hours: 1 day and 3 hours become 27 hours.
        append(days * kHoursPerDay + time.hours, kHourUnit);
    }
    if (time.minutes > 0)
        append(time.minutes, kMinuteUnit);
    // Zero counts, so a time that has just run out reads "00" with its unit instead of nothing.
    // Only a negative number leaves the seconds out.
    if (time.seconds >= 0)
        append(time.seconds, kSecondUnit, 2);
    return text;
}

std::string wholePart(double value) {
    return std::to_string(gxSaturatedInt(value));
}

std::string shortened(float value) {
    const float size = std::abs(value);
    if (size >= kBillion)
        return gxDecimalText(value / kBillion, 2) + GxLocalize(kBillionUnit);
    if (size >= kMillion)
        return gxDecimalText(value / kMillion, 1) + GxLocalize(kMillionUnit);
    if (size >= kThousand) {
        const float thousands = value / kThousand;
        return (thousands == std::trunc(thousands) ? wholePart(thousands) : gxDecimalText(thousands, 1)) +
               GxLocalize(kThousandUnit);
    }
    // Rounds to the nearest whole number: 12.6 gives "13", and 999.6 gives "1000" without a unit,
    // since the unit was chosen before rounding.
    return gxFormat("%.0f", value);
}

// The unit is a child of the number's label, one point to the right of it, and moves along with
// it. Without a unit the number stands alone.
HDLabelTTF* createValueLabel(const std::string& number, const char* unit = nullptr) {
    HDLabelTTF* label = GxLabelTTFUtil::create(number, kValueFontSize);
    if (unit)
        addLabel(label, GxLocalize(unit), kValueFontSize, {label->getContentSize().width + 1, 0})
            .anchor(0, 0)
            .z(1)
            .tag(kUnitLabelTag);
    return label;
}

} // namespace

std::string Player::getLocalizedStringForStartDate(double startDate, double duration, const std::string& separator,
                                                   bool showDays, double now) const {
    // `kNow` is a marker for the platform's clock. Another value is taken as the present time,
    // which is how the online variant passes its own.
    if (now == kNow)
        now = PlatformInterface::getCurrentTime();
    // Empty once the end has passed. At the very moment of the end there is still a text.
    if (startDate + duration < now)
        return {};
    // Fractions are dropped from start and duration separately: a start of 10.5 with a duration of
    // 5 ends at 15. The present is cut as well, so the difference is in whole seconds.
    const double end = std::trunc(startDate) + std::trunc(duration);
    return durationText(PlatformInterface::getBetweenDate(std::trunc(now), end), separator, showDays);
}

std::string Player::getLocalizedStringForStartDateWithOnlineDate(double startDate, double duration,
                                                                 const std::string& separator, bool showDays) const {
    return getLocalizedStringForStartDate(startDate, duration, separator, showDays,
                                          GameManager::get()->getOnlineTime());
}

std::string Player::getLocalizedStringForRemainingTime(double seconds, const std::string& separator,
                                                       bool showDays) const {
    return durationText(PlatformInterface::convertDurationToDate(seconds), separator, showDays);
}

GxString* Player::convertTimeIntervalInString(double seconds) const {
    // NaN fails every comparison below and would reach the conversion to a whole number.
    if (std::isnan(seconds))
        return GxString::create("");
    std::string text;
    // 90061 seconds give 1 day, 1 hour and 1 minute, and from a day upwards the seconds are left
    // out. 3725 seconds give 1 hour, 2 minutes and 5 seconds. Minutes are written even when they
    // are 0, so 45 seconds start with 0 minutes.
    if (seconds >= kSecondsPerDay)
        text += wholePart(seconds / kSecondsPerDay) + GxLocalize(kDayUnit);
    if (seconds >= kSecondsPerHour)
        text += wholePart(std::fmod(seconds / kSecondsPerHour, kHoursPerDay)) + GxLocalize(kHourUnit);
    text += wholePart(std::fmod(seconds / kSecondsPerMinute, kMinutesPerHour)) + GxLocalize(kMinuteUnit);
    if (seconds < kSecondsPerDay)
        text += wholePart(std::fmod(seconds, kSecondsPerMinute)) + GxLocalize(kSecondUnit);
    return GxString::create(text);
}

GxString* Player::getLocalizedBigValueStringString(float value) const {
    return GxString::create(shortened(value));
}

// Coarser than `getLocalizedBigValueStringString`: 2400 shows 2 thousand instead of 2.4, and there
// is no unit above the million, so 3 billion appear as 3000 million.
HDLabelTTF* Player::getBigValueString(float value) const {
    if (std::abs(value) >= kMillion)
        return createValueLabel(gxDecimalText(value / kMillion, 1), kMillionUnit);
    if (std::abs(value) >= kThousand)
        return createValueLabel(wholePart(value / kThousand), kThousandUnit);
    return createValueLabel(wholePart(value));
}
