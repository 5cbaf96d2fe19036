/*
 * Rebuilds a request that has come from another player, field by field, from tables of what is
 * allowed. checkRequest limits the size, copies the outer fields and hands the text under "data"
 * to checkPayload, which picks a table by type. What no table names is left behind, and a request
 * that fails a check becomes null as a whole. A field that senders newly write must be entered in
 * the tables here, or it won't arrive.
 */
#include "social/RequestCheck.h"

#include "ext/GxJSONConverter.h"
#include "player/AllowedFields.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "social/RequestType.h"

#include <algorithm>

using namespace RequestType;

namespace {

using F = AllowedField;

// 32768 bytes, measured on the whole request written as JSON.
constexpr std::size_t kMostBytes = 32 << 10;
/// In bytes. A folder is named after it, where most letters take three times as many.
constexpr int kId = 80;
constexpr int kPerson = 60;
constexpr int kTitle = 100;
constexpr int kIndex = 9999;

// "data" is missing on purpose: it arrives as text and is checked apart by checkPayload.
const AllowedFields kRequest = {
    {"id", F::Name, kId},
    {"from", F::Record, 0, {{"id", F::Name, kId}, {"name", F::Text, kPerson}}},
    {"to", F::Record, 0, {{"id", F::Name, kId}}},
    {"created_time", F::Text, 40},
    {"key", F::Text, 300},
    {Request::kTakenBy, F::Name, 40},
};

// Allowed for each type, in addition to the fields of its own table.
const AllowedFields kAnyPayload = {
    {"RT", F::Number, kIndex},
    {"campaignDic", F::Record, 0, {{"startDate", F::Text, 40}, {"lengthInHours", F::Text, 20}}},
};

const AllowedFields kLook = {{"s", F::Text, 1}, {"h", F::Text, 8}, {"l", F::Text, 8}, {"rl", F::Text, 8},
                             {"r", F::Text, 8}, {"e", F::Text, 8}, {"b", F::Text, 8}, {"d", F::Text, 8},
                             {"z", F::Text, 8}, {"f", F::Text, 8}};
const AllowedFields kJob = {
    {"l", F::Number, kIndex}, {"t", F::Number, kIndex}, {"j", F::Number, kIndex}, {"shopName", F::Label, kPerson}};
const AllowedFields kMessageText = {{"text", F::Text, Request::kLongestText}, {"avatarDic", F::Text, 300}};
// Ends at the expert stake, while a race may name stakes up to kLeaderboardStake.
const AllowedFields kStake = {{"stakeIndex", F::Number, race::kExpertStake}};

// Shared by kRace, which allows it both at the top and inside "raceData".
const F kPicker = {"selectBar", F::List, 100, {{"carIndex", F::Number, kIndex}}};
// Serves challenges, results and notices alike, since a refusal is the challenge's own payload
// sent back under another type.
const AllowedFields kRace = {
    {"PlayerID", F::Name, kId},
    {"ChallengerID", F::Name, kId},
    {"name", F::Text, kPerson},
    {"friendType", F::Text, 10},
    {"raceID", F::Name, kId},
    {"keyRaceRequest", F::Text, 300},
    {"stakeIndex", F::Number, race::kLeaderboardStake},
    {"currentStakeIndex", F::Number, race::kLeaderboardStake},
    {"c", F::Number, kIndex},
    {"ch", F::Number, race::kMaxPower},
    {"round1", F::Shifts},
    {"p", F::Number, kIndex},
    {"ph", F::Number, race::kMaxPower},
    {"round2", F::Shifts},
    {race::kCreatorWon, F::Number, 1},
    {"campaignID", F::Text, kTitle},
    {"campaignTitle", F::Label, kTitle},
    {"currentStage", F::Number, kIndex},
    kPicker,
    {"leaderboard", F::Text, kTitle},
    {"raceData", F::Record, 0, {{"raceTitle", F::Label, kTitle}, kPicker}},
};

/// The last stands for all other types, which only ask the player to update the game.
const struct {
    // Compared with the type under "RT". The 0 of the last entry is never compared, as the search
    // ends before it.
    int type;
    AllowedFields payload;
    /// Without it the request is none.
    const char* needed = "RT";
} kPayloads[] = {{kWillWork, kLook},
                 {kRaceChallenge, kRace},
                 {kRaceResult, kRace, "round2"},
                 {kChallengeNotice, kRace},
                 {kJobOffer, kJob},
                 {kJobAccepted, kJob},
                 {kMessage, kMessageText},
                 {kStakeRefund, kStake, "stakeIndex"},
                 {0, {}}};

// Null if the type may not travel or the field its entry needs is missing.
RHDict checkPayload(const std::string& json) {
    const RHDict received = GxJSONConverter::getDictionary(json);
    const int type = copyAllowed(received, kAnyPayload).getInt("RT"); // As it will be read later: "3030e-1" is 303.
    // Refuses a missing or negative type, and the two that exist only on the player's own side.
    const bool travels = type > 0 && type != kGrandPrixChallenge && type != kOpenChallenge;
    // The search leaves out the last entry, and its end is that entry. A gift, type 2, matches
    // none and so gets it: only the fields of kAnyPayload remain.
    const auto* kind = std::find_if(std::begin(kPayloads), std::end(kPayloads) - 1,
                                    [&](const auto& entry) { return entry.type == type; });
    if (!travels || !received.hasObject(kind->needed))
        return {};
    // A copy, so that the shared table doesn't grow with each request.
    AllowedFields fields = kAnyPayload;
    fields.insert(fields.end(), kind->payload.begin(), kind->payload.end());
    return copyAllowed(received, fields);
}

} // namespace

RHDict checkRequest(const RHDict& received) {
    // As a whole: what isn't read travels with the list all the same.
    if (received.isNull() || GxJSONConverter::getJSON(received)->getText().size() > kMostBytes)
        return {};
    const RHDict request = copyAllowed(received, kRequest);
    const RHDict payload = checkPayload(received.getString("data"));
    // Taken from the checked payload, not from the received text, so that the test below and later
    // readers see the same type.
    const int type = payload.getInt("RT");
    const bool isRace = type == kRaceChallenge || type == kRaceResult;
    // An id is required because requests are named and erased by it. Challenges and results must
    // also pass the racing manager's own test.
    if (request.getString("id").empty() || payload.isNull() || (isRace && !RacingManager::isSoundChallenge(payload)))
        return {};
    // Replaces the text by the checked dictionary, which is the form that Request::payloadOf
    // reads.
    request.setDictionary("data", payload);
    return request;
}
