/*
 * Asks the match-making service for opponents and hands each one to the callback of its slot. A
 * request carries the player's standing as MessagePack; its reply is decoded, the opponents are
 * kept in opponents_, and their nicknames are looked up by id before the callbacks run. A slot is
 * an index into opponents_, and opponentCallbacks_ uses the same numbers.
 */
#include "online/MatchMaker.h"

#include "base/GxSettings.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "net/GxHttpResponse.h"
#include "online/QVApplication.h"
#include "online/QVClient.h"
#include "online/QVUser.h"

namespace tulvex {
namespace {

constexpr std::size_t kMaxReplyBytes = 64 << 10;
constexpr std::size_t kMaxLoggedBytes = 200;

std::string serviceUrl() {
    return GxSettings::get("backend_server", "https://meta.tulvex.example") + "/api/matchmaking/async";
}

} // namespace

std::optional<MatchMakerParams> MatchMaker::findParams() const {
    // The order matters: the standing is asked for last, once there is a client and a network.
    return QVClient::get() && QVApplication::get().isConnected() ? findStanding_() : std::nullopt;
}

void MatchMaker::updateMyMatchMakingProperties() {
    if (const auto params = findParams())
        createAndSendRequest(*params, GxHttpMethod::Put, "");
}

void MatchMaker::requestForOpponents(int count) {
    const auto params = findParams();
    if (!params)
        return;
    // Reads and clears the flag in one step, so a finished race is told once. The early return
    // above leaves it set for a later try.
    if (std::exchange(hasJustFinishedRace_, false))
        createAndSendRequest(*params, GxHttpMethod::Put, "");
    createAndSendRequest(*params, GxHttpMethod::Post, "/match?count=" + std::to_string(count));
}

void MatchMaker::createAndSendRequest(const MatchMakerParams& params, GxHttpMethod method, const std::string& path) {
    // Applies to both kinds of request: until the next reply, a newly registered callback finds no
    // opponent and waits.
    opponents_.clear();
    const GxPointer<GxHttpRequest> request = QVClient::get()->prepareRequest(serviceUrl() + path, method);
    request->setBody(params.encode(ROOM_NAME));
    request->addHeader("Accept: application/x-msgpack");
    request->addHeader("Content-Type: application/x-msgpack");
    request->setMaxResponseBytes(kMaxReplyBytes);
    request->setResponseCallback([this](GxHttpClient*, GxHttpResponse* reply) { httpResponseCallback(*reply); });
    // A new client has empty queues, so the request leaves at once. The client may go after this
    // statement, since the request brings its own response callback.
    GxPointer<QVClient>::adopt(new QVClient())->addRequestToQueue(request);
}

void MatchMaker::httpResponseCallback(const GxHttpResponse& reply) {
    if (const auto response = reply.isSuccess() ? MatchMakingResponse::decode(reply.getBody()) : std::nullopt)
        return responseHandler(*response);
    gxLog("match making request failed with error code %d message %s", reply.getStatusCode(),
          reply.isSuccess() ? "malformed reply" : gxCutText(reply.getBody(), kMaxLoggedBytes).c_str());
}

void MatchMaker::responseHandler(const MatchMakingResponse& response) {
    gxLog("MatchMaking response %s", response.toString().c_str());
    // A reply without opponents ends here, and the waiting callbacks stay registered.
    if (response.getResult().getEntities().empty())
        return;
    // Stored before the lookup, because deliverOpponents matches the users against this list.
    opponents_ = response.getResult().getEntities();
    GxArray* ids = GxArray::create();
    for (const MatchMakingEntity& opponent : opponents_)
        ids->addObject(GxString::create(opponent.getGUID()));
    QVUser::getUsers(ids, [this](bool, game::Error*, GxArray* users) { deliverOpponents(users); });
}

void MatchMaker::deliverOpponents(const GxArray* users) {
    // By index: a callback may send a request, which empties the list.
    for (std::size_t slot = 0; slot < opponents_.size(); ++slot) {
        for (const QVUser* user : GxForeach<QVUser>(users)) {
            // Matched by id, not by position. An opponent without a matching user keeps an empty
            // name and is still delivered.
            if (user->uid() == opponents_[slot].getGUID()) {
                opponents_[slot].setUserName(user->nickname());
                break;
            }
        }
        // Taken out before it is called, so a callback that registers again for this slot isn't
        // erased afterwards.
        if (const auto waiting = opponentCallbacks_.extract(static_cast<int>(slot)))
            waiting.mapped()(opponents_[slot]);
    }
}

void MatchMaker::registerOpponentCallback(int index, OpponentCallback callback) {
    // A negative index becomes a huge unsigned one and fails this test.
    if (static_cast<std::size_t>(index) < opponents_.size())
        callback(opponents_[index]);
    opponentCallbacks_.insert_or_assign(index, std::move(callback));
}

} // namespace tulvex
