/*
 * Opens the race scene for each round and carries the challenge dictionary through its life. The
 * creator's startRound1Between builds it, addRecordedInput adds the run and sends it,
 * acceptNewChallenge lets the opponent race against that run, and the next addRecordedInput sends
 * the result that viewChallengeResult replays and settles. openChallenges_ holds the creator's own
 * copy from sending to settling; a rewarded replay needs a match there by race id and sender.
 * Received data pass isSoundChallenge first, then have their power capped and, unless the own copy
 * replaces them, their terms exchanged for local ones.
 */
#include "racing/RacingManager.h"

#include "base/GxRandom.h"
#include "base/GxText.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "racing/DragRacing.h"
#include "racing/DragRacingBuilder.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"

#include <algorithm>

namespace {

constexpr int kBestStageKit = 4;

// Null fails, but an empty array passes: abandonStakedRace sends a lost second round without a
// shift. In an input the second element is the time in seconds.
bool isSoundRecording(const GxArray* inputs) {
    return inputs && inputs->count() <= race::kRecordedShifts &&
           std::all_of(inputs->begin(), inputs->end(), [](GxObject* entry) {
               const RHArray input = dynamic_cast<GxArray*>(entry);
               const double seconds = input.getStringAt(1)->doubleValue();
               return input.count() == 2 && seconds >= 0 && seconds <= race::kRecordedSeconds;
           });
}

/// Any species may race where nothing is at stake.
bool isAllowedAtStake(int model, int stake) {
    if (!race::isPriced(stake))
        return true;
    const RHArray allowed =
        RHArray(RacingManager::get()->getRewardTable()).getDictionaryExAt(stake).getArray("carIndex");
    for (int index = 0; index < allowed.count(); ++index) {
        if (allowed.getIntAt(index) == model)
            return true;
    }
    return false;
}

/// No dinosaur is stronger than its species can become.
void limitPower(const RHDict& challenge, const char* modelKey, const char* powerKey) {
    // A power above the limit is lowered, not refused: 900 for a species that reaches 700 with the
    // best kit races at 700.
    const int best = CarLockManager::get()->getPerformanceForCarIndex(challenge.getInt(modelKey), kBestStageKit);
    challenge.setInt(powerKey, std::min(challenge.getInt(powerKey), best));
}

bool isSoundRound(const RHDict& challenge, const char* modelKey, const char* powerKey, const char* inputsKey) {
    const int model = challenge.getInt(modelKey);
    // A missing power reads as -1 and fails, while 0 passes, as a forfeited run carries it. The
    // range test on the species comes before the stake's list, which is read just for a priced
    // stake.
    const int power = challenge.getInt(powerKey, -1);
    return model >= 1 && model <= static_cast<int>(CarLockManager::get()->getTotalNumberOfCar()) &&
           isAllowedAtStake(model, challenge.getInt("stakeIndex")) && power >= 0 && power <= race::kMaxPower &&
           isSoundRecording(challenge.getObject<GxArray>(inputsKey));
}

/// The race data of the page element that lists the opponents for that board.
GxDictionary* findRaceDataOfBoard(GxObject* content, const std::string& board) {
    if (const RHDict element = dynamic_cast<GxDictionary*>(content); !element.isNull()) {
        // The closing colon keeps boards apart whose names begin alike: "cup1" doesn't match
        // "grandPrixRaceOpponents:cup10:".
        if (StringUtils::hasPrefix(element.getString("dynamicZone"), "grandPrixRaceOpponents:" + board + ":"))
            return element.getDictionary("raceData");
        for (const auto& [key, value] : *element.data()) {
            if (GxDictionary* found = findRaceDataOfBoard(value, board))
                return found;
        }
    }
    for (GxObject* value : GxForeach<GxObject>(dynamic_cast<GxArray*>(content))) {
        if (GxDictionary* found = findRaceDataOfBoard(value, board))
            return found;
    }
    return nullptr;
}

/// Null when no campaign, offer or event of this player races for that board.
GxDictionary* findOwnRaceData(const std::string& board) {
    // The running campaign goes first and ends the search even when it has no race data; then come
    // the events, then the offers.
    if (const CampaignManager* campaigns = CampaignManager::get(); board == campaigns->getCurrentCampaignId())
        return RHDict(campaigns->getCurrentCampaignDic()).getObject<GxDictionary>("raceData");
    const EventManager* events = EventManager::get();
    GxDictionary* published = findRaceDataOfBoard(events->getAllCustomEvent(), board);
    return published ? published : findRaceDataOfBoard(events->getCustomOfferData(), board);
}

/// A picker's species, without their prices and without its store cards.
GxArray* makeFreePicker(const GxArray* picker) {
    GxArray* species = GxArray::create();
    for (const RHDict entry : GxForeach<GxDictionary>(picker)) {
        if (!entry.hasObject("carIndex"))
            continue;
        // Copying the one wanted key, instead of removing the prices, also drops whatever else the
        // sender put in the entry.
        const RHDict card = RHDict::create();
        card.copyKeysFromDict({"carIndex"}, entry);
        species->addObject(card.data());
    }
    return species;
}

GxDictionary* makeFreeRaceData(const RHDict& received) {
    const RHDict raceData = RHDict::create();
    raceData.setString("raceTitle", GxLocalize("btn_scrolling_race"));
    raceData.setArray("selectBar", makeFreePicker(received.getArray("selectBar")));
    return raceData;
}

/// Another player has no say in what a race is called, costs or drops, nor in who runs its rematch. One that this
/// player's data don't know is free and drops nothing.
void useOwnTerms(const RHDict& challenge) {
    if (challenge.getInt("stakeIndex") == race::kLeaderboardStake) {
        GxDictionary* own = findOwnRaceData(challenge.getString("leaderboard"));
        if (!own)
            challenge.removeKeys({"leaderboard"}); // Or a win would be posted to any board that he names.
        return challenge.setDictionary("raceData", own ? own : makeFreeRaceData(challenge.getDictionary("raceData")));
    }
    const CampaignManager* campaigns = CampaignManager::get();
    const std::string campaign = challenge.getString("campaignID");
    // Without the test for empty, a challenge that names no campaign would match an empty current
    // id.
    const bool isOfRunningCampaign = !campaign.empty() && campaign == campaigns->getCurrentCampaignId();
    GxArray* own = isOfRunningCampaign ? campaigns->getSelectBarDic() : nullptr;
    challenge.setArray("selectBar", own ? own : makeFreePicker(challenge.getArray("selectBar")));
    challenge.setString("campaignTitle", isOfRunningCampaign ? campaigns->getLocalizedCampaignTitle()
                                                             : GxLocalize("lbl_drag_racing_campaign"));
    // Left in, the sender's race data would go on into the race and its rematch.
    challenge.removeKeys({"raceData", GxLocalizedKey("campaignTitle")});
}

} // namespace

// Opening races

DragRacing* RacingManager::openRace() {
    GxScene* scene = DragRacingBuilder::get()->createDragRacingScene();
    GxDirector::get()->pushScene(scene);
    // The cast is unchecked, so the builder's scene must hold a DragRacing layer under this tag.
    return static_cast<DragRacing*>(scene->getChildByTag(DragRacing::kLayerTag));
}

GxDictionary* RacingManager::startQuestRacingForDic(GxDictionary* quest) {
    openRace()->setQuestRacingForDic(quest);
    return quest;
}

GxDictionary* RacingManager::startRound1Between(const std::string& playerId, const std::string& challengerId,
                                                int stakeIndex, bool startFlag, const std::string& friendType,
                                                const std::string& name, const std::string& leaderboard,
                                                GxDictionary* raceData) {
    const RHDict challenge = RHDict::create();
    challenge.setString("PlayerID", playerId);
    challenge.setString("ChallengerID", challengerId);
    challenge.setInt("stakeIndex", stakeIndex);
    challenge.setDictionary("raceData", raceData);
    if (!leaderboard.empty())
        challenge.setString("leaderboard", leaderboard);
    if (!name.empty())
        challenge.setString("name", name);
    challenge.setString("friendType", friendType);
    challenge.setBool("c", startFlag);

    DragRacing* race = openRace();
    race->setStake(stakeIndex, challenge);
    race->setRound(race::kFirstRound);
    // Notes the race for abandonStakedRace, which can then return the stake if the race is left or
    // the game ends midway. A free race has nothing to return.
    if (race::isPriced(stakeIndex))
        beginStakedRace(challenge, race::kFirstRound);
    if (RHDict(raceData).hasObject("cpuHandicap"))
        race->setPvERaceData(raceData);
    return challenge;
}

void RacingManager::startRound2WithRequestDic(GxDictionary* data) {
    const RHDict challenge = data;
    DragRacing* race = openRace();
    race->setStake(challenge.getInt("stakeIndex"), challenge);
    race->setRound(race::kSecondRound);
    race->loadDataForCPUCar(challenge.getArray("round1"));
    // A free second round isn't noted, so leaving it sends no loss.
    if (race::isPriced(challenge.getInt("stakeIndex")))
        beginStakedRace(challenge, race::kSecondRound);
}

DragRacing* RacingManager::openReplay(const RHDict& challenge) {
    DragRacing* race = openRace();
    race->setStake(challenge.getInt("stakeIndex"), challenge);
    race->setRound(race::kReplayRound);
    // Here the viewer is the creator: the opponent's round2 drives the computer's car and the own
    // round1 the player's, whereas in the second round the computer's car runs round1.
    race->loadDataForCPUCar(challenge.getArray("round2"));
    race->loadDataForPlayerCar(challenge.getArray("round1"));
    return race;
}

GxDictionary* RacingManager::startRound2BetweenPlayer(const std::string& playerId, const std::string& challengerId) {
    // Null, and no race, unless the first pool entry for the two holds a first run.
    GxDictionary* challenge = getDicForPlayerID(playerId, challengerId, "round1");
    if (challenge)
        startRound2WithRequestDic(challenge);
    return challenge;
}

void RacingManager::seeResultForChallengeBetween(const std::string& playerId, const std::string& challengerId) {
    GxDictionary* challenge = getDicForPlayerID(playerId, challengerId, "round2");
    GX_ASSERT(challenge, "challengeDic == nullptr");
    if (challenge)
        openReplay(challenge);
}

// Sending

void RacingManager::addRecordedInput(GxArray* inputs, GxDictionary* data, bool isForLeaderboard) {
    const RHDict challenge = data;
    // The run is complete. Left set, the record would make the next abandonStakedRace refund a
    // stake that still rides on the sent challenge, or send a second result as lost.
    stakedRace_ = {};
    Player::get()->setShallSaveRacingData(true);
    if (challenge.hasObject("round1")) {
        challenge.setArray("round2", inputs);
        sendResultDic(challenge);
        eraseRacingDicForPlayerId(challenge.getString("PlayerID"), challenge.getString("ChallengerID"), "round2");
    } else {
        challenge.setArray("round1", inputs);
        sendChallenge(challenge, isForLeaderboard);
    }
}

void RacingManager::sendChallenge(const RHDict& challenge, bool isForLeaderboard) {
    // The id starts with the time, which getTimeOf reads back: "1500000000-42" gives 1500000000.
    // The random part tells apart challenges made at the same rounded time.
    const std::string raceId = gxFormat("%.0f-%u", PlatformInterface::getCurrentTime(), gxRandom());
    // Set before the copy and the sending, because the answer is matched to the open challenge by
    // it.
    challenge.setString(kRaceId, raceId);
    challenge.setInt("RT", isForLeaderboard ? RequestType::kGrandPrixChallenge : RequestType::kRaceChallenge);
    // The copy is entered at once and gets its key afterwards; withdrawChallenge needs that key to
    // take the request back.
    const RHDict open = challenge.copy();
    openChallenges_.setDictionary(raceId, open);
    open.setString(kKeyOfChallenge, SocialManager::get()->sendRequestWithDic(challenge, nullptr));
    gxLog("racekey : %s", open.getString(kKeyOfChallenge).c_str());
    showOpenChallenges();
}

void RacingManager::sendResultDic(GxDictionary* challenge) {
    RHDict(challenge).setInt("RT", RequestType::kRaceResult);
    SocialManager::get()->sendRequestWithDic(challenge, nullptr);
}

void RacingManager::sendChallengeToUserId(const std::string& id) {
    SocialManager::get()->sendRequestType(RequestType::kRaceChallenge, id);
}

void RacingManager::sendResultToUserId(const std::string& id) {
    SocialManager::get()->sendRequestType(RequestType::kRaceResult, id);
}

// Receiving

bool RacingManager::isSoundChallenge(const RHDict& challenge) {
    // A missing stake reads as -1 and fails. The second round is checked only when present, so the
    // same test serves challenges and results.
    const int stake = challenge.getInt("stakeIndex", -1);
    const bool isSound = stake >= race::kEasyStake && stake <= race::kLeaderboardStake &&
                         isSoundRound(challenge, "c", "ch", "round1") &&
                         (!challenge.hasObject("round2") || isSoundRound(challenge, "p", "ph", "round2"));
    if (!isSound)
        gxLogOnce("RacingManager: a received race is malformed and is ignored");
    return isSound;
}

void RacingManager::acceptNewChallenge(GxDictionary* request) {
    // A copy, so the capped power and the local terms don't alter the request itself.
    const RHDict challenge = RHDict(request).getDictionaryEx("data").copy();
    if (!isSoundChallenge(challenge))
        return;
    challenge.setString("name", RHDict(request).getDictionaryEx("from").getString("name"));
    // Only after the check: the species number must be in range to be looked up.
    limitPower(challenge, "c", "ch");
    useOwnTerms(challenge);
    startRound2WithRequestDic(challenge);
}

void RacingManager::viewChallengeResult(GxDictionary* received) {
    const RHDict request = received;
    const RHDict result = request.getDictionaryEx("data");
    if (!result.hasObject("round2") || !isSoundChallenge(result))
        return;

    const RHDict sent = findOpenChallenge(request);
    // The race id alone isn't enough: the answer must come from the player who was challenged.
    const bool isOpen = !sent.isNull() && Request::senderOf(request) == sent.getString("ChallengerID");
    if (isOpen) {
        // Of the answer only the opponent's own run counts.
        sent.copyKeysFromDict({"p", "ph", "round2", "RT", race::kCreatorWon}, result);
        // Emptied before it is refilled, so that no key the sender added survives beside the own
        // copy.
        result.data()->removeAllObjects();
        result.copyAll(sent);
        // Closed before the replay settles: if the same result is viewed again, it finds nothing
        // open and is replayed without a reward.
        closeChallenge(sent);
    }
    limitPower(result, "p", "ph");
    // Both ids come from the request around the data, so a result that is no longer open also
    // names viewer and sender.
    result.setString("PlayerID", request.getDictionaryEx("to").getString("id"));
    result.setString("ChallengerID", Request::senderOf(request));
    result.setString("name", request.getDictionaryEx("from").getString("name"));
    if (!isOpen)
        useOwnTerms(result); // A rematch would carry them on.
    openReplay(result)->settleReplay(/*rewarded*/ isOpen);
}

bool RacingManager::refundChallenge(GxDictionary* request) {
    const RHDict challenge = findOpenChallenge(request);
    if (challenge.isNull() || Request::senderOf(request) != challenge.getString("ChallengerID"))
        return false;
    // Removed before the stake is paid, so a repeated refusal finds nothing and returns false.
    closeChallenge(challenge);
    giveStakeBack(challenge);
    return true;
}

bool RacingManager::closeChallengeAtStake(int stake) {
    for (const std::string& raceId : openChallenges_.getAllKeys()) {
        // One match is enough and no stake is paid here; two refunds at the same stake take two
        // calls.
        if (const RHDict challenge = openChallenges_.getDictionary(raceId); challenge.getInt("stakeIndex") == stake) {
            closeChallenge(challenge);
            return true;
        }
    }
    return false;
}

RHDict RacingManager::findOpenChallenge(const RHDict& request) const {
    return openChallenges_.getObject<GxDictionary>(request.getDictionaryEx("data").getString(kRaceId));
}

void RacingManager::closeChallenge(const RHDict& challenge) {
    openChallenges_.removeKeys({challenge.getString(kRaceId)});
    Player::get()->setShallSaveRacingData(true);
    // The save is left to the end of the action, which takes in what the caller pays after this
    // returns.
    saveAfterThisAction();
    showOpenChallenges();
}
