#pragma once

#include "storage/ManagerInterface.h"

#include <string>

/// The brand's fans, and how they spread over the world map.
class ReputationManager : public ManagerInterface {
public:
    static ReputationManager* get();

    void saveData() override;
    void loadData() override;

    /// Groups by threes from the right: "1234567" gives "1 234 567".
    static std::string returnAmericanString(std::string digits);
    void increaseReputation(int amount);
};
