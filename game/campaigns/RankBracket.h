#pragma once

#include "ext/RHDict.h"

#include <string>
#include <vector>

/// The ranks that share a prize.
struct RankBracket {
    /// In the order of the campaign's dictionary. A key that isn't "first:last" is left out.
    static std::vector<RankBracket> allOf(const RHDict& campaign);

    bool holds(int rank) const { return first <= rank && rank <= last; }

    std::string key;
    int first;
    int last;
    RHDict reward;
};
