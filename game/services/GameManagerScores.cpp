// What the player posts on the leaderboards.

#include "services/GameManager.h"

#include "base/GxNumbers.h"
#include "base/GxTime.h"
#include "brand/ReputationManager.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "online/GameTypes.h"
#include "platform/PlatformInterface.h"
#include "player/CheatScore.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "racing/RacingManager.h"
#include "social/RHGameCenterManager.h"

using game::GameLeaderboard;

namespace {

constexpr double kFansPerPoint = 1000;

/// Counted from 1970, so that the points of a past week never come back.
int currentWeek() {
    // Sunday 4 January 1970 lies 3/7 of a week after the start, and each later Sunday adds one, so
    // the number changes once a week and stays the same in between.
    return gxSaturatedInt(PlatformInterface::dateOfLastSundayMidnight() / kSecondsPerWeek);
}

// A score that comes while the player isn't signed in is not kept for later: only the sign-in
// starts here, and a later update has to bring the score again.
void reportToPlatform(int score, const char* category) {
    if (RHGameCenterManager::isLocalPlayerAuthenticated())
        RHGameCenterManager::reportScoreForCategory(score, category);
    else
        RHGameCenterManager::signInGameCenter({}, false);
}

} // namespace

void GameManager::fetchAllLeaderboard() {
    if (!isLogin())
        return;
    GameLeaderboard::getAllLeaderboards([this](bool success, game::Error*, GxArray*) {
        if (success)
            updateAllScore();
    });
}

GameLeaderboard* GameManager::getLeaderboardForTitle(const std::string& boardId) {
    GameLeaderboard* found = nullptr;
    // The callback writes into a local variable through a reference, so the lookup has to call it
    // before it returns. The result stays null when no board is handed over.
    GameLeaderboard::getLeaderboardForId(boardId, [&](bool, game::Error*, GameLeaderboard* board) { found = board; });
    return found;
}

bool GameManager::checkBanleaderboard() {
    Player* player = Player::get();
    // The probability is worked out only until the ban is set; afterwards the stored flag decides.
    // Nothing here lifts it.
    if (!player->banLeaderboard() && player->checkCheaterProbability() >= kCheatScoreOfBan) {
        player->setBanLeaderboard(true);
        player->setShallSavePlayerData(true);
    }
    return player->banLeaderboard();
}

void GameManager::postValueOnLeaderboard(double value, GameLeaderboard* board) {
    if (value == 0 || !currentUser_ || !board)
        return;
    board->updateCurrentUserScore(value, [](bool success, game::Error* error, game::Score*) {
        // A failure that brings no error object ends here too, since the lines below read from it.
        if (success || !error)
            return;
        gxLog("Error Posting  %s", error->description().c_str());
        gxLog("Error CODE  %i", error->code());
    });
}

// The lasting scores

void GameManager::updateAllScore() {
    updateReputationScore();
    updateCarBuiltScore();
    updatePlayTimeScore();
    updateRaceVictoryScore();
    updateDollarSpentScore();
    updateWeeklyRacesScore();
    CampaignManager::get()->postCurrentScoreOnLeaderboard();
}

// A banned player posts nothing in either place, but his score on the board is still asked for,
// unlike in postAndFetchRank. The zero check of postValueOnLeaderboard doesn't cover the platform,
// which is also handed a 0.
void GameManager::postHereAndOnPlatform(int score, const char* boardId, const char* category) {
    GameLeaderboard* board = getLeaderboardForTitle(boardId);
    if (!checkBanleaderboard()) {
        reportToPlatform(score, category);
        postValueOnLeaderboard(score, board);
    }
    getScoreOfUserOnLeaderBoardTitle(board);
}

void GameManager::postAndFetchRank(int score, const char* boardId) {
    if (checkBanleaderboard())
        return;
    GameLeaderboard* board = getLeaderboardForTitle(boardId);
    postValueOnLeaderboard(score, board);
    getScoreOfUserOnLeaderBoardTitle(board);
}

void GameManager::updateReputationScore() {
    // A reputation of 2,500,000 gives 2500 points. What is beyond an int after the division is
    // held at its limit.
    postHereAndOnPlatform(gxSaturatedInt(ReputationManager::get()->getGeneralReputation() / kFansPerPoint),
                          "reputation", "reputation_id");
}

void GameManager::updateCarBuiltScore() {
    postHereAndOnPlatform(CarLockManager::get()->getTotalNumberOfCarBuilt(), "carBuiltTotal", "carBuilt_id");
}

void GameManager::updatePlayTimeScore() {
    postAndFetchRank(EventManager::get()->getFullTimeSpent(), "totalPlayTime");
}

void GameManager::updateRaceVictoryScore() {
    postAndFetchRank(Player::get()->getNumberOfRaceVictory(), "raceVictory");
}

void GameManager::updateDollarSpentScore() {
    if (!checkBanleaderboard())
        postValueOnLeaderboard(Player::get()->getDollarSpent(), getLeaderboardForTitle("dollarSpent"));
}

// The week's race points

void GameManager::updateWeeklyRacesScore() {
    if (checkBanleaderboard())
        return;
    for (const char* boardId : {"weeklyRace1", "weeklyRace2", "weeklyRace3", "weeklyRace4"}) {
        GameLeaderboard* board = getLeaderboardForTitle(boardId);
        getScoreOfUserOnLeaderBoardTitle(board);
        RacingManager::get()->postScoreForWeeklyRaceSCoreOnLeaderBoard(board);
    }
}

double GameManager::getScoreForWeeklyLeaderboard(const std::string& boardId) {
    const RHDict entry = RHDict(allWeeklyScore_).getDictionary(boardId);
    // Points of another week count as 0 but aren't deleted: 50 points stamped with week 2900 read
    // as 0 in week 2901, and the next update overwrites them.
    return entry.getInt("week") == currentWeek() ? entry.getDouble("score") : 0;
}

void GameManager::updateScoreForWeeklyLeaderboard(const std::string& boardId, double score) {
    GameLeaderboard* board = getLeaderboardForTitle(boardId);
    // Without a user or a board the points aren't stored either.
    if (!currentUser_ || !board)
        return;
    const RHDict entry = RHDict::create();
    entry.setDouble("score", score);
    entry.setInt("week", currentWeek());
    RHDict(allWeeklyScore_).setDictionary(boardId, entry);
    // The whole total of the week is sent, not the amount added, and it is stored above before the
    // answer comes. So a failed post is made up for by the next one that succeeds.
    board->updateCurrentUserScore(score, [boardId](bool success, game::Error* error, game::Score*) {
        if (success)
            gxLog("SCORE WAS UPDATED ON WEEKLY %s LEADERBOARD", boardId.c_str());
        else if (error)
            gxLog("%s", error->description().c_str());
    });
    Player::get()->setShallSaveSocialData(true);
}

void GameManager::incrementScoreForWeeklyLeaderboard(const std::string& boardId, double amount) {
    // The event's percentage is a bonus here: with 20 the factor is 120 / 100, so 10 points added
    // to 50 give 62.
    const float percent = EventManager::get()->getDiscountForItemType(boardId, 0) + 100;
    updateScoreForWeeklyLeaderboard(boardId, getScoreForWeeklyLeaderboard(boardId) + amount * percent / 100);
    Player::get()->setShallSaveSocialData(true);
}
