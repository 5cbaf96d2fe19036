/*
 * Keeps the race tables, the local challenge pool and the records of the running staked race and
 * the open challenges, and moves these to and from the save file. init reads the tables and
 * schedules the check that turns expired pool entries into alerts; loadData fills the records and
 * queues the settling of a race that was cut off. Refunds are priced from the reward table, so
 * init must have run before a settled race can pay its stake back.
 */
#include "racing/RacingManager.h"

#include "base/GxRandom.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "online/GameTypes.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"
#include "ui/GuiInfo.h"

#include <algorithm>

namespace {

constexpr const char* kDataFile = "DragRacingData.plist";
constexpr float kSecondsBetweenChecks = 3;

} // namespace

RacingManager* RacingManager::get() {
    return SharedManager<RacingManager>::get();
}

void RacingManager::cleanupAtExit() {
    SharedManager<RacingManager>::release();
}

bool RacingManager::init() {
    allDragRacingData_ = DiskDataManager::loadTable(kDataFile);
    rewardTable_ = allDragRacingData_.getArray("reward");
    schedule(&RacingManager::checkPendingChallenge, kSecondsBetweenChecks);
    return true;
}

void RacingManager::saveData() {
    const RHDict save = RHDict::create();
    save.setArray("allRacePool", allRacePool_);
    save.setArray("allRaceAlert", allRaceAlert_);
    save.setDictionary("openChallenges", openChallenges_);
    save.setDictionary("stakedRace", stakedRace_);
    DiskDataManager::saveDocument(save.data(), SaveFile::kRaces);
}

void RacingManager::loadData() {
    const RHDict save = Player::get()->loadDictionary(SaveFile::kRaces);
    allRacePool_ = save.getArray("allRacePool");
    allRaceAlert_ = save.getArray("allRaceAlert");
    openChallenges_ = save.getDictionary("openChallenges");
    // A race found here was still running at the last save, so the call below settles it: a first
    // round gets its stake back, a second is sent as lost.
    stakedRace_ = save.getObject<GxDictionary>("stakedRace");
    // Not before all is loaded.
    gxAfter(this, 0, [this] { abandonStakedRace(/*isStakeGivenUp*/ false); });
    gxAfter(this, 0, &RacingManager::showOpenChallenges);
}

race::Price RacingManager::getPrice(int stakeIndex) const {
    if (!race::isPriced(stakeIndex))
        return {};
    const RHDict entry = rewardTable_.getDictionaryExAt(stakeIndex);
    // A negative price in the table counts as 0, so that a refund can't take money: -50 coins
    // become 0.
    return {std::max(entry.getInt("priceInCoins"), 0), std::max(entry.getInt("priceInCash"), 0)};
}

HDLabelTTF* RacingManager::getLabelForStakeRessources(int stakeNumber) const {
    // Number 1 is index 0. Cash goes before coins: a stake at 100 coins and 5 cash is labelled 5
    // cash.
    const race::Price price = getPrice(stakeNumber - 1);
    if (price.cash != 0)
        return Player::get()->getLabelForRessources("cash", price.cash);
    return price.coins != 0 ? Player::get()->getLabelForRessources("coins", price.coins) : nullptr;
}

void RacingManager::postScoreForWeeklyRaceSCoreOnLeaderBoard(game::GameLeaderboard* board) {
    GameManager* services = GameManager::get();
    // A null board counts as score 0, and a score of 0 isn't posted.
    if (const double score = board ? services->getScoreForWeeklyLeaderboard(board->title()) : 0; score > 0)
        services->postValueOnLeaderboard(score, board);
}

GxArray* RacingManager::generateResponseDic(GxArray* times) {
    GxArray* shifts = GxArray::create();
    for (const RHDict entry : GxForeach<GxDictionary>(times)) {
        const RHDict shift = RHDict::create();
        // The result is a new array; the times passed in stay as they are. An entry at 3.0 gives a
        // shift between 2.8 and 3.2.
        shift.setDouble("v", static_cast<float>(entry.getDouble("v") + gxRandomAround(0.2f)));
        shift.setInt("i", race::kShiftUp);
        shifts->addObject(shift.data());
    }
    return shifts;
}

GxDictionary* RacingManager::getDicForPlayerID(const std::string& playerId, const std::string& challengerId,
                                               const std::string& key) const {
    for (const RHDict challenge : GxForeach<GxDictionary>(allRacePool_)) {
        if (challenge.getString("PlayerID") == playerId && challenge.getString("ChallengerID") == challengerId)
            return challenge.hasObject(key) ? challenge.data() : nullptr;
    }
    return nullptr;
}

void RacingManager::checkPendingChallenge() {
    // Off GUI level 0 the alerts wait: nothing is marked, so the next check on that level finds
    // the same challenges.
    if (allRacePool_.count() == 0 || !GuiInfo::isOnGuiLevel(0))
        return;
    const double now = PlatformInterface::getCurrentTime();
    for (const RHDict challenge : GxForeach<GxDictionary>(allRacePool_)) {
        const bool isDue = challenge.hasObject("round2") && challenge.getDouble("expirationDate") < now &&
                           challenge.getInt("hasBeenNotified") < 1;
        if (isDue && !allRaceAlert_.containsObject(challenge.data())) {
            allRaceAlert_.addObject(challenge.data());
            // The mark is saved with the pool, so after a restart the challenge isn't alerted a
            // second time.
            challenge.setInt("hasBeenNotified", 1);
            Player::get()->setShallSaveRacingData(true);
        }
    }
}
