/*
 * Finds a player's tier by walking a table of lower bounds from the highest down and taking the
 * first that the amount exceeds.
 */
#pragma once

#include <climits>

/// How much real money a player has spent, as support mails and analytics name it.
struct SpendingTier {
    int above;
    const char* letter;
    const char* group;
};

inline const SpendingTier& spendingTierOf(int dollarSpent) {
    // Has to stay in falling order, or a low bound would catch the large amounts. The bounds
    // themselves don't belong to their tier: 101 is "E", 100 is "D", and 1 or less is "A".
    static constexpr SpendingTier kPayingTiers[] = {{1000, "F", "High paying (>1000)"},
                                                    {100, "E", "High paying (>100)"},
                                                    {50, "D", "Mid paying (>50)"},
                                                    {10, "C", "Mid paying (>10)"},
                                                    {1, "B", "Low paying (>1)"}};
    static constexpr SpendingTier kNonPaying{INT_MIN, "A", "Non paying"};
    for (const SpendingTier& tier : kPayingTiers) {
        if (dollarSpent > tier.above)
            return tier;
    }
    return kNonPaying;
}
