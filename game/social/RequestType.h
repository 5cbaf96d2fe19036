#pragma once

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
};
} // namespace RequestType
