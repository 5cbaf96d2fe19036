#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>

class Player;

/// A number that the command `value` can ask for. Each subject registers its own, and so may a test screen:
///
///     const PlayValue taps("taps", [] { return tapCount; });
class PlayValue {
public:
    /// A reader throws std::invalid_argument when there is nothing to read yet.
    using Reader = std::function<double()>;

    PlayValue(const char* name, Reader read) { all().emplace(name, std::move(read)); }

    static std::map<std::string, Reader>& all() {
        static std::map<std::string, Reader> byName;
        return byName;
    }
};

/// For values and gifts, which may be asked for before the game has the thing.
template <class Thing>
Thing& existing(Thing* thing) {
    if (!thing)
        throw std::invalid_argument("the game has no such thing yet");
    return *thing;
}

Player& player();
