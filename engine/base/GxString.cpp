#include "base/GxString.h"

#include "base/GxText.h"

#include <cstring>
#include <endian.h>

namespace {

constexpr std::uint64_t kEachByte = 0x0101010101010101;

/// The millionths of a text that ends in "d.dddddd", as every double that a record stores does; negative for any other
/// text. The last eight characters are checked and added up side by side in one word.
std::int64_t readMillionths(const std::string& text) {
    constexpr std::size_t kLongest = 16; // Fifteen digits are exact as a double.
    std::uint64_t word = 0;
    if (text.size() < sizeof word || text.size() > kLongest)
        return -1;
    const std::size_t tail = text.size() - sizeof word;
    if (text[tail + 1] != '.')
        return -1;
    std::memcpy(&word, text.data() + tail, sizeof word);
    word = le64toh(word) ^ kEachByte * '0';
    word = (word & ~0xFFFFull) | (word & 0xFF) << 8; // The first digit takes the place of the point.
    if ((word | (word + kEachByte * 6)) & kEachByte * 0xF0)
        return -1;
    word = (word * 10 + (word >> 8)) & 0x00FF00FF00FF00FF;
    word = (word * 100 + (word >> 16)) & 0x0000FFFF0000FFFF;
    word = (word * 10000 + (word >> 32)) & 0xFFFFFFFF;

    std::int64_t tens = 0;
    for (std::size_t i = 0; i < tail; ++i) {
        if (text[i] < '0' || text[i] > '9')
            return -1;
        tens = tens * 10 + (text[i] - '0');
    }
    return tens * 10'000'000 + word;
}

} // namespace

GxString* GxString::create(std::string text) {
    return gxAutorelease(new GxString(std::move(text)));
}

int GxString::intValue() const {
    return gxToInt(getCString());
}

float GxString::floatValue() const {
    return static_cast<float>(doubleValue());
}

double GxString::doubleValue() const {
    const std::int64_t millionths = readMillionths(text_);
    return millionths >= 0 ? millionths / 1e6 : gxToDouble(getCString());
}

bool GxString::boolValue() const {
    return gxToBool(text_);
}

GxString* GxString::copy() const {
    return new GxString(text_);
}
