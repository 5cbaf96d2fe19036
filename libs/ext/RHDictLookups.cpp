#include "ext/RHDict.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"

#include <cstdio>

namespace {

/// With its offset a date is the same moment for every player, and wherever he flies. Without one it is in UTC.
constexpr const char* kStartDatePattern = "yyyy-MM-dd HH:mmZ";
constexpr std::string_view kStartDateKey = "startDate";
// Parsing a date crosses into Java, so a record remembers the text that was parsed last, and the result.
constexpr std::string_view kParsedTextKey = "_cached_sd";
constexpr std::string_view kParsedTimeKey = "_cached_sdv";

std::uint8_t lowByte(int value) {
    return static_cast<std::uint8_t>(value);
}

GxColor4B colorFromText(const GxString& text) {
    int red = 0, green = 0, blue = 0, alpha = 0;
    std::sscanf(text.getCString(), "%d,%d,%d,%d", &red, &green, &blue, &alpha);
    return {lowByte(red), lowByte(green), lowByte(blue), lowByte(alpha)};
}

} // namespace

std::string RHDict::getLocalizedString(std::string_view key) const {
    const std::string twin = GxLocalizedKey(key);
    if (!hasObject(twin))
        return getString(key);
    const std::string reference = getString(twin);
    const std::string translation = GxLocalize(reference);
    return translation == reference ? getString(key) : translation;
}

std::string RHDict::getLocalizedReference(std::string_view key) const {
    return getString(twinOrPlainKey(key));
}

GxArray* RHDict::getLocalizedArray(std::string_view key) const {
    return getArray(twinOrPlainKey(key));
}

RHArray RHDict::getLocalizedArrayEx(std::string_view key) const {
    return getLocalizedArray(key);
}

GxDictionary* RHDict::getLocalizedDictionary(std::string_view key) const {
    return getDictionary(twinOrPlainKey(key));
}

std::string RHDict::twinOrPlainKey(std::string_view key) const {
    const std::string twin = GxLocalizedKey(key);
    return hasObject(twin) ? twin : std::string(key);
}

double RHDict::getStartDate() const {
    const GxString* start = findText(kStartDateKey);
    if (!start)
        return 0;
    const double parsedTime = getDouble(kParsedTimeKey);
    const GxString* parsedText = findText(kParsedTextKey);
    if (parsedTime != 0 && parsedText && parsedText->getText() == start->getText())
        return parsedTime;
    return getDateImpl(start->getText());
}

void RHDict::setStartDate(double seconds) const {
    std::string date = PlatformInterface::formatTime(kStartDatePattern, seconds);
    if (!date.empty())
        date.insert(date.size() - 2, 1, ':'); // "+09:00" is the form that every version reads.
    setString(kStartDateKey, date);
}

double RHDict::getDateImpl(const std::string& text) const {
    if (text.find('.') != std::string::npos)
        return gxToDouble(text.c_str());
    // Seconds, and blanks behind them, don't count.
    const std::size_t end = text.find_first_not_of("0123456789", text.find(':') + 1);
    const std::size_t offset = text.find_first_of("+-Z", end);
    const std::string offsetText = offset == std::string::npos ? "Z" : StringUtils::rtrim(text.substr(offset));
    const double time = PlatformInterface::dateFromString(text.substr(0, end) + offsetText, kStartDatePattern);
    setString(kParsedTextKey, text);
    setDouble(kParsedTimeKey, time);
    return time;
}

GxColor3B RHDict::getColor3B(std::string_view key, GxColor3B fallback) const {
    const GxString* text = findText(key);
    return text ? colorFromText(*text).rgb() : fallback;
}

GxColor4B RHDict::getColor4B(std::string_view key, GxColor4B fallback) const {
    const GxString* text = findText(key);
    return text ? colorFromText(*text) : fallback;
}

GxColor4F RHDict::readAsColor4F() const {
    const auto fraction = [this](std::string_view key) { return static_cast<float>(getDouble(key) / 255.0); };
    return {fraction("Red"), fraction("Green"), fraction("Blue"), 1};
}

GxColor3B RHDict::readAsRGB() const {
    return {lowByte(getInt("Red")), lowByte(getInt("Green")), lowByte(getInt("Blue"))};
}

std::string RHDict::getCarKey(int index) {
    return "Car" + std::to_string(index);
}

GxDictionary* RHDict::getWorkerDictionary(int index) const {
    GxDictionary* model = getArrayEx("WorkerModel").getDictionaryAt(index);
    return model ? model : create();
}

bool RHDict::isOffer() const {
    const std::string name = getString("name");
    return name == "Offer" || name == "offer";
}
