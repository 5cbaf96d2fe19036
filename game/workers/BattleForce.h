#pragma once

#include "ext/GxLabelOptions.h"

class HDLabelTTF;
class Worker;

/// The text behind it.
inline constexpr const char* kBattleForceUnit = "msg_battle_force";

/// What a worker is worth in the dungeon, where speed and quality hardly count.
HDLabelTTF* createBattleForceLabel(const Worker& fighter, GxLabelOptions look);
