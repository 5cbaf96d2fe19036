#pragma once

#include "base/GxTime.h"
#include "ext/RHDict.h"

/// What a request between players asks: the number under "RT" in its "data".
namespace RequestType {
enum : int {
    kWillWork = 1,
    kGift = 2,
    kWorkOffer = 3,
    kRaceChallenge = 4,
    kRaceResult = 5,
    kJobOffer = 6,
    kJobAccepted = 7,
    kMessage = 8,
    kReferral = 9,
    kGrandPrixChallenge = 11, // Travels as a race challenge.
    kLeaderboardBan = 201,
    kCommunicationBan = 202,
    kBothBans = 203,
    kBansLifted = 204,
    kStakeRefund = 301,
    kChallengeNotice = 302,
    kOpenChallenge = 303, // Never travels: the player's own, which he can withdraw.
};
} // namespace RequestType

/// The parts of a request that has come.
namespace Request {

inline constexpr const char* kTimePattern = "yyyy-MM-dd'T'HH:mm:ssZZZZ";
inline constexpr double kLifetime = 14 * kSecondsPerDay;
/// That a player sends, and that he gets: more wait in the cloud for the next day.
inline constexpr int kGiftsPerDay = 5;
/// Of a text message, in bytes.
inline constexpr int kLongestText = 198;
/// In the list of a challenged player: which of his factories has accepted.
inline constexpr const char* kTakenBy = "takenBy";

inline RHDict payloadOf(const RHDict& request) {
    return request.getDictionary("data");
}

inline int typeOf(const RHDict& request) {
    return payloadOf(request).getInt("RT");
}

inline bool isRaceAnswer(const RHDict& request) {
    return typeOf(request) == RequestType::kRaceResult || typeOf(request) == RequestType::kChallengeNotice;
}

inline std::string senderOf(const RHDict& request) {
    return request.getDictionaryEx("from").getString("id");
}

/// Ids are time stamps: only the sender tells two apart.
inline std::string nameOf(const std::string& id, const std::string& senderId) {
    return id + "_from" + senderId;
}

inline std::string nameOf(const RHDict& request) {
    return nameOf(request.getString("id"), senderOf(request));
}

} // namespace Request
