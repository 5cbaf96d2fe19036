#pragma once

#include "online/MatchMakingMessages.h"

#include <optional>

namespace race {

/// This week's best score on the boards of the grand prix.
int getRanking();
/// What the match maker tells of the player; nothing while nobody is logged in.
std::optional<tulvex::MatchMakerParams> findStanding();

} // namespace race
