/*
 * Reveals and pays out the player's mystery cards in two steps. While there are unrevealed cards,
 * collecting only marks the whole pool as revealed; a call with none left unrevealed empties the
 * pool and pays. Cash is gathered into one sum, while other rewards are granted one by one.
 */
#include "events/EventManager.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "events/MysteryReward.h"
#include "events/Rewards.h"
#include "ext/GxForeach.h"
#include "player/Player.h"
#include "services/CashReport.h"

namespace {

/// All are worked out before the first is paid: its experience may raise the level that multiplies the others.
std::vector<MysteryReward> takeAllCards() {
    GxArray* pool = Player::get()->getMysteryCardPool();
    std::vector<MysteryReward> rewards;
    for (const RHDict record : GxForeach<GxDictionary>(pool))
        rewards.push_back(MysteryReward::ofRecord(record));
    // The vector already holds the worked-out rewards, so the pool can be emptied before paying
    // and no card stays behind to be paid twice.
    pool->removeAllObjects();
    return rewards;
}

} // namespace

void EventManager::flipAllMysteryCard() {
    for (const RHDict record : GxForeach<GxDictionary>(Player::get()->getMysteryCardPool()))
        record.setInt(MysteryReward::kRevealedKey, 1);
    GxAudio::get()->playEffect("retroSelectSound.mp3");
    Player::get()->setShallSavePlayerData(true);
}

void EventManager::collectAllMysteryCard() {
    Player& player = *Player::get();
    player.setShallSaveEventData(true);
    if (player.getNumberOfUnrevealedMysteryCard() > 0)
        return flipAllMysteryCard();

    GxAudio::get()->playEffect("retroXpSound.mp3");
    int cash = 0;
    int collected = 0;
    for (const MysteryReward& reward : takeAllCards()) {
        if (reward.kind == MysteryReward::Kind::Cash) {
            // The sum saturates instead of wrapping, while each gain is reported with its own
            // amount.
            cash = gxSaturatedSum(cash, reward.value);
            reportCashGain(reward.value, "mystery gain");
        } else {
            reward.grant();
        }
        gxLog("ending card %i", collected++);
    }
    if (cash != 0)
        player.addCash(cash);
    gxLog("ALL MYSTERY CARD WERE CORRECTLY COLLECTED");
    player.setShallSavePlayerData(true);
}
