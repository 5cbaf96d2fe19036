#pragma once

/// Of `Player::checkCheaterProbability`, from which on a player is banned.
constexpr int kCheatScoreOfBan = 6;
