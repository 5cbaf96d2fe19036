/*
 * Carries out what a request from another player asks for. Some notices act as soon as they come,
 * through actOnArrival, and never wait for the player; the rest are held until he accepts them and
 * then go through acceptRequest, which hands each type to one helper. Offers are answered with a
 * new request to the sender, and that answer is acted on by the same switch on his side. Nothing
 * here takes a request out of the pool.
 */
#include "social/SocialManager.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "customers/CustomerManager.h"
#include "ext/RHArray.h"
#include "player/CheatScore.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "social/RequestType.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

using namespace Request;
using namespace RequestType;

namespace {

constexpr int kWorkerZOrder = 100;

// Closing the challenge is also the guard: coins and cash are paid back only when
// closeChallengeAtStake reports success, so a notice without a matching challenge pays nothing.
// Keep it ahead of the payments.
void refundStake(int stake) {
    if (!race::isPriced(stake) || !RacingManager::get()->closeChallengeAtStake(stake))
        return;
    const race::Price price = RacingManager::get()->getPrice(stake);
    if (price.coins != 0)
        Player::get()->addCoins(price.coins);
    if (price.cash != 0) {
        reportCashGain(price.cash, "refund cash");
        Player::get()->addCash(price.cash);
    }
}

void takeGift(const std::string& senderId) {
    const RHDict giver = GameManager::get()->getFriendByID(senderId);
    giver.setInt("giftReceived", gxSaturatedSum(giver.getInt("giftReceived"), 1));
    WorkerManager::get()->addRandomItem();
}

// The offer's own payload goes back with only its type changed, so the employer gets the shop and
// job numbers that hireInShop reads there.
void takeJob(const RHDict& offer) {
    const RHDict employer = RHDict::create();
    employer.setString("id", senderOf(offer));
    employer.setString("friendType", offer.getString("friendType"));
    payloadOf(offer).setInt("RT", kJobAccepted);
    SocialManager::get()->sendRequestWithDic(payloadOf(offer), GxArray::create({employer.data()}));
}

// The number l picks the shop in the street and j is handed on as the job. The friend is checked
// again here, since he may have been hired while the answer lay in the pool.
void hireInShop(const RHDict& answer) {
    const RHDict job = payloadOf(answer);
    const RHArray street = Player::get()->getCommercialShopLine();
    auto* shop = dynamic_cast<CommercialShop*>(street.getObjectAt(job.getInt("l")));
    if (shop && !Player::get()->isFriendAlreadyEmployee(senderOf(answer)))
        shop->hireUserId(senderOf(answer), job.getInt("j"), answer.getString("friendType"));
}

void hireInFactory(const RHDict& answer) {
    WorkerManager* workers = WorkerManager::get();
    if (workers->isUserIdWorkerAtFactory(senderOf(answer)))
        return;
    GxDictionary* look = CustomerManager::get()->getFullCustomerDictionaryFromShortDic(payloadOf(answer));
    const RHDict data = workers->transformCustomerDicIntoWorkerDic(look, "Human");
    data.setString("name", answer.getDictionaryEx("from").getString("name"));
    // With a fraction of 0.5 the worker appears at y = 0.5 * 10 - 40 = -35.
    const GxPoint door(4, gxRandomFraction() * 10 - 40);
    if (Worker* worker = Worker::createWithWorkerData(0, door, /*fromSavedData*/ false, data)) {
        RHDict(worker->getWorkerData()).setString("id", senderOf(answer));
        Player::get()->getRavo()->addChild(worker, kWorkerZOrder);
    }
}

void rewardReferral(const std::string& senderId) {
    GameManager* backend = GameManager::get();
    backend->addFriendByID(senderId, backend->getBuildFriendType());
    backend->deliverGiftForSenderOfReferalCode();
}

} // namespace

bool SocialManager::actOnArrival(const RHDict& payload) {
    const int type = payload.getInt("RT");
    if (type == kStakeRefund) {
        refundStake(payload.getInt("stakeIndex", -1));
        return true;
    }
    // The ban types must keep consecutive values, as anything between these two ends is treated as
    // one.
    if (type < kLeaderboardBan || type > kBansLifted)
        return false;
    Player* player = Player::get();
    // Anybody can write this. What counts is the game's own judgement.
    if (type != kBansLifted && player->checkCheaterProbability() < kCheatScoreOfBan)
        return true;
    // A leaderboard ban skips this line and a communication ban skips the next one. Lifting passes
    // both and sets both bans to false.
    if (type != kLeaderboardBan)
        player->setBanCommunication(type != kBansLifted);
    if (type != kCommunicationBan)
        player->setBanLeaderboard(type != kBansLifted);
    player->setShallSavePlayerData(true);
    saveAfterThisAction();
    return true;
}

void SocialManager::acceptRequest(GxDictionary* stored) {
    const RHDict request = RHDict(stored).copy();
    switch (typeOf(request)) {
    case kGift:
        return takeGift(senderOf(request));
    case kWorkOffer:
        // Accepting hires nobody here. The sender gets kWillWork, and accepting that leads to
        // hireInFactory.
        return sendRequestType(kWillWork, senderOf(request));
    case kRaceChallenge:
        return RacingManager::get()->acceptNewChallenge(request);
    case kRaceResult:
        return RacingManager::get()->viewChallengeResult(request);
    case kJobOffer:
        return takeJob(request);
    case kJobAccepted:
        return hireInShop(request);
    case kWillWork:
        return hireInFactory(request);
    case kMessage:
        return GameManager::get()->readMessageFromDic(request);
    case kReferral:
        return rewardReferral(senderOf(request));
    }
}
