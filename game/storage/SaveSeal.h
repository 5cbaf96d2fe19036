#pragma once

#include <string>
#include <string_view>

/// A comment behind a saved property list, with the sum of the bytes before it. It tells a file that is as the game
/// wrote it from one that reads and yet was damaged.
namespace SaveSeal {

enum State {
    kNone, // Written by an older version, by the makers, or by another program.
    kWhole,
    kBroken,
};

std::string seal(std::string xml);
State stateOf(std::string_view file);

} // namespace SaveSeal
