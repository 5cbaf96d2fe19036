#pragma once

#include "battle/Battle.h"

/// What the parts of a battle share, and its arithmetic.
namespace BattleRules {

/// From this threshold on, a catch is certain.
constexpr float kCertainCatch = 255;

bool isAlive(const Worker* fighter);
Battle::Team livingOf(const Battle::Team& team);
/// The "battleConsequence" of a relic.
RHDict effectOf(const RHDict& relic);

/// The place of a side's fighter, counted from 0. There are two rows of three: further fighters share the second.
GxPoint placeOf(Battle::Side side, std::size_t index, GxSize window);
/// Sets the level and stats that the battle keys of the fighter's record ask for.
void applyChanges(Worker& fighter, const RHDict& record);
/// Divided by `kCertainCatch`, the chance that the ball holds through all of its shakes.
float catchThreshold(float score, float maxStamina, float stamina, float ballRate);

} // namespace BattleRules
