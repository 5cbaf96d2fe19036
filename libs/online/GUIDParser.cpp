#include "online/GUIDParser.h"

#include "base/GxText.h"

#include <algorithm>
#include <charconv>

namespace tulvex {
namespace {

constexpr std::size_t kHalf = sizeof(std::int64_t);

} // namespace

void GUIDParser::parse(const std::string& text) {
    Bytes bytes;
    convertGUIDStringToBytes(text, bytes);
    hi_ = bytesToLong(bytes, 0);
    lo_ = bytesToLong(bytes, kHalf);
}

void GUIDParser::parse(std::int64_t hi, std::int64_t lo) {
    hi_ = hi;
    lo_ = lo;
    Bytes bytes;
    longToBytes(bytes, hi, 0);
    longToBytes(bytes, lo, kHalf);
    qvid_ = bytesToGUIDString(bytes);
}

std::string GUIDParser::qvidWithoutSeparator(std::string text) {
    text.erase(std::remove(text.begin(), text.end(), '-'), text.end());
    return text;
}

void GUIDParser::convertGUIDStringToBytes(const std::string& text, Bytes& bytes) {
    const std::string digits = qvidWithoutSeparator(text);
    bytes = {};
    for (std::size_t index = 0; index < std::min(bytes.size(), digits.size() / 2); ++index)
        bytes[index] = hexPairToChar(digits[2 * index], digits[2 * index + 1]);
}

std::string GUIDParser::bytesToGUIDString(const Bytes& bytes) {
    std::string text;
    for (std::size_t index = 0; index < bytes.size(); ++index) {
        const bool beginsGroup = index == 4 || index == 6 || index == 8 || index == 10;
        text += gxFormat("%s%02x", beginsGroup ? "-" : "", bytes[index]);
    }
    return text;
}

std::int64_t GUIDParser::bytesToLong(const Bytes& bytes, std::size_t offset) {
    std::uint64_t value = 0;
    for (std::size_t index = 0; index < kHalf; ++index)
        value = value << 8 | bytes.at(offset + index);
    return static_cast<std::int64_t>(value);
}

void GUIDParser::longToBytes(Bytes& bytes, std::int64_t value, std::size_t offset) {
    for (std::size_t index = 0; index < kHalf; ++index)
        bytes.at(offset + index) = static_cast<std::uint8_t>(static_cast<std::uint64_t>(value) >> 8 * (7 - index));
}

std::uint8_t GUIDParser::hexPairToChar(char high, char low) {
    return static_cast<std::uint8_t>(hexDigitToChar(high) << 4 | hexDigitToChar(low));
}

std::uint8_t GUIDParser::hexDigitToChar(char digit) {
    std::uint8_t value = 0;
    std::from_chars(&digit, &digit + 1, value, 16);
    return value;
}

} // namespace tulvex
