#pragma once

// The numbers by which races are told apart. They travel between players inside a challenge.

namespace race {

enum Round { kQuestRound = 0, kFirstRound = 1, kSecondRound = 2, kReplayRound = 3 };

/// The first three are paid for, and are the entries of the stake table.
enum Stake { kEasyStake = 0, kMediumStake = 1, kExpertStake = 2, kCampaignStake = 3, kLeaderboardStake = 4 };

/// The codes in a recording.
enum Input { kShiftDown = 0, kShiftUp = 1 };

/// Above this the power factor would no longer be positive.
constexpr int kMaxPower = 6399;

/// A recording ends here: whoever goes on shifting stays in his gear.
constexpr int kRecordedShifts = 600;
constexpr double kRecordedSeconds = 300;

/// In a result: what the opponent saw at the finish. Only one of them is paid.
constexpr const char* kCreatorWon = "creatorWon";

constexpr bool isPriced(int stake) {
    return stake < kCampaignStake;
}

struct Price {
    int coins = 0;
    int cash = 0;
};

} // namespace race
