/*
 * Converts between numbers and text, fills placeholders and cuts UTF-8, all independent of the
 * device's language. Reading a number first tries a short loop over plain digits and leaves signs,
 * blanks, exponents and long numbers to the C library. Printing goes through `gxFormatList`, which
 * the placeholder code uses too, once it has parsed a placeholder itself and found an argument
 * that fits.
 */
#include "base/GxText.h"

#include <algorithm>
#include <climits>
#include <clocale>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <limits>
#include <optional>

namespace {

/// The Java machine switches the process to the device's locale.
locale_t plainLocale() {
    // Made once at the first call and kept for good.
    static const locale_t locale = newlocale(LC_ALL_MASK, "C", nullptr);
    return locale;
}

/// Appends the digits at `text` to `number`, and returns where they end. The caller checks that they weren't too many.
const char* readDigits(const char* text, std::uint64_t& number) {
    // A character below '0' wraps round to a huge unsigned value, so the one comparison covers
    // both ends, and the closing zero stops the loop.
    for (unsigned digit; (digit = *text - '0') <= 9; ++text)
        number = number * 10 + digit;
    return text;
}

/// False unless the text begins with digits, and with so few that they fit the type whatever they are.
template <class Number>
bool readPlainNumber(const char* text, std::uint64_t& number) {
    // The limit is 9 digits for int and 18 for long long. 999999999 passes; 1000000000 would fit
    // an int, yet takes the slow way.
    const char* end = readDigits(text, number);
    return end != text && end - text <= std::numeric_limits<Number>::digits10;
}

// In UTF-8 the bytes after the first of a character have the form 10xxxxxx.
bool continuesCharacter(char byte) {
    return (byte & 0xC0) == 0x80;
}

// `length` counts from behind the "%" and includes the letter. A precision of -1 is what printf
// takes for none given, so %f then prints six decimals.
struct Placeholder {
    std::size_t length = 0;
    bool groupsThousands = false;
    bool padsWithZeros = false;
    int width = 0;
    int precision = -1;
    char letter = 0;
};

/// Reads what follows a "%". Width and precision have two digits at most, so that no text can ask for much memory.
Placeholder readPlaceholder(std::string_view text) {
    Placeholder result;
    std::size_t& at = result.length;
    const auto peek = [&] { return at < text.size() ? text[at] : '\0'; };
    const auto readNumber = [&] {
        int number = 0;
        for (int digits = 0; digits < 2 && peek() >= '0' && peek() <= '9'; ++digits)
            number = number * 10 + (text[at++] - '0');
        return number;
    };
    result.groupsThousands = peek() == '\'';
    at += result.groupsThousands;
    // Only looked at here. `readNumber` then takes the zero as the first of its two digits: "05"
    // gives width 5.
    result.padsWithZeros = peek() == '0';
    result.width = readNumber();
    if (peek() == '.') {
        ++at;
        result.precision = readNumber();
    }
    // At the end of the text the letter is 0, which fits no argument, so a `length` that reaches
    // beyond the text is never used.
    result.letter = peek();
    ++at;
    return result;
}

// Nothing when letter and argument don't fit. Text is inserted without regard to width; a number
// also fits %s and %@.
std::optional<std::string> fill(const Placeholder& place, const GxTextArgument& argument) {
    using Kind = GxTextArgument::Kind;
    const bool wantsText = place.letter == 's' || place.letter == '@';
    if (argument.kind == Kind::Text)
        return wantsText ? std::optional(std::string(argument.text)) : std::nullopt;
    if (place.letter == 'f' || (wantsText && argument.kind == Kind::Real))
        return gxFormat(place.padsWithZeros ? "%0*.*Lf" : "%*.*Lf", place.width, place.precision, argument.number);
    if (place.letter != 'd' && place.letter != 'i' && !wantsText)
        return std::nullopt;
    // Truncated first, as the format alone would round 2.7 to 3. Adding 0 turns the -0 that is
    // left of -0.5 into 0, so no "-0" is printed.
    const std::string digits =
        gxFormat(place.padsWithZeros ? "%0*.0Lf" : "%*.0Lf", place.width, std::trunc(argument.number) + 0);
    return place.groupsThousands ? gxGroupThousands(digits, "\u00a0") : digits;
}

} // namespace

std::string gxFormat(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::string text = gxFormatList(format, arguments);
    va_end(arguments);
    return text;
}

std::string gxFormatList(const char* format, va_list arguments) {
    // This switches the calling thread only, and the former locale must be back in place before
    // returning.
    const locale_t before = uselocale(plainLocale());
    va_list again;
    // The first pass uses up `arguments`, so a second one needs its own copy.
    va_copy(again, arguments);
    char buffer[256];
    // A failed conversion returns a negative number, which becomes an empty text here.
    const std::size_t length = std::max(std::vsnprintf(buffer, sizeof buffer, format, arguments), 0);
    std::string text(buffer, std::min(length, sizeof buffer - 1));
    // Longer than the 255 characters the buffer can take, so it is printed again at full size.
    if (length > text.size()) {
        text.resize(length);
        std::vsnprintf(text.data(), length + 1, format, again);
    }
    va_end(again);
    uselocale(before);
    return text;
}

std::string gxGroupThousands(std::string digits, std::string_view separator) {
    constexpr std::size_t kGroup = 3;
    const std::size_t sign = !digits.empty() && digits.front() == '-';
    // Goes from the back, so an insertion doesn't shift the places still to come. The sign is no
    // digit: "-1234567" is parted before "567" and "234", while "-123" stays whole.
    for (std::size_t groupEnd = digits.size(); groupEnd > kGroup + sign; groupEnd -= kGroup)
        digits.insert(groupEnd - kGroup, separator);
    return digits;
}

// Nearly all stored numbers are plain digits. For those the C library takes several times as long as the dictionary
// look-up that found them.

int gxToInt(const char* text) {
    std::uint64_t number = 0;
    if (readPlainNumber<int>(text, number))
        return static_cast<int>(number);
    // The library stops at the limits of long long, and the clamp then brings the result into the
    // range of int.
    return static_cast<int>(std::clamp<long long>(gxToLongLong(text), INT_MIN, INT_MAX));
}

long long gxToLongLong(const char* text) {
    std::uint64_t number = 0;
    if (readPlainNumber<long long>(text, number))
        return static_cast<long long>(number);
    return strtoll_l(text, nullptr, 10, plainLocale());
}

double gxToDouble(const char* text) {
    static constexpr double kPowersOfTen[] = {1,   1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,
                                              1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15, 1e16, 1e17};
    constexpr std::uint64_t kLargestExact = 1ull << 53; // Up to here the one division rounds correctly.
    std::uint64_t digits = 0;
    const char* point = readDigits(text, digits);
    const char* fraction = point + (*point == '.');
    const char* end = readDigits(fraction, digits);
    // At most 18 characters keep the sum from overflowing and the divisor inside the table.
    // "12.34" gives 1234 with two digits behind the point, so 1234 / 100. A sign or an exponent
    // leaves `*end` set and goes to the library.
    if (*end || static_cast<std::size_t>(end - text) > std::size(kPowersOfTen) || digits > kLargestExact)
        return strtod_l(text, nullptr, plainLocale());
    return static_cast<long long>(digits) / kPowersOfTen[end - fraction];
}

bool gxToBool(std::string_view text) {
    return !text.empty() && text != "0" && text != "false";
}

std::string gxFillPlaceholders(std::string_view text, std::initializer_list<GxTextArgument> arguments) {
    std::string result;
    const GxTextArgument* next = arguments.begin();
    for (std::size_t percent; (percent = text.find('%')) != text.npos;) {
        result += text.substr(0, percent);
        text.remove_prefix(percent + 1);
        const Placeholder place = readPlaceholder(text);
        // An argument is used up only when it fits. Otherwise the "%" is printed, reading goes on
        // right behind it, and the argument waits for the next placeholder: "%x %d" with 7 gives
        // "%x 7".
        if (const auto filled = next == arguments.end() ? std::nullopt : fill(place, *next)) {
            result += *filled;
            text.remove_prefix(place.length);
            ++next;
            continue;
        }
        result += '%';
        // The second "%" of "%%" goes, so it prints as one.
        if (!text.empty() && text.front() == '%')
            text.remove_prefix(1);
    }
    return result += text;
}

std::size_t gxCountCharacters(std::string_view utf8) {
    return utf8.size() - std::count_if(utf8.begin(), utf8.end(), continuesCharacter);
}

std::string gxCutText(std::string_view utf8, std::size_t maxBytes) {
    // Steps back while the first byte left out continues a character. Cutting "é", which has two
    // bytes, to one byte therefore gives an empty text.
    while (maxBytes > 0 && maxBytes < utf8.size() && continuesCharacter(utf8[maxBytes]))
        --maxBytes;
    return std::string(utf8.substr(0, maxBytes));
}
