#pragma once

#include <string>

class RHDict;

/// A saved game as the questions about it show it: which of two factories is which.
struct SavedFactory {
    int level = 0;
    int cash = 0;
    /// When it was last played.
    double savedAt = 0;

    /// Call it when a game has been loaded, and its last time of play is still the one before this run.
    static void noteStart();
    static SavedFactory ofThisDevice();
    static SavedFactory of(const RHDict& mainSave);

    /// Fills a text such as "In the cloud: level %i, %s, %i &CH&".
    std::string describe(const char* textKey) const;
};
