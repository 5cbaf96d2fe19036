#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace tulvex {

/// A player's identifier has two forms: the text "01234567-89ab-cdef-8899-aabbccddeeff", and two 64-bit halves.
class GUIDParser {
public:
    using Bytes = std::array<std::uint8_t, 16>;

    /// Sets the halves. What isn't a hexadecimal digit counts as 0; "-" is skipped.
    void parse(const std::string& text);
    /// Sets the halves and the text.
    void parse(std::int64_t hi, std::int64_t lo);

    std::int64_t getHi() const { return hi_; }
    std::int64_t getLo() const { return lo_; }
    std::string getQvid() const { return qvid_; }

    static std::string qvidWithoutSeparator(std::string text);
    static void convertGUIDStringToBytes(const std::string& text, Bytes& bytes);
    static std::string bytesToGUIDString(const Bytes& bytes);
    // The most significant byte comes first.
    static std::int64_t bytesToLong(const Bytes& bytes, std::size_t offset);
    static void longToBytes(Bytes& bytes, std::int64_t value, std::size_t offset);
    static std::uint8_t hexPairToChar(char high, char low);
    static std::uint8_t hexDigitToChar(char digit);

private:
    std::int64_t hi_ = 0;
    std::int64_t lo_ = 0;
    std::string qvid_;
};

} // namespace tulvex
