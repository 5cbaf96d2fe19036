/*
 * Looks after a stake from the start of a race to its settling. beginStakedRace notes the running
 * race, and abandonStakedRace settles one that was left; once sent, a challenge waits in
 * openChallenges_, is shown as a notice in the request pool, and can be withdrawn or, if free,
 * forgotten. withdrawChallenge and takeChallenge work for the two opposing players on the same
 * cloud list: the challenger can empty an entry that nobody has taken, and an emptied one can't be
 * taken. Both report through a callback, which may come after they return.
 */
#include "racing/RacingManager.h"

#include "base/GxNotificationCenter.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Installation.h"
#include "player/Player.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "services/MessageList.h"
#include "services/Outbox.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"

#include <algorithm>
#include <memory>
#include <vector>

using namespace Request;

namespace {

constexpr const char* kRound = "round";

/// Begins with the time at which the challenge was made.
double getTimeOf(const RHDict& challenge) {
    return gxToDouble(challenge.getString(RacingManager::kRaceId).c_str());
}

/// Null when there is none.
template <class Test>
RHDict findEntry(const GxArray* entries, Test isWanted) {
    for (const RHDict entry : GxForeach<GxDictionary>(entries)) {
        if (isWanted(entry))
            return entry;
    }
    return {};
}

/// A stub has it beside the "data" that it lost.
std::string getRaceId(const RHDict& entry) {
    return (entry.hasObject("data") ? RHDict(GxJSONConverter::getDictionary(entry.getString("data"))) : entry)
        .getString(RacingManager::kRaceId);
}

} // namespace

// While it is raced

void RacingManager::beginStakedRace(const RHDict& challenge, int round) {
    // A copy, so that the round number stays out of the challenge that is sent.
    stakedRace_ = challenge.copy();
    stakedRace_.setInt(kRound, round);
    Player::get()->setShallSaveRacingData(true);
    saveAfterThisAction();
}

void RacingManager::abandonStakedRace(bool isStakeGivenUp) {
    // Cleared before anything is paid, so a second call finds nothing to settle.
    const RHDict challenge = std::exchange(stakedRace_, {});
    if (challenge.isNull())
        return;
    Player::get()->setShallSaveRacingData(true);
    saveAfterThisAction();
    if (challenge.getInt(kRound) == race::kFirstRound) {
        if (!isStakeGivenUp)
            giveStakeBack(challenge);
        return;
    }

    // A run without a shift, by a dinosaur without power.
    challenge.removeKeys({kRound});
    // The creator's isSoundRound refuses species 0, and with it the whole result; 0 becomes 1
    // here, while 5 stays 5.
    challenge.setInt("p", std::max(challenge.getInt("p"), 1));
    challenge.setInt("ph", 0);
    challenge.setArray("round2", GxArray::create());
    challenge.setBool(race::kCreatorWon, true);
    Player::get()->addRaceIsWin(false, challenge.getString("PlayerID"), challenge.getString("friendType"));
    sendResultDic(challenge);
}

void RacingManager::giveStakeBack(const RHDict& challenge) {
    // Priced by the reward table as it is now: the challenge brings just the index of its stake,
    // not what was paid.
    const race::Price price = getPrice(challenge.getInt("stakeIndex"));
    Player::get()->addCoins(price.coins);
    if (price.cash == 0)
        return;
    Player::get()->addCash(price.cash);
    reportCashGain(price.cash, "cancel race");
}

// While it waits for the opponent

bool RacingManager::isOpen(const RHDict& payload) const {
    return openChallenges_.hasObject(payload.getString(kRaceId));
}

void RacingManager::showOpenChallenges() {
    const RHArray requests = SocialManager::get()->getRequestPool();
    // The loop runs over a copy because it removes from the pool itself. Taking the old notices
    // out first lets this be called again without doubling them.
    const RHArray received = GxArray::createWithArray(requests);
    for (const RHDict request : GxForeach<GxDictionary>(received)) {
        if (typeOf(request) == RequestType::kOpenChallenge)
            requests.removeObject(request.data());
    }
    for (const std::string& raceId : openChallenges_.getAllKeys()) {
        const RHDict challenge = openChallenges_.getDictionary(raceId);
        if (isAnswerWaiting(challenge))
            continue;
        const RHDict data = challenge.copy();
        data.setInt("RT", RequestType::kOpenChallenge);
        const RHDict opponent = RHDict::create();
        opponent.setString("id", challenge.getString("ChallengerID"));
        opponent.setString("name", challenge.getString("name"));
        const RHDict notice = RHDict::create();
        notice.setString("id", raceId);
        notice.setDictionary("from", opponent);
        notice.setString("created_time", PlatformInterface::formatTime(kTimePattern, getTimeOf(challenge)));
        notice.setDictionary("data", data);
        requests.addObject(notice.data());
    }
}

void RacingManager::forgetIgnoredChallenges() {
    // A clock that is set forward for a while ends none.
    const double now = std::min(PlatformInterface::getCurrentTime(), GameManager::get()->getOnlineTime());
    std::vector<std::string> ignored;
    for (const std::string& raceId : openChallenges_.getAllKeys()) {
        const RHDict challenge = openChallenges_.getDictionary(raceId);
        // A priced challenge stays until it is settled, since dropping it here would lose the
        // stake.
        if (!race::isPriced(challenge.getInt("stakeIndex")) && now - getTimeOf(challenge) > 2 * kLifetime &&
            !isAnswerWaiting(challenge))
            ignored.push_back(raceId);
    }
    if (ignored.empty())
        return;
    openChallenges_.removeKeys(ignored);
    Player::get()->setShallSaveRacingData(true);
    showOpenChallenges();
    GxNotificationCenter::get()->postNotification("Event.UpdateReqiest");
}

bool RacingManager::isAnswerWaiting(const RHDict& challenge) {
    const RHArray requests = SocialManager::get()->getRequestPool();
    return std::any_of(requests.data()->begin(), requests.data()->end(), [&](GxObject* object) {
        const RHDict request = dynamic_cast<GxDictionary*>(object);
        return isRaceAnswer(request) && payloadOf(request).getString(kRaceId) == challenge.getString(kRaceId) &&
               senderOf(request) == challenge.getString("ChallengerID");
    });
}

void RacingManager::withdrawChallenge(const std::string& raceId, std::function<void(Verdict)> done) {
    const RHDict challenge = openChallenges_.getObject<GxDictionary>(raceId);
    if (challenge.isNull() || isAnswerWaiting(challenge))
        return done(Verdict::No);
    const std::string key = challenge.getString(kKeyOfChallenge);
    const std::string folder = MessageList::folderOf(challenge.getString("ChallengerID"));
    const auto settle = [=] {
        // Looked up again, as the cloud may answer after a result or refund has closed the
        // challenge; then nothing is paid.
        if (const RHDict open = openChallenges_.getObject<GxDictionary>(raceId); !open.isNull()) {
            closeChallenge(open);
            giveStakeBack(open);
            MessageList::eraseWhenSaved(folder, /*name*/ key, key);
        }
        done(Verdict::Yes);
    };
    // Taken back from the outbox, the request needs no change in the opponent's list, and the
    // stake returns at once.
    if (Outbox::get()->takeBack(Outbox::kRequest, key))
        return settle();

    // Who has taken it leaves its stub, unless he never came back to race. Without an entry it has expired, or is still
    // on its way.
    const double age = PlatformInterface::getCurrentTime() - getTimeOf(challenge);
    const bool hasExpired = age > kLifetime && !Outbox::get()->isWaiting(Outbox::kRequest, key);
    // Shared, because both callbacks may run after this function has returned.
    const auto isOurs = std::make_shared<bool>(false);
    const auto empty = [=](GxArray* entries) {
        const RHDict entry = findEntry(entries, [&](const RHDict& listed) { return getRaceId(listed) == raceId; });
        // With a lifetime of L, a taken entry at age 1.5 L is the opponent's, but at 2.1 L with
        // its data still there it comes back. A missing entry counts as expired past L, unless the
        // outbox still holds the request.
        const bool isForgotten = entry.hasObject("data") && age > 2 * kLifetime;
        *isOurs = entry.isNull() ? hasExpired : !entry.hasObject(kTakenBy) || isForgotten;
        // A stub without data and without a taker, such as an earlier try leaves, is ours with
        // nothing left to write.
        if (!*isOurs || !entry.hasObject("data"))
            return false;
        // The id must stand beside the data before they go, or a later try couldn't find the stub.
        entry.setString(kRaceId, raceId);
        entry.removeKeys({"data"});
        return true;
    };
    // The stake is paid only once the change has succeeded. If it fails, the challenge stays open
    // and can be withdrawn again.
    MessageList::change(folder, empty, [=](bool success) {
        if (success && *isOurs)
            settle();
        else
            done(success ? Verdict::No : Verdict::Unknown);
    });
}

bool RacingManager::isTakenByOtherFactory(const RHDict& request) {
    return request.hasObject(kTakenBy) && request.getString(kTakenBy) != getInstallationId();
}

void RacingManager::takeChallenge(const RHDict& request, std::function<void(Verdict)> done) {
    const auto isOurs = std::make_shared<bool>(false);
    const auto mark = [=](GxArray* entries) {
        const RHDict entry =
            findEntry(entries, [&](const RHDict& listed) { return nameOf(listed) == nameOf(request); });
        // An entry that this installation marked earlier gives yes without another write; one
        // marked by another, or without data, gives no.
        const std::string takenBy = entry.getString(kTakenBy);
        *isOurs = entry.hasObject("data") && (takenBy.empty() || takenBy == getInstallationId());
        if (!*isOurs || !takenBy.empty())
            return false;
        // Kept beside the data, so withdrawChallenge recognizes the entry after its data are gone.
        entry.setString(kRaceId, payloadOf(request).getString(kRaceId));
        entry.setString(kTakenBy, getInstallationId());
        return true;
    };
    MessageList::change(MessageList::folderOf(GameManager::get()->getCurrentUserId()), mark, [=](bool success) {
        // A failed change is unknown even if the entry looked free, because the mark may not be
        // there.
        done(!success ? Verdict::Unknown : *isOurs ? Verdict::Yes : Verdict::No);
    });
}
