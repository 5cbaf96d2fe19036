#pragma once

namespace tulvex {

/// Finds strangers to race against.
class MatchMaker {
public:
    void updateMyMatchMakingProperties();
};

} // namespace tulvex
