#pragma once

#include "base/GxLog.h"

#include <cstdarg>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

// Numbers and text convert as C does in the "C" locale, whatever the device's language.

/// For formats that stand in the code. Texts from data go through `gxFormatText`.
std::string gxFormat(const char* format, ...) GX_PRINTF(1);
std::string gxFormatList(const char* format, va_list arguments);

/// Parts the digits of a whole number: 1 000 000.
std::string gxGroupThousands(std::string digits, std::string_view separator);

/// The leading number of a text, else 0. Numbers out of range give the nearest one.
int gxToInt(const char* text);
long long gxToLongLong(const char* text);
double gxToDouble(const char* text);
/// "", "0" and "false" are false, everything else is true.
bool gxToBool(std::string_view text);

/// A value for a placeholder of `gxFormatText`.
struct GxTextArgument {
    enum class Kind { Text, Integer, Real };

    GxTextArgument(const char* value) : text(value ? value : "") {}
    GxTextArgument(const std::string& value) : text(value) {}
    GxTextArgument(std::string_view value) : text(value) {}
    template <class T, std::enable_if_t<std::is_arithmetic_v<T>, int> = 0>
    GxTextArgument(T value) : kind(std::is_integral_v<T> ? Kind::Integer : Kind::Real), number(value) {}

    Kind kind = Kind::Text;
    std::string_view text;
    long double number = 0;
};

std::string gxFillPlaceholders(std::string_view text, std::initializer_list<GxTextArgument> arguments);

/// Fills a text from the text table or from data: %s %@ %i %d %f (numbers also with width and precision, or
/// as %'i, with its thousands parted) and %%.
/// A placeholder without a fitting argument, and anything else, is printed as it stands.
template <class... Arguments>
std::string gxFormatText(std::string_view text, const Arguments&... arguments) {
    return gxFillPlaceholders(text, {GxTextArgument(arguments)...});
}

std::size_t gxCountCharacters(std::string_view utf8);
/// At most `maxBytes` of the text, cut between characters.
std::string gxCutText(std::string_view utf8, std::size_t maxBytes);
