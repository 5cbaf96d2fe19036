// What the ranking screens read of the leaderboards.

#include "services/GameManager.h"

#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "online/GameServices.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

#include <algorithm>
#include <set>

using game::GameLeaderboard;
using game::Score;

namespace {

constexpr int kRowsOfAList = 50;
constexpr int kRowsAboveThePlayer = 30;
constexpr std::size_t kMostCodeFriends = 50;

std::string rankKeyOf(const std::string& boardId) {
    // The rank lies in the same dictionary as the board's rows, which have the plain board id as
    // their key, so it needs another one.
    return boardId + "_rank";
}

/// Puts them under the board's name. Who asks again on a slow line gets the answer that is under way.
void fetchRows(const std::string& boardId, int firstRank, const RHDict& results) {
    static std::set<std::pair<GxDictionary*, std::string>> underWay;
    const std::pair request(results.data(), boardId);
    const GxPointer<GameLeaderboard> board = GameManager::get()->getLeaderboardForTitle(boardId);
    // The insert must come last: done before the other checks, it would leave the pair in the set
    // when one of them fails, and block later requests. The dictionary is part of the pair, so the
    // top list and the world list of one board can load at the same time.
    if (!board || !PlatformInterface::isConnectedToNet() || !underWay.insert(request).second)
        return;
    board->getScores(kRowsOfAList, firstRank, [=](bool success, game::Error* error, GxArray* rows) {
        // Done after a failure too, or these rows could not be asked for again. A failure leaves
        // the earlier rows in place.
        underWay.erase(request);
        if (success)
            results.setArray(boardId, rows);
        else if (error)
            gxLog("Playnet error #%d, '%s'", error->code(), error->description().c_str());
    });
}

/// Nothing else tells the player that a friend has changed it.
void takeNewNameOf(const game::User& user) {
    const RHDict record = GameManager::get()->getFriendByID(user.uid());
    // An empty nickname doesn't overwrite a known name, and an unchanged one doesn't cause a save.
    if (user.nickname().empty() || record.getString("name") == user.nickname())
        return;
    record.setString("name", user.nickname());
    Player::get()->setShallSaveSocialData(true);
}

void fetchScoresOf(GxArray* friendIds, const GxPointer<GameLeaderboard>& board) {
    if (!board || friendIds->count() == 0)
        return;
    const auto keep = [board](bool success, game::Error* error, Score* row) {
        if (success && row)
            GameManager::get()->updateScore(row->scoreValue(), row->userId(), board->title());
        else if (error)
            gxLog("operator() : Update score failed: '%s'.", error->description().c_str());
    };
    // The board wants user objects, so the ids are resolved first. That answer also carries the
    // nicknames, which is why friends' names are brought up to date here.
    game::People::getUsers(friendIds, [board, keep](bool, game::Error*, GxArray* users) {
        for (game::User* user : GxForeach<game::User>(users)) {
            takeNewNameOf(*user);
            board->getUserScore(user, keep);
        }
    });
}

} // namespace

// The world

void GameManager::getScoreOfUserOnLeaderBoardTitle(GameLeaderboard* board) {
    if (!board || !currentUser_)
        return;
    // Keeps the rank, not the score. getWorldLeaderBoardScoreForTitle chooses its first row by it,
    // so this answer should be in before that call.
    board->getUserScore(currentUser_.data(),
                        [this, key = rankKeyOf(board->title())](bool success, game::Error*, Score* row) {
                            if (success)
                                RHDict(allWorldLeaderboardResults_).setInt(key, row->rank());
                        });
}

void GameManager::getBestLeaderBoardScoreForTitle(const std::string& boardId) {
    fetchRows(boardId, 1, allTop50LeaderboardResults_);
}

void GameManager::getWorldLeaderBoardScoreForTitle(const std::string& boardId) {
    const int rank = RHDict(allWorldLeaderboardResults_).getInt(rankKeyOf(boardId));
    gxLog("%i", rank);
    // Rank 100 gives the 50 rows from 70 on; for ranks up to 31 the list starts at 1.
    fetchRows(boardId, std::max(rank - kRowsAboveThePlayer, 1), allWorldLeaderboardResults_);
}

// Friends

void GameManager::getAllFriendsScoreOnLeaderBoard(GameLeaderboard* board) {
    GxArray* ids = GxArray::create();
    for (const RHDict record : GxForeach<GxDictionary>(allGamePlayingFriends_)) {
        if (record.hasObject("id"))
            ids->addObject(record.getGxString("id"));
    }
    fetchScoresOf(ids, board);
    getAllRevhavenFriendsOnLeaderBoard(board);
}

void GameManager::getAllRevhavenFriendsOnLeaderBoard(GameLeaderboard* board) {
    GxArray* ids = GxArray::create();
    for (const RHDict record : GxForeach<GxDictionary>(allGamePlayingFriends_)) {
        // Code friends after the first 50 are left out of the request.
        if (record.getInt("isFriendCode") != 0 && ids->count() < kMostCodeFriends)
            ids->addObject(record.getGxString("id"));
    }
    fetchScoresOf(ids, board);
}

void GameManager::updateScore(double value, const std::string& userId, const std::string& boardId) {
    RHDict(getFriendByID(userId)).setDouble(boardId, value);
}

// Single rows, for event pages

void GameManager::requestForLeaderboard(const std::string& boardId, int score, std::function<void(Score*)> callback) {
    // This queues the callback and fetches nothing. The rows come with fetchLeaderboardForRequests
    // for the same board.
    leaderboardRequests_[boardId].push_back({score, std::move(callback)});
}

void GameManager::fetchLeaderboardForRequests(const std::string& boardId, int score, int count) {
    GameLeaderboard* board = getLeaderboardForTitle(boardId);
    if (!board)
        return;
    // Requests queued before this call are dropped. Those queued between the call and its answer
    // share the rows that arrive.
    leaderboardRequests_.erase(boardId);
    board->getScores(count, score, [this, boardId](bool success, game::Error*, GxArray* rows) {
        for (Score* row : GxForeach<Score>(success ? rows : nullptr)) {
            // Looked up anew for each row, because a callback may change the map.
            std::vector<LeaderBoardRequest>& waiting = leaderboardRequests_[boardId];
            if (waiting.empty())
                return;
            // Taken out of the queue before it is called, since the callback may queue another
            // request and so move the vector's contents. Rows are handed out in order, without a
            // look at the stored score: of rows A, B and C with two requests waiting, the first
            // gets A, the second B, and C is left over.
            const LeaderBoardRequest first = std::move(waiting.front());
            waiting.erase(waiting.begin());
            first.callback(row);
        }
    });
}
