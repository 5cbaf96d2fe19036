#include "ext/StringUtils.h"

#include "base/GxArray.h"
#include "base/GxString.h"
#include "base/GxText.h"

#include <algorithm>

namespace {

constexpr std::string_view kBlanks = " \t\n\v\f\r";
constexpr std::size_t kMaxFormattedBytes = 4095;

constexpr std::pair<std::string_view, std::string_view> kXmlEntities[] = {
    {"&", "&amp;"}, {"'", "&apos;"}, {"\"", "&quot;"}, {">", "&gt;"}, {"<", "&lt;"}};

constexpr std::string_view kEmoji[] = {
    "\U0001F60D", "\U0001F50E", "\U0001F60B", "\U0001F369", "\U0001F60E", "\U0001F4B0", "\U0001F44D", "\u2B50\uFE0F",
    "\U0001F381", "\U0001F446", "\U0001F514", "\U0001F449", "\u2753",     "\U0001F3C1", "\U0001F632", "\U0001F697"};

// The C library's character classes would follow the device's language.
bool isLower(char byte) {
    return byte >= 'a' && byte <= 'z';
}

bool isUpper(char byte) {
    return byte >= 'A' && byte <= 'Z';
}

bool isAlphanumeric(char byte) {
    return isLower(byte) || isUpper(byte) || (byte >= '0' && byte <= '9');
}

template <class Change>
std::string mapBytes(std::string_view text, Change change) {
    std::string mapped(text);
    std::transform(mapped.begin(), mapped.end(), mapped.begin(), change);
    return mapped;
}

const char* startingAt(const std::string& text, int offset) {
    return offset >= 0 && static_cast<std::size_t>(offset) < text.size() ? text.c_str() + offset : "";
}

} // namespace

namespace StringUtils {

std::int32_t hashCode(std::string_view text) {
    std::uint32_t hash = 0;
    for (const unsigned char byte : text)
        hash = hash * 31 + byte;
    return static_cast<std::int32_t>(hash);
}

bool hasPrefix(std::string_view text, std::string_view prefix) {
    return text.substr(0, prefix.size()) == prefix;
}

bool hasSuffix(std::string_view text, std::string_view suffix) {
    return text.size() >= suffix.size() && text.substr(text.size() - suffix.size()) == suffix;
}

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (std::size_t end = text.find(separator); end != text.npos; end = text.find(separator)) {
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + 1);
    }
    pieces.emplace_back(text);
    return pieces;
}

void split(std::string_view text, char separator, std::vector<std::string>& pieces) {
    pieces = split(text, separator);
}

void split(std::string_view text, char separator, GxArray* pieces) {
    std::vector<std::string> texts = split(text, separator);
    if (texts.back().empty())
        texts.pop_back();
    pieces->removeAllObjects();
    for (std::string& piece : texts)
        pieces->addObject(GxPointer<GxString>::adopt(new GxString(std::move(piece))));
}

void splitToIntegers(std::string_view text, char separator, std::vector<int>& numbers) {
    numbers.clear();
    for (const std::string& piece : split(text, separator))
        numbers.push_back(parseInt(piece));
}

std::string join(const std::vector<std::string>& pieces, char separator) {
    std::string text;
    for (const std::string& piece : pieces) {
        if (&piece != &pieces.front())
            text += separator;
        text += piece;
    }
    return text;
}

int parseInt(const std::string& text, int offset) {
    return gxToInt(startingAt(text, offset));
}

double parseDouble(const std::string& text, int offset) {
    return gxToDouble(startingAt(text, offset));
}

std::string truncateUtf8(std::string_view text, unsigned maxCharacters) {
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool startsCharacter = (text[i] & 0xC0) != 0x80;
        if (startsCharacter && maxCharacters-- == 0)
            return std::string(text.substr(0, i));
    }
    return std::string(text);
}

std::string getFirstUpperLetter(std::string_view text) {
    return toUpperCase(text.substr(0, 1));
}

std::string toAlphanumericString(std::string_view text) {
    return mapBytes(text, [](char byte) { return isAlphanumeric(byte) ? byte : '.'; });
}

std::string toLowerCase(std::string_view text) {
    return mapBytes(text, [](char byte) { return isUpper(byte) ? byte - 'A' + 'a' : byte; });
}

std::string toUpperCase(std::string_view text) {
    return mapBytes(text, [](char byte) { return isLower(byte) ? byte - 'a' + 'A' : byte; });
}

std::string ltrim(std::string_view text) {
    return std::string(text.substr(std::min(text.find_first_not_of(kBlanks), text.size())));
}

std::string rtrim(std::string_view text) {
    return std::string(text.substr(0, text.find_last_not_of(kBlanks) + 1));
}

std::string trim(std::string_view text) {
    return ltrim(rtrim(text));
}

bool replace(std::string& text, std::string_view pattern, std::string_view replacement) {
    if (pattern.empty() || text.find(pattern) == text.npos)
        return false;
    std::string result;
    std::size_t copied = 0;
    for (std::size_t found = text.find(pattern); found != text.npos; found = text.find(pattern, copied)) {
        result.append(text, copied, found - copied).append(replacement);
        copied = found + pattern.size();
    }
    text = std::move(result.append(text, copied));
    return true;
}

void replace_all(std::string& text, std::string_view pattern, std::string_view replacement) {
    replace(text, pattern, replacement);
}

std::string format(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::string text = gxFormatList(format, arguments);
    va_end(arguments);
    return text.size() > kMaxFormattedBytes ? gxCutText(text, kMaxFormattedBytes) : text;
}

std::string format1arg(std::string_view pattern, std::string_view value) {
    std::string text(pattern);
    for (const std::string_view placeholder : {"%s", "%@"}) {
        if (const std::size_t found = text.find(placeholder); found != text.npos)
            return text.replace(found, placeholder.size(), value);
    }
    return text;
}

std::string escape_xml(std::string text) {
    for (const auto& [character, entity] : kXmlEntities)
        replace_all(text, character, entity);
    return text;
}

// "&amp;" goes first, so a text that was escaped twice comes out plain.
std::string unescape_xml(std::string text) {
    for (const auto& [character, entity] : kXmlEntities)
        replace_all(text, entity, character);
    return text;
}

std::string extractFileName(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

std::string extractFileDir(std::string_view path) {
    return std::string(path.substr(0, path.rfind('/') + 1));
}

std::string removeEmoji(std::string text) {
    for (const std::string_view emoji : kEmoji)
        replace_all(text, emoji, "");
    return text;
}

} // namespace StringUtils

std::string basename(const std::string& path) {
    return StringUtils::extractFileName(path);
}
