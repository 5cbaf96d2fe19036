#pragma once

#include "base/GxGeometry.h"
#include "base/GxText.h"

#include <functional>
#include <map>
#include <string>

/// Somebody whom the command `let NAME play SECONDS` hands the device to. He is asked for one move after the other,
/// and answers with lines of a play script, which must let time pass.
class PlayHand {
public:
    using Mover = std::function<std::string()>;

    PlayHand(const char* name, Mover move) { all().emplace(name, std::move(move)); }

    static std::map<std::string, Mover>& all() {
        static std::map<std::string, Mover> byName;
        return byName;
    }

    /// As a script writes it.
    static std::string place(GxPoint point) { return gxFormat("%.0f,%.0f", point.x, point.y); }
};
