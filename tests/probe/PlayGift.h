#pragma once

#include "base/GxText.h"

#include <functional>
#include <map>
#include <string>

class GxDictionary;

/// What the command `give NAME [ARGUMENT]` can hand out. Each subject registers its own:
///
///     const PlayGift coins("coins", [](int amount) { player().addCoins(amount); });
class PlayGift {
public:
    /// Gets the rest of the line. Throws std::invalid_argument when it can't give that.
    using Giver = std::function<void(const std::string&)>;

    PlayGift(const char* name, Giver give) { all().emplace(name, std::move(give)); }
    PlayGift(const char* name, const std::function<void(int)>& give)
        : PlayGift(name, [give](const std::string& number) { give(gxToInt(number.c_str())); }) {}
    PlayGift(const char* name, const std::function<void()>& give)
        : PlayGift(name, [give](const std::string&) { give(); }) {}

    static std::map<std::string, Giver>& all() {
        static std::map<std::string, Giver> byName;
        return byName;
    }
};

/// The command `spend`: false when the player is short. Throws std::invalid_argument for an unknown currency.
bool chargePlayer(const std::string& currency, int amount);

/// JSON with single quotes. Throws std::invalid_argument for anything else.
GxDictionary* parseJson(std::string json);
