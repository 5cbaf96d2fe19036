#pragma once

#include <benchmark/benchmark.h>
#include <chrono>
#include <string>
#include <vector>

/// A line of the table. Defining one in any source file of this folder adds it:
///
///     const Figure kLookUp("dictionary look-up", lookUpInDictionary, 1.5, lookUpInMap);
///     const Figure kLabel("label with a known text", showKnownText, std::chrono::microseconds(5));
///
/// Each function is called several times, and leaves no timer, action or scene behind.
struct Figure {
    using Function = void (*)(benchmark::State&);
    using Seconds = std::chrono::duration<double>;

    /// `ours` may take `maxRatio` times as long as `plain`.
    Figure(std::string name, Function ours, double maxRatio, Function plain);
    Figure(std::string name, Function ours, Seconds maxTime);

    static std::vector<const Figure*>& all();

    std::string name;
    Function ours;
    Function plain = nullptr;
    double limit; // A ratio; seconds when there is no plain loop.
};
