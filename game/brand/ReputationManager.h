#pragma once

#include <string>

/// The brand's fans, and how they spread over the world map.
class ReputationManager {
public:
    static ReputationManager* get();

    /// Groups by threes from the right: "1234567" gives "1 234 567".
    static std::string returnAmericanString(std::string digits);
};
