#pragma once

#include "ext/RHArray.h"

#include <optional>
#include <vector>

/// The rules of the album's rows, counted from 1. A row has five objectives: to build all its models, to bring them to
/// stage kit 2, 3 and 4, and to build 300 of each. Its level is the highest one reached.
class CollectionRows {
public:
    static constexpr int kTopLevel = 5;

    struct Reward {
        int amount = 0;
        bool isCash = true;
    };

    /// Reads the catalogue, and judges the rows as they stand now.
    CollectionRows();

    /// How many rows the models fill.
    int getCount() const;
    int getSize(int row) const;
    bool hasTitle(int row) const;
    std::string getTitle(int row) const;

    int getLevel(int row) const;
    /// The level whose reward was paid last.
    int getRewardedLevel(int row) const;
    bool isRewardWaiting(int row) const { return getLevel(row) > getRewardedLevel(row); }
    /// The objective that leads on from that level, and what it promises.
    static std::string getObjectiveString(int level);
    /// What waits to be collected, or else is promised for the next objective.
    Reward getReward(int row) const;
    /// Pays for the row's present level, not for those that it skipped. Nothing when no reward is due.
    std::optional<Reward> collectReward(int row) const;

private:
    void checkLevelOfCompletitionForEachLine();

    RHArray definitions_;
    RHArray saved_;
    std::vector<int> levels_;
};
