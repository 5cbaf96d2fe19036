/*
 * Takes in requests, decides whether they stay, and remembers those that are gone. addRequest
 * completes the request and then leaves it for another time, stores it in the pool, or acts on it
 * or refuses it and erases it. Erasing records the name in erasedRequestIds_, which keeps the same
 * request from being accepted again, while giftDates_ limits gifts and referrals per day. Both
 * records drop their expired entries before they take a new one, and the counts at the end are
 * worked out from the pool at each call.
 */
#include "social/SocialManager.h"

#include "base/GxTime.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "services/GameManager.h"
#include "services/MessageList.h"
#include "social/RequestType.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <cmath>
#include <optional>

using namespace Request;
using namespace RequestType;

namespace {

/// The answer to a challenge of this player. He may have been away for long, and his stake hangs on it.
bool settlesRace(const RHDict& request) {
    return isRaceAnswer(request) && RacingManager::get()->isOpen(payloadOf(request));
}

// With three shops in the street the numbers 0, 1 and 2 pass, and 3 doesn't.
bool namesOwnShop(const RHDict& request) {
    const int place = payloadOf(request).getInt("l");
    return place >= 0 && place < RHArray(Player::get()->getCommercialShopLine()).count();
}

/// An answer to an offer that this factory hasn't made, or has no use for any more.
bool isUselessHere(const RHDict& answer) {
    const WorkerManager& workers = *WorkerManager::get();
    if (typeOf(answer) == kWillWork)
        return workers.isUserIdWorkerAtFactory(senderOf(answer));
    return typeOf(answer) == kJobAccepted && (!namesOwnShop(answer) || workers.isUserIDWorkerAtShop(senderOf(answer)));
}

/// The devices of one account share these requests, but each has a factory of its own.
bool isForOtherFactory(const RHDict& request) {
    // An answer that carries no race id isn't judged by this test.
    const bool isOfUnknownRace =
        isRaceAnswer(request) && payloadOf(request).hasObject(RacingManager::kRaceId) && !settlesRace(request);
    return isOfUnknownRace || RacingManager::isTakenByOtherFactory(request) || isUselessHere(request);
}

bool isTooOld(const RHDict& request) {
    const double sent = PlatformInterface::dateFromString(request.getString("created_time"), kTimePattern);
    return PlatformInterface::getCurrentTime() - sent > kLifetime && !settlesRace(request);
}

// A request without a start date never ends this way. A length of 48 hours ends it 48 * 3600 =
// 172800 seconds after the start.
bool isCampaignOver(const RHDict& request) {
    const RHDict campaign = payloadOf(request).getDictionary("campaignDic");
    return campaign.hasObject("startDate") &&
           PlatformInterface::getCurrentTime() >
               campaign.getStartDate() + campaign.getDouble("lengthInHours") * kSecondsPerHour;
}

/// The sender writes the key, so only a request in the player's own folder is deleted.
void eraseInCloud(const RHDict& request) {
    const std::string folder = MessageList::folderOf(GameManager::get()->getCurrentUserId());
    gxLog("Erasing request %s of type %i", request.getString("id").c_str(), typeOf(request));
    const std::string key = request.getString("key");
    // Without a folder nothing is erased in the cloud. A key that points elsewhere is replaced by
    // an empty one, but the name is still passed on.
    if (!folder.empty())
        MessageList::eraseWhenSaved(folder, nameOf(request), MessageList::isRequestFile(key, folder) ? key : "");
}

template <class Test>
GxDictionary* findFirst(const GxArray* requests, Test isWanted) {
    for (GxDictionary* request : GxForeach<GxDictionary>(requests)) {
        if (isWanted(request))
            return request;
    }
    return nullptr;
}

/// What happened so long ago that its request would be refused for its age.
void forgetExpired(const RHDict& dates) {
    for (const std::string& name : dates.getAllKeys()) {
        if (PlatformInterface::getCurrentTime() - dates.getDouble(name) > kLifetime)
            dates.removeKeys({name});
    }
}

// Without a stake any will do. For a gift, a challenge and a race result in the pool, the two race
// types give 2.
int countOf(const GxArray* requests, std::initializer_list<int> types, std::optional<int> stake = {}) {
    int count = 0;
    for (const RHDict request : GxForeach<GxDictionary>(requests)) {
        count += std::count(types.begin(), types.end(), typeOf(request)) > 0 &&
                 (!stake || payloadOf(request).getInt("stakeIndex") == stake);
    }
    return count;
}

} // namespace

// Arriving

bool SocialManager::addRequest(const RHDict& request) {
    const std::string name = nameOf(request);
    if (request.isNull() || findFirst(requestPool_, [&](const RHDict& stored) { return nameOf(stored) == name; }))
        return false;
    // The payload can come as JSON text. It has to be parsed before the checks below, since they
    // look into it.
    if (!request.hasDictionary("data"))
        request.setDictionary("data", GxJSONConverter::getDictionary(request.getString("data")));
    const RHDict sender = request.getDictionaryEx("from");
    if (sender.getString("name").empty()) // Written before his login, as the result of a race that he broke off.
        sender.setString("name", RHDict(GameManager::get()->getFriendByID(senderOf(request))).getString("name"));
    // Expired and erased requests skip the early return, so that they reach erase below instead of
    // being left where they are.
    const bool canWait = !isTooOld(request) && !wasAlreadyErased(request.getString("id"), senderOf(request));
    // Returning here neither stores nor erases the request, so it can be offered again, here or to
    // another factory. The order matters: a request for another factory must not use up a place of
    // the day.
    if (canWait && (isForOtherFactory(request) || !takePlaceOfDay(request)))
        return false;
    // Legitimacy comes first, because actOnArrival has effects such as paying a refund. A request
    // that was erased before must not get that far.
    if (isRequestLegit(request) && !actOnArrival(payloadOf(request)))
        RHArray(requestPool_).addObject(request.data());
    else
        erase(request);
    if (settlesRace(request))
        RacingManager::get()->showOpenChallenges();
    return true;
}

bool SocialManager::takePlaceOfDay(const RHDict& request) {
    const int type = typeOf(request);
    if (type != kGift && type != kReferral)
        return true;
    // Strangers can't use up the places of friends.
    const std::string kind =
        (GameManager::get()->getFriendByID(senderOf(request)) ? "" : "strange ") + std::to_string(type) + ' ';
    // Friends and strangers, gifts and referrals make four separate counts. The space after the
    // type keeps type 1 from matching the names of type 12, and the names of strangers begin with
    // a word of their own. A sender who becomes a friend gets a new name here, and so needs a new
    // place.
    const std::string name = kind + nameOf(request);
    const RHDict dates = giftDates_;
    forgetExpired(dates);
    // A request that has its place keeps it, however many came since.
    if (dates.hasObject(name))
        return true;
    const double now = PlatformInterface::getCurrentTime();
    const std::vector<std::string> known = dates.getAllKeys();
    // The day is a sliding one of 86400 seconds, not a calendar date: a gift from 23 hours ago
    // counts, one from 25 hours ago doesn't. The absolute value also leaves out dates more than a
    // day ahead, as after the clock was set back.
    const auto isOfToday = [&](const std::string& gift) {
        return StringUtils::hasPrefix(gift, kind) && std::abs(now - dates.getDouble(gift)) < kSecondsPerDay;
    };
    // A refused request isn't recorded, so it can try again once a place is free.
    if (std::count_if(known.begin(), known.end(), isOfToday) >= kGiftsPerDay)
        return false;
    dates.setDouble(name, now);
    Player::get()->setShallSaveSocialData(true);
    return true;
}

// Changes nothing itself. The three general reasons are all worked out before the return, so that
// each one that applies is logged; the rules of the single types come after them.
bool SocialManager::isRequestLegit(const RHDict& request) const {
    const std::string sender = senderOf(request);
    const bool wasErased = wasAlreadyErased(request.getString("id"), sender);
    const bool hasExpired = isTooOld(request);
    const bool hasEnded = isCampaignOver(request);
    if (wasErased)
        gxLog("Facebook request was already added.");
    if (hasExpired)
        gxLog("%s : %s", __func__, "Facebook request expired.");
    if (hasEnded)
        gxLog("REQUEST DID EXPIRE MUST DELETE");
    if (wasErased || hasExpired || hasEnded)
        return false;

    const WorkerManager& workers = *WorkerManager::get();
    switch (typeOf(request)) {
    case kJobAccepted:
        return !isDoubleRequestForType(kJobAccepted, sender) && !workers.isUserIDWorkerAtShop(sender) &&
               namesOwnShop(request);
    case kWorkOffer:
        return !isDoubleRequestForType(kWorkOffer, sender); // Two friends can work for each other.
    case kWillWork:
        return !workers.isUserIdWorkerAtFactory(sender);
    case kChallengeNotice:
        return !payloadOf(request).hasObject("keyRaceRequest"); // Earlier versions sent the player his own challenges.
    default:
        return true;
    }
}

bool SocialManager::isDoubleRequestForType(int type, const std::string& senderId) const {
    GxDictionary* first = findFirst(requestPool_, [type](const RHDict& stored) { return typeOf(stored) == type; });
    return first && senderOf(first) == senderId;
}

// Erasing

bool SocialManager::wasAlreadyErased(const std::string& id, const std::string& senderId) const {
    return RHDict(erasedRequestIds_).hasObject(nameOf(id, senderId));
}

void SocialManager::eraseGameRequest(const std::string& id, const std::string& senderId) {
    const RHDict request = findFirst(requestPool_, [&](const RHDict& stored) {
        return stored.getString("id") == id && (senderId.empty() || senderOf(stored) == senderId);
    });
    // A request that isn't in the pool is still remembered, so addRequest will refuse it if it
    // comes later from that sender.
    if (request.isNull())
        rememberErasure(nameOf(id, senderId));
    else
        erase(request);
}

// Also called by addRequest for requests that never entered the pool.
void SocialManager::erase(const RHDict& request) {
    if (!isTooOld(request)) // Else its age keeps it out.
        rememberErasure(nameOf(request));
    // The cloud is touched only for requests of this build's own friend type.
    if (request.getString("friendType") == GameManager::get()->getBuildFriendType())
        eraseInCloud(request);
    RHArray(requestPool_).removeObject(request.data());
}

void SocialManager::rememberErasure(const std::string& name) {
    constexpr int kMost = 1000; // No two weeks bring so many, unless somebody wants to slow the game down.
    const RHDict erased = erasedRequestIds_;
    forgetExpired(erased);
    std::vector<std::string> oldest = erased.getAllKeys();
    // Makes room for one more name: with 1000 entries 1000 - 1000 + 1 = 1 is removed, with 999
    // none. Below that the difference is negative, and max keeps resize from getting it.
    oldest.resize(std::max(erased.count() - kMost + 1, 0));
    erased.removeKeys(oldest);
    // The time of erasing is kept, not that of sending. As a request is sent before it is erased,
    // its own age already refuses it when this entry expires.
    erased.setDouble(name, PlatformInterface::getCurrentTime());
    Player::get()->setShallSaveSocialData(true);
}

// Counting

int SocialManager::getNumberOfAllNotification() const {
    return RHArray(requestPool_).count();
}

int SocialManager::getNumberOfGiftNotification() const {
    return countOf(requestPool_, {kGift});
}

int SocialManager::getNumberOfRaceNotification() const {
    return countOf(requestPool_, {kRaceChallenge, kRaceResult});
}

int SocialManager::getNumberOfGrandPrixNotification() const {
    // These are also part of the race count, so the two must not be added up.
    return countOf(requestPool_, {kRaceChallenge, kRaceResult}, race::kLeaderboardStake);
}

int SocialManager::getNumberOfMailNotification() const {
    return countOf(requestPool_, {kMessage});
}

int SocialManager::getNumberOfJobNotification() const {
    // An accepted job isn't among these types and shows only in the count of all.
    return countOf(requestPool_, {kWillWork, kWorkOffer, kJobOffer});
}
