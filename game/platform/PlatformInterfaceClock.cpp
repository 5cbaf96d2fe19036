/*
 * Turns the device's clock into week starts, duration parts and date texts. Java supplies the time
 * and the weekday, and formats and reads dates; the arithmetic is done here. Doubles pass through
 * truncated before they become integers, so a wild value ends at a limit of the 32-bit range.
 * timeSinceWeekStarted keeps the start of the week between calls, while the other functions hold
 * no state.
 */
#include "platform/PlatformInterface.h"

#include "Jni/JavaObject.h"
#include "base/GxTime.h"
#include "ext/StringUtils.h"
#include "platform/PlatformJava.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <limits>
#include <string_view>

using namespace PlatformJava;

namespace {

constexpr int kSecondsPerMonth = 30 * kSecondsPerDay;
constexpr int kMonthsPerYear = 12;
constexpr double kMicrosecondsPerSecond = 1e6;

/// Toward zero. Times come from save files, so they can be anything.
int32_t truncated(double value) {
    using Limits = std::numeric_limits<int32_t>;
    // NaN is caught first, because std::clamp would pass it on to the cast, where it is undefined.
    // 1e12 becomes 2147483647, and -1.9 becomes -1.
    return std::isnan(value) ? 0 : static_cast<int32_t>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

void replaceFirst(std::string& format, std::string_view letters, std::string_view replacement) {
    size_t at = format.find(letters);
    // The "z" of a "%z" is an earlier replacement, not a pattern letter.
    while (at != std::string::npos && at > 0 && format.compare(at - 1, 2, "%z") == 0)
        at = format.find(letters, at + 1);
    if (at != std::string::npos)
        format.replace(at, letters.size(), replacement);
}

/// The pattern letter Z reads "+0900", but neither "+09:00" nor "Z". The letter X, which does, is missing on older
/// phones. They write "GMT+09:00", which is read as it stands.
std::string withPlainOffset(std::string date) {
    if (StringUtils::hasSuffix(date, "Z"))
        return date.replace(date.size() - 1, 1, "+0000");
    // In "10:00:00+09:00" the sign is at 8, the length is 14 and a colon stands at 11, so the
    // result is "10:00:00+0900". In "GMT+09:00" no digit comes before the sign, and the text
    // stays. The length is compared before date[sign + 3] is read, which keeps that index inside
    // the text.
    const std::size_t sign = date.find_last_of("+-");
    if (sign != std::string::npos && sign > 0 && std::isdigit(static_cast<unsigned char>(date[sign - 1])) &&
        sign + 6 == date.size() && date[sign + 3] == ':')
        date.erase(sign + 3, 1);
    return date;
}

} // namespace

double PlatformInterface::getCurrentTime() {
    return JavaObject::CallStaticDoubleMethod(kClass, "getCurrentTime", "()D");
}

double PlatformInterface::getSystemUptime() {
    return JavaObject::CallStaticDoubleMethod(kClass, "getSystemUptime", "()D");
}

std::string PlatformInterface::formatTime(const std::string& pattern, double time) {
    return askTwice([&] {
        AJavaStaticMethod method(kClass, "formatTime", "(Ljava/lang/String;D)Ljava/lang/String;");
        return method.callString(0, method.arg(pattern), time);
    });
}

std::string PlatformInterface::formatCurrentTime(const std::string& pattern) {
    return formatTime(pattern, getCurrentTime());
}

double PlatformInterface::dateFromString(const std::string& text, const std::string& pattern) {
    AJavaStaticMethod method(kClass, "dateFromString", "(Ljava/lang/String;Ljava/lang/String;)D");
    const bool hasOffset = StringUtils::hasSuffix(pattern, "Z");
    return method.callDouble(0, method.arg(hasOffset ? withPlainOffset(text) : text), method.arg(pattern));
}

int PlatformInterface::weekday() {
    return truncated(JavaObject::CallStaticDoubleMethod(kClass, "weekday", "()D"));
}

double PlatformInterface::dateOfLastSundayMidnight() {
    const double now = getCurrentTime();
    const std::vector<std::string> clock = StringUtils::split(formatTime("HH:mm:ss", now), ':');
    const auto piece = [&](size_t index) { return index < clock.size() ? StringUtils::parseInt(clock[index]) : 0; };
    // On a Wednesday, day 3, at 10:15:30 this takes off 259200 + 36930 = 296130 seconds. On a
    // Sunday only the time of day is taken off. A piece of the clock that is missing counts as 0.
    return now - (weekday() * kSecondsPerDay + piece(0) * kSecondsPerHour + piece(1) * kSecondsPerMinute + piece(2));
}

double PlatformInterface::timeSinceWeekStarted() {
    static double weekStart = 0;
    const double now = getCurrentTime();
    // The first call finds 0, which is far more than a week back, and so computes the start. The
    // absolute value also catches a clock that was set back by more than a week.
    if (std::abs(now - weekStart) > kSecondsPerWeek)
        weekStart = dateOfLastSundayMidnight();
    return now - weekStart;
}

DurationParts PlatformInterface::getBetweenDate(double a, double b) {
    return convertDurationToDate(std::abs(b - a));
}

DurationParts PlatformInterface::convertDurationToDate(double duration) {
    const int seconds = truncated(duration);
    // 35000000 seconds are 13 months and 1304000 seconds: 1 year, 1 month, 15 days, 2 hours, 13
    // minutes and 20 seconds. Each unit divides the larger ones evenly, so the remainders below
    // can be taken from the total.
    const int months = seconds / kSecondsPerMonth;
    DurationParts parts;
    parts.years = months / kMonthsPerYear;
    parts.months = months % kMonthsPerYear;
    parts.days = seconds % kSecondsPerMonth / kSecondsPerDay;
    parts.hours = seconds % kSecondsPerDay / kSecondsPerHour;
    parts.minutes = seconds % kSecondsPerHour / kSecondsPerMinute;
    parts.seconds = seconds % kSecondsPerMinute;
    return parts;
}

std::string convertNSFormatToCFormat(const std::string& pattern, int fraction) {
    // The table holds only a string_view of this text, so it needs a variable that lives as long
    // as the loop.
    const std::string fractionText = std::to_string(fraction);
    // In this order. "H" also meets the "%H" just made of "HH", which "%%I" then restores.
    const std::pair<std::string_view, std::string_view> replacements[] = {
        {"yyyy", "%Y"}, {"MM", "%m"},   {"dd", "%d"},  {"HH", "%H"}, {"H", "%I"},  {"%%I", "%H"},
        {"mm", "%M"},   {"ZZZZ", "%z"}, {"ZZZ", "%z"}, {"ZZ", "%z"}, {"Z", "%z"},  {"zzzz", "%z"},
        {"zzz", "%z"},  {"zz", "%z"},   {"z", "%z"},   {"ss", "%S"}, {"'T'", "T"}, {"SSSSSS", fractionText},
        {"e", "%u"}};

    std::string format = pattern;
    // Longer runs of a letter come before shorter ones, or "ZZ" would become "%zZ". From "ssZ" the
    // step for "Z" makes "ss%z", the one for "z" passes over it, and "ss" completes "%S%z".
    for (const auto& [letters, replacement] : replacements)
        replaceFirst(format, letters, replacement);
    return format;
}

void doubleToTimeval(TimeValue& record, double time) {
    record.seconds = truncated(time);
    // 12.25 becomes 12 seconds and 250000 microseconds.
    record.microseconds = truncated((time - record.seconds) * kMicrosecondsPerSecond);
}
