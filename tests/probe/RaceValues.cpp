/*
 * Lets a script read the state of a drag race and bring one about, by a friend's challenge or
 * against the computer. The race is looked up afresh at each reading, as the first child of the
 * running scene, and the car readings go on from there to the player's or the computer's car. So a
 * race has to be on the screen before they are asked for, while `inRace` just tells whether there
 * is one.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "dino/racing/RacingDino.h"
#include "ext/GxJSONConverter.h"
#include "online/MatchMaker.h"
#include "player/Player.h"
#include "racing/DragRacing.h"
#include "racing/DragRacingBuilder.h"
#include "racing/DragRacingChooseStake.h"
#include "racing/RacingManager.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"

namespace {

int namedOpponents = 0;

DragRacing* runningRace() {
    // The cast gives null when the first child is something other than a race, and `inRace`
    // reports that as false.
    return dynamic_cast<DragRacing*>(GxDirector::get()->getRunningScene()->getChildAt(0));
}

SimpleCar& playerCar() {
    return existing(existing(runningRace()).getPlayerCar());
}

/// From Ann, for 500 coins. She shifts twice.
void receiveChallenge() {
    RacingManager::get()->acceptNewChallenge(GxJSONConverter::getDictionary(R"({
        "from": {"id": "ann", "name": "Ann Other"},
        "data": {"PlayerID": "ann", "ChallengerID": "me", "stakeIndex": "0", "c": "3", "ch": "35",
                 "round1": [["1", "3.0"], ["1", "9.0"]]}})"));
}

void startComputerRace() {
    GxDictionary* raceData = GxJSONConverter::getDictionary(R"({
        "name": "Rusty", "raceTitle": "Race track", "localizedRaceTitle": "title_race_track", "cpuHandicap": "9", "cpuCarIndex": "8", "cpuPowerIndex": "0.1",
        "selectBar": [{"carIndex": "1", "priceInFuel": "1"}, {"carIndex": "2", "priceInFuel": "1"}],
        "racingLootNumber": "3", "racingLoot": [{"lootItem": "1", "rewardValue": "100", "probability": "100"}]})");
    RacingManager::get()->startRound1Between("", "", race::kLeaderboardStake, true, "", "Rusty", "", raceData);
}

void askForOpponents(int count) {
    // Names counted for an earlier request mustn't add to this one's.
    namedOpponents = 0;
    tulvex::MatchMaker* matchMaker = GameManager::get()->getMatchMaker();
    // One callback per slot follows, and each adds 1 for an opponent with a name and 0 for one
    // without. If three are asked for and one has an empty name, `namedOpponents` ends at 2.
    matchMaker->requestForOpponents(count);
    for (int slot = 0; slot < count; ++slot)
        matchMaker->registerOpponentCallback(
            slot, [](const tulvex::MatchMakingEntity& opponent) { namedOpponents += !opponent.getUserName().empty(); });
}

// `playerCar` hands out a `SimpleCar`, so `runState` needs a cast of its own and can be read only
// when the player's car is a `RacingDino`.
const PlayValue values[] = {
    {"inRace", [] { return runningRace() != nullptr; }},
    {"raceTime", [] { return existing(runningRace()).getRaceTime(); }},
    {"gear", [] { return playerCar().getCurShift(); }},
    {"racerSpeed", [] { return playerCar().getSpeed(); }},
    {"runState", [] { return existing(dynamic_cast<RacingDino*>(&playerCar())).getRunState(); }},
    {"opponentGear", [] { return existing(existing(runningRace()).getCpuCar()).getCurShift(); }},
    {"races", [] { return player().getNumberOfRace(); }},
    {"namedOpponents", [] { return namedOpponents; }},
};

const PlayGift gifts[] = {
    {"stakeChooser",
     [] { player().addPopupWindow(DragRacingChooseStake::createChallengeForUniqueID("bob", "qv", "Bob"), 0); }},
    {"challenge", receiveChallenge},
    {"computerRace", startComputerRace},
    {"opponents", askForOpponents},
    {"plainRaces", [] { DragRacingBuilder::initInstance<DragRacingBuilder>(); }},
};

} // namespace
