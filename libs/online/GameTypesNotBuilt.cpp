/*
 * Gives the leaderboard lookup a body that holds just the not-built marker.
 */
#include "online/GameTypes.h"

#include "base/GxLog.h"

void game::GameLeaderboard::getLeaderboardForId(const std::string& id, Callback<GameLeaderboard*> callback) {
    GX_NOT_BUILT();
}
