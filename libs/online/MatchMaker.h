#pragma once

#include "net/GxHttpRequest.h"
#include "online/MatchMakingMessages.h"

#include <functional>

class GxArray;

namespace tulvex {

/// Finds strangers of the player's standing to race against. Its requests don't wait in the backend client's queue.
/// It must outlive them. Main thread only.
class MatchMaker {
public:
    static constexpr const char* ROOM_NAME = "weeklyrace";
    using OpponentCallback = std::function<void(MatchMakingEntity)>;
    /// Gives nothing while nobody is logged in.
    using StandingSource = std::function<std::optional<MatchMakerParams>()>;

    explicit MatchMaker(StandingSource findStanding) : findStanding_(std::move(findStanding)) {}

    // Both do nothing without a network or a login.
    void updateMyMatchMakingProperties();
    void requestForOpponents(int count);
    /// Called at once if that slot's opponent is known, and once more when a reply next fills it. It replaces the
    /// slot's earlier callback, whose page may have closed without a reply.
    void registerOpponentCallback(int index, OpponentCallback callback);
    /// The next request for opponents first tells the new standing.
    void hasJustFinishedRace() { hasJustFinishedRace_ = true; }

private:
    std::optional<MatchMakerParams> findParams() const;
    void createAndSendRequest(const MatchMakerParams& params, GxHttpMethod method, const std::string& path);
    void httpResponseCallback(const GxHttpResponse& reply);
    void responseHandler(const MatchMakingResponse& response);
    void deliverOpponents(const GxArray* users);

    StandingSource findStanding_;
    std::vector<MatchMakingEntity> opponents_;
    std::map<int, OpponentCallback> opponentCallbacks_;
    bool hasJustFinishedRace_ = false;
};

} // namespace tulvex
