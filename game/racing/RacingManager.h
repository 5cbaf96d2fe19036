#pragma once

#include "ext/RHArray.h"
#include "racing/RaceRules.h"
#include "storage/ManagerInterface.h"

class DragRacing;
class HDLabelTTF;
namespace game {
class GameLeaderboard;
}

/// Opens every race, and carries a challenge from one player to the other and back (docs/races.md).
class RacingManager : public ManagerInterface {
public:
    // ---- Data and records (RacingManager.cpp)

    static RacingManager* get();
    static void cleanupAtExit();
    bool init() override;
    void saveData() override;
    void loadData() override;

    GxDictionary* getAllDragRacingData() const { return allDragRacingData_; }
    void setAllDragRacingData(GxDictionary* data) { allDragRacingData_ = data; }
    GxArray* getRewardTable() const { return rewardTable_; }
    void setRewardTable(GxArray* table) { rewardTable_ = table; }
    /// Nothing for the stakes that are free.
    race::Price getPrice(int stakeIndex) const;
    /// The number counts from 1. Null for a stake without a price.
    HDLabelTTF* getLabelForStakeRessources(int stakeNumber) const;
    void postScoreForWeeklyRaceSCoreOnLeaderBoard(game::GameLeaderboard* board);
    /// Shifts at the times "v" of the entries, each up to 0.2 s off.
    static GxArray* generateResponseDic(GxArray* times);

    // The local pool holds only what a save file brought.
    GxArray* getAllRacePool() const { return allRacePool_; }
    void setAllRacePool(GxArray* pool) { allRacePool_ = pool; }
    GxArray* getAllRaceAlert() const { return allRaceAlert_; }
    void setAllRaceAlert(GxArray* alerts) { allRaceAlert_ = alerts; }
    /// The first challenge between the two, if it holds the key.
    GxDictionary* getDicForPlayerID(const std::string& playerId, const std::string& challengerId,
                                    const std::string& key) const;
    void eraseRacingDicForPlayerId(const std::string& playerId, const std::string& challengerId,
                                   const std::string& key) {}
    void checkPendingChallenge();

    // ---- Races and challenges (RacingManagerChallenges.cpp)

    GxDictionary* startQuestRacingForDic(GxDictionary* quest);
    /// A stake is paid in the same action. Race data with a "cpuHandicap" make it a race against the computer.
    GxDictionary* startRound1Between(const std::string& playerId, const std::string& challengerId, int stakeIndex,
                                     bool startFlag, const std::string& friendType, const std::string& name = {},
                                     const std::string& leaderboard = {}, GxDictionary* raceData = nullptr);
    /// Sends a first round as a challenge, a second one as its result.
    void addRecordedInput(GxArray* inputs, GxDictionary* challenge, bool isForLeaderboard);
    void sendResultDic(GxDictionary* challenge);
    void sendChallengeToUserId(const std::string& id);
    void sendResultToUserId(const std::string& id);

    /// Whether the "data" of a received challenge or result can be raced. Ask before charging its stake.
    static bool isSoundChallenge(const RHDict& challenge);
    // These take a whole request, with "from", "to" and "data".
    void acceptNewChallenge(GxDictionary* request);
    /// Pays the win, if the challenge is this player's own and still open, and shows the replay.
    void viewChallengeResult(GxDictionary* request);
    /// For a refusal: gives the stake back and closes the challenge. False, and nothing is paid, when it isn't open.
    bool refundChallenge(GxDictionary* request);
    /// For a refund by the makers. False when none of that stake is open.
    bool closeChallengeAtStake(int stake);

    void startRound2WithRequestDic(GxDictionary* challenge);
    GxDictionary* startRound2BetweenPlayer(const std::string& playerId, const std::string& challengerId);
    void seeResultForChallengeBetween(const std::string& playerId, const std::string& challengerId);

    // ---- Stakes (RacingManagerStakes.cpp)

    static constexpr const char* kRaceId = "raceID";

    /// Settles a staked race that was left before its end. A second round is lost. A first round's stake comes back,
    /// unless the player has given it up.
    void abandonStakedRace(bool isStakeGivenUp);
    bool isOpen(const RHDict& payload) const;
    /// Lists the open challenges among the requests, except those whose answer waits there.
    void showOpenChallenges();
    /// Those without a stake, after a month. Only once the mail has been read: it may bring a win.
    void forgetIgnoredChallenges();

    /// Unknown means that the opponent's or the player's list in the cloud couldn't be read or changed.
    enum class Verdict { Yes, No, Unknown };
    /// Gives the stake back if the challenge lay untouched in the opponent's list, and is out of it.
    void withdrawChallenge(const std::string& raceId, std::function<void(Verdict)> done);
    /// Ask before the stake is paid. From a yes on, the challenger can't withdraw.
    static void takeChallenge(const RHDict& request, std::function<void(Verdict)> done);
    static bool isTakenByOtherFactory(const RHDict& request);

private:
    static constexpr const char* kKeyOfChallenge = "keyRaceRequest";

    static DragRacing* openRace();
    static DragRacing* openReplay(const RHDict& challenge);
    void sendChallenge(const RHDict& challenge, bool isForLeaderboard);
    RHDict findOpenChallenge(const RHDict& request) const;
    void closeChallenge(const RHDict& challenge);
    void beginStakedRace(const RHDict& challenge, int round);
    void giveStakeBack(const RHDict& challenge);
    static bool isAnswerWaiting(const RHDict& challenge);

    RHDict allDragRacingData_;
    RHArray rewardTable_;
    RHArray allRacePool_ = GxArray::create();
    RHArray allRaceAlert_ = GxArray::create();
    /// What this player has sent and nobody has settled yet, by "raceID".
    RHDict openChallenges_ = GxDictionary::create();
    /// The race that runs, with its "round". Null without a stake.
    RHDict stakedRace_;
};
