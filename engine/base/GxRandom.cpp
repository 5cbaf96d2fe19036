/*
 * Steps a 48-bit state and derives whole numbers and fractions from its upper bits.
 */
#include "base/GxRandom.h"

namespace {

// The constants of POSIX's 48-bit generator.
constexpr std::uint64_t kMultiplier = 0x5DEECE66D;
constexpr std::uint64_t kIncrement = 0xB;
constexpr std::uint64_t kSeedSuffix = 0x330E;
constexpr std::uint64_t kStateMask = (std::uint64_t{1} << 48) - 1;

// The same state that seed 0 gives, so unseeded runs repeat.
std::uint64_t state = kSeedSuffix;
bool pinned = false;

} // namespace

std::uint32_t gxRandom() {
    // Overflow in 64 bits is harmless, since only the low 48 are kept.
    state = (state * kMultiplier + kIncrement) & kStateMask;
    return static_cast<std::uint32_t>(state >> 17);
}

std::size_t gxRandomBelow(std::size_t count) {
    return count ? gxRandom() % count : 0;
}

float gxRandomFraction() {
    return static_cast<float>(gxRandom()) / 0x1p31f;
}

float gxRandomAround(float reach) {
    return (2 * gxRandomFraction() - 1) * reach;
}

void gxSeedRandom(long seed) {
    if (!pinned)
        state = std::uint64_t{static_cast<std::uint32_t>(seed)} << 16 | kSeedSuffix;
}

void gxPinRandomSeed(long seed) {
    // Lifted first, or gxSeedRandom would ignore a second pin.
    pinned = false;
    gxSeedRandom(seed);
    pinned = true;
}
