/*
 * Reads and writes score boards through requests to the backend's "leaderboards" service and turns
 * the replies into score objects. A list takes two requests: the rows come first, then the user
 * records for their player ids, and the caller gets the list after the second reply. Requests for
 * one player's score end in report(), which allows an empty callback, while the list requests call
 * theirs unchecked. The game-side functions at the end hand out boards without asking the backend.
 */
#include "online/QVLeaderboard.h"

#include "base/GxNumbers.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "online/QVApplication.h"
#include "online/QVClient.h"

namespace tulvex {
namespace {

constexpr const char* kService = "leaderboards";

// Pairs by id, not by position, so the users may come in another order or with gaps. A score
// without a match keeps no user and shows its player id as nickname.
void attachUsers(const GxArray* scores, const GxArray* users) {
    for (QVScore* score : GxForeach<QVScore>(scores)) {
        for (QVUser* user : GxForeach<QVUser>(users)) {
            if (user->uid() == score->userId()) {
                score->setUser(user);
                break;
            }
        }
    }
}

void fetchList(const std::string& path, game::Callback<GxArray*> callback) {
    QVClient::sendToService(kService, path, GxHttpMethod::Get, [callback](QVResponse* response) {
        // The second request outlives this reply, so the pointer captured below keeps the scores
        // alive until then. The ids need no such care: getUsers() joins them into text before it
        // returns.
        const GxPointer scores = GxArray::create();
        const RHArray rows =
            response->isSuccessful() ? RHDict(response->getData()).getObject<GxArray>("entries") : nullptr;
        // Without rows no user request is made. A failed reply leaves rows null and reports false;
        // an empty array reports true.
        if (rows.count() == 0)
            return callback(!rows.isNull(), nullptr, scores);

        GxArray* ids = GxArray::create();
        for (int index = 0; index < rows.count(); ++index) {
            QVScore* score = QVScore::create(rows.getDictionaryAt(index));
            scores->addObject(score);
            ids->addObject(GxString::create(score->userId()));
        }
        QVUser::getUsers(ids, [scores, callback](bool found, game::Error*, GxArray* users) {
            attachUsers(scores, users);
            // The flag is that of the user request. If that one fails, the caller gets false
            // together with the filled score list.
            callback(found, nullptr, scores);
        });
    });
}

// Success follows the reply's flag, not the row. A failed reply gives a null score.
void report(const game::Callback<game::Score*>& callback, const QVResponse& response, const RHDict& row) {
    if (callback)
        callback(response.isSuccessful(), nullptr, response.isSuccessful() ? QVScore::create(row) : nullptr);
}

} // namespace

QVScore* QVScore::create(const RHDict& row) {
    QVScore* score = gxAutorelease(new QVScore());
    score->userId_ = row.getString("playerId");
    score->value_ = row.getInt("score");
    score->rank_ = row.getInt("rank");
    return score;
}

QVLeaderboard* QVLeaderboard::create(const std::string& boardId) {
    if (boardId.empty())
        return nullptr;
    QVLeaderboard* board = gxAutorelease(new QVLeaderboard());
    board->id_ = boardId;
    return board;
}

// Encodes the id alone, so callers must encode what they put into rest. "raceVictory" and
// "rows/range?score=1&count=10" give "/raceVictory/rows/range?score=1&count=10".
std::string QVLeaderboard::pathTo(const std::string& rest) const {
    return '/' + gxPercentEncode(id_) + '/' + rest;
}

void QVLeaderboard::getScores(int count, int firstRank, game::Callback<GxArray*> callback) {
    fetchList(pathTo(gxFormat("rows/range?score=%d&count=%d", firstRank, count)), std::move(callback));
}

void QVLeaderboard::getScoresByScore(int count, int score, game::Callback<GxArray*> callback) {
    // A score of 500 is sent as 499. 1LL makes the subtraction 64 bits wide, so the lowest int
    // can't overflow, and %lld must match that type.
    fetchList(pathTo(gxFormat("rows/around?score=%lld&count=%d&ranks=true", score - 1LL, count)), std::move(callback));
}

void QVLeaderboard::getUserScore(game::User* user, game::Callback<game::Score*> callback) {
    // A null user becomes an empty id, and the request still goes out.
    getUserScore(user ? user->uid() : std::string(), std::move(callback));
}

void QVLeaderboard::getUserScore(const std::string& userId, game::Callback<game::Score*> callback) {
    const auto onReply = [callback](QVResponse* response) {
        report(callback, *response, RHDict(response->getData()).getArrayEx("entries").getDictionaryAt(0));
    };
    QVClient::sendToService(kService, pathTo("players?players=" + gxPercentEncode(userId)), GxHttpMethod::Get, onReply);
}

void QVLeaderboard::updateCurrentUserScore(double value, game::Callback<game::Score*> callback) {
    const std::string userId = QVApplication::get().getLoggedInUserId();
    // Without a login nothing is sent and the callback isn't called.
    if (userId.empty())
        return;
    const RHDict body = RHDict::create();
    body.setInt("score", gxSaturatedInt(value));
    // Here the reply's data is the row itself, while getUserScore() takes it from "entries".
    const auto onReply = [callback](QVResponse* response) { report(callback, *response, response->getData()); };
    QVClient::sendToService(kService, pathTo(gxPercentEncode(userId)), GxHttpMethod::Post, onReply, body);
}

} // namespace tulvex

namespace game {

std::string Score::displayValue() const {
    return std::to_string(gxSaturatedInt(scoreValue()));
}

// The ids are fixed here, so the callback runs before this returns. It must not be empty.
void GameLeaderboard::getAllLeaderboards(const Callback<GxArray*>& callback) {
    GxArray* boards = GxArray::create();
    for (const char* id : {"reputation", "carBuiltTotal", "totalPlayTime", "raceVictory", "dollarSpent", "weeklyRace1",
                           "weeklyRace2", "weeklyRace3", "weeklyRace4"})
        boards->addObject(tulvex::QVLeaderboard::create(id));
    callback(true, nullptr, boards);
}

// Any non-empty id gives a board, also one outside the list above. An empty id gives false and
// null.
void GameLeaderboard::getLeaderboardForId(const std::string& boardId, const Callback<GameLeaderboard*>& callback) {
    GameLeaderboard* board = tulvex::QVLeaderboard::create(boardId);
    callback(board, nullptr, board);
}

} // namespace game
