#pragma once

#include <functional>
#include <map>
#include <string>

/// A number that the command `value` can ask for. The game's are in GameValues.cpp; a test screen may add its own:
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

/// The command `give`. Throws std::invalid_argument for an unknown gift, or without a player.
void givePlayer(const std::string& what, const std::string& argument);
/// The command `spend`: false when the player is short. Throws like `givePlayer`.
bool chargePlayer(const std::string& currency, int amount);
