#pragma once

#include "base/GxLog.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class GxArray;

/// Functions over bytes; letters, digits and blanks are those of ASCII. Any thread may call them.
namespace StringUtils {

/// The same as Java's `String.hashCode` for ASCII.
std::int32_t hashCode(std::string_view text);
bool hasPrefix(std::string_view text, std::string_view prefix);
bool hasSuffix(std::string_view text, std::string_view suffix);

// Empty pieces stay, so "" is one piece. Only the form for engine arrays drops an empty last piece.
std::vector<std::string> split(std::string_view text, char separator);
void split(std::string_view text, char separator, std::vector<std::string>& pieces);
void split(std::string_view text, char separator, GxArray* pieces);
void splitToIntegers(std::string_view text, char separator, std::vector<int>& numbers);
std::string join(const std::vector<std::string>& pieces, char separator);

// The number that begins at the offset, else 0.
int parseInt(const std::string& text, int offset = 0);
double parseDouble(const std::string& text, int offset = 0);

std::string truncateUtf8(std::string_view text, unsigned maxCharacters);
std::string getFirstUpperLetter(std::string_view text);
/// Every byte that is no letter or digit becomes ".".
std::string toAlphanumericString(std::string_view text);
std::string toLowerCase(std::string_view text);
std::string toUpperCase(std::string_view text);
std::string ltrim(std::string_view text);
std::string rtrim(std::string_view text);
std::string trim(std::string_view text);

/// Replaces every occurrence; true when there was one.
bool replace(std::string& text, std::string_view pattern, std::string_view replacement);
void replace_all(std::string& text, std::string_view pattern, std::string_view replacement);
/// At most 4095 bytes. For formats that stand in the code: texts from data go through `gxFormatText`.
std::string format(const char* format, ...) GX_PRINTF(1);
/// Fills the first "%s" or, when there is none, the first "%@".
std::string format1arg(std::string_view pattern, std::string_view value);
std::string escape_xml(std::string text);
std::string unescape_xml(std::string text);

std::string extractFileName(std::string_view path);
/// Up to and including the last "/".
std::string extractFileDir(std::string_view path);
/// Removes the emoji that the game's own texts use, and no others.
std::string removeEmoji(std::string text);

/// Fractions get six significant digits: "2.5", "3", "1e+06".
template <class T>
std::string to_string(T value) {
    if constexpr (std::is_integral_v<T>)
        return std::to_string(value);
    else
        return format("%g", static_cast<double>(value));
}

} // namespace StringUtils

/// What follows the last "/".
std::string basename(const std::string& path);
