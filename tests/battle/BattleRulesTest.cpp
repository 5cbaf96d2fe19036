/*
 * Checks two battle formulas against worked values: the threshold for catching a monster and the
 * place of a fighter on the screen.
 */
#include "battle/BattleRules.h"

#include <gtest/gtest.h>

TEST(BattleRules, AWeakOrHurtMonsterIsEasierToCatch) {
    // At a score of 10000, full stamina gives 68 and none gives 204, three times as much. A ball
    // rate of 4 turns 68 into 272. A maximum stamina of 0 must not lead to a division.
    const struct {
        float score, maxStamina, stamina, ballRate, threshold;
    } cases[] = {
        {10000, 600, 600, 1, 68}, {10000, 600, 0, 1, 204}, {10000, 600, 600, 4, 272},
        {0, 600, 300, 1, 170},    {60000, 600, 600, 1, 1}, {10000, 0, 5, 1, BattleRules::kCertainCatch},
    };
    for (const auto& [score, maxStamina, stamina, ballRate, threshold] : cases)
        EXPECT_NEAR(BattleRules::catchThreshold(score, maxStamina, stamina, ballRate), threshold, 0.01);
}

TEST(BattleRules, FightersStandInTwoRows) {
    // The spacing changes at a width of 568: one unit less moves x from 198.8 to 236. Index 6
    // shares the place of index 3.
    const struct {
        Battle::Side side;
        std::size_t index;
        float width, x, y;
    } cases[] = {
        {Battle::kTeamA, 0, 568, 198.8f, 160}, {Battle::kTeamA, 0, 567, 236, 160},
        {Battle::kTeamA, 5, 568, 4.8f, 60},    {Battle::kTeamB, 1, 568, 385.2f, 110},
        {Battle::kTeamB, 3, 568, 423.2f, 160}, {Battle::kTeamB, 6, 568, 423.2f, 160},
    };
    for (const auto& [side, index, width, x, y] : cases) {
        const GxPoint place = BattleRules::placeOf(side, index, {width, 320});
        EXPECT_NEAR(place.x, x, 0.01) << index;
        EXPECT_EQ(place.y, y) << index;
    }
}
