#pragma once

#include <cstddef>
#include <cstdint>

// The one source of chance: the sequence of `lrand48`, with a state of its own that no library can disturb.
// Main thread only.

/// From 0 to 2^31 - 1.
std::uint32_t gxRandom();
/// `gxRandom() % count`; 0 for a count of 0.
std::size_t gxRandomBelow(std::size_t count);
/// `gxRandom() / 2^31` in single precision, which can round up to exactly 1.
float gxRandomFraction();
/// From `-reach` to `reach`.
float gxRandomAround(float reach);

void gxSeedRandom(long seed);
/// Seeds, and makes later `gxSeedRandom` calls do nothing: for runs that must repeat.
void gxPinRandomSeed(long seed);
