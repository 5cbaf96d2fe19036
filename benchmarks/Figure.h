#pragma once

#include <benchmark/benchmark.h>
#include <chrono>
#include <functional>
#include <string>
#include <vector>

/// A line of the table. Defining one in any source file of this folder adds it:
///
///     const Figure kLookUp("dictionary look-up", lookUpInDictionary, 1.5, lookUpInMap);
///     const Figure kLabel("label with a known text", showKnownText, std::chrono::microseconds(5));
///     const Figure kAlbum("memory of the album", weighAlbum, Figure::Megabytes{20});
///
/// Each function is called several times, and leaves no timer, action or scene behind.
struct Figure {
    using Function = void (*)(benchmark::State&);
    using Seconds = std::chrono::duration<double>;
    struct Megabytes {
        double count;
    };
    /// Called once. Answers what its subject has added to `residentMemory`.
    using Scales = Megabytes (*)();
    /// Called once. Answers how many engine objects its subject has left behind.
    using Census = long (*)();

    /// `ours` may take `maxRatio` times as long as `plain`.
    Figure(std::string name, Function ours, double maxRatio, Function plain);
    Figure(std::string name, Function ours, Seconds maxTime);
    Figure(std::string name, Scales weigh, Megabytes maxMemory);
    Figure(std::string name, Census countObjects, long maxObjects);

    /// Of this process, textures included where the driver draws in software.
    static Megabytes residentMemory();
    static std::vector<const Figure*>& all();

    std::string name;
    Function ours = nullptr;
    Function plain = nullptr;
    /// For a figure that is no time.
    std::function<double()> measureOnce;
    const char* amountFormat = nullptr;
    double limit; // A ratio; without a plain loop, seconds or an amount.
};
