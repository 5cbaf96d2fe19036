/*
 * Fetches the player's message list from the cloud and takes in what it holds: requests from other
 * players and event letters. A check first drops waiting requests that are no longer listed, then
 * limits the list to the newest entries of each kind and takes them in portions over several
 * frames. An entry is either a whole request or the name of a file, which is downloaded
 * separately. Refused entries are finally taken out of the list. Since answers come late, the
 * folder is carried along and compared with the current player's when they arrive.
 */
#include "player/Player.h"

#include "S3/GxCloudFile.h"
#include "base/GxNotificationCenter.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/EventLetters.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "products/CarLockManager.h"
#include "racing/RacingManager.h"
#include "services/GameManager.h"
#include "services/MessageList.h"
#include "services/Outbox.h"
#include "social/RequestCheck.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"

#include <algorithm>
#include <set>
#include <vector>

namespace {

constexpr float kSecondsUntilFirstCheck = 10;
// 64 << 10 is 65536 bytes, the limit for a downloaded file; a stub may have 2 << 10, or 2048, as
// JSON.
constexpr std::size_t kMostBytesOfFile = 64 << 10;
constexpr std::size_t kMostBytesOfStub = 2 << 10;
constexpr int kMostRequests = 100;
constexpr int kMostLetters = 10;

bool isRequestName(const std::string& name) {
    return gxIsPlainName(name) && StringUtils::hasSuffix(name, ".req");
}

// The list's own name is left out, so that an entry can't make the game take the list for a
// letter.
bool isLetterName(const std::string& name) {
    return gxIsPlainName(name) && StringUtils::hasSuffix(name, ".plist") && name != CloudFolder::kMessageListName;
}

/// He may load another factory before an answer comes. What the cloud has for this player then waits there for him.
bool isOfCurrentPlayer(const std::string& folder) {
    return folder == MessageList::folderOf(GameManager::get()->getCurrentUserId());
}

/// False for what no game sends.
bool takeRequest(const RHDict& received) {
    const RHDict request = checkRequest(received);
    if (request.isNull())
        return false;
    request.setString("friendType", GameManager::get()->getBuildFriendType());
    request.setString("key", request.getString("key")); // By having one, it is known to come from the list.
    // A valid request that isn't added still counts as taken, so its caller doesn't treat it as
    // refused.
    if (SocialManager::get()->addRequest(request))
        GxNotificationCenter::get()->postNotification("Event.UpdateReqiest");
    return true;
}

void takeEvents(const RHDict& events) {
    int left = kMostLetters;
    for (const std::string& name : events.getAllKeys()) {
        if (left-- <= 0)
            break;
        gxLog("Try to add an event with key = %s", name.c_str());
        EventLetters::take(events.getDictionary(name));
    }
}

// Files

/// An event is taken once, and leaves the list. A request stays there until it is answered.
void takeFile(const std::string& folder, const std::string& name, const RHDict& message) {
    if (message.isNull()) {
        gxLogError("The letter %s is damaged or far too long", name.c_str());
    } else if (isRequestName(name)) {
        // dropUnlisted finds the request again by this key, which it builds in the same way from
        // the list.
        message.setString("key", folder + name);
        if (takeRequest(message))
            return;
        gxLogError("The request %s was refused", name.c_str());
    } else {
        takeEvents(message);
    }
    MessageList::eraseWhenSaved(folder, name, /*key*/ folder + name);
}

void fetchFile(const std::string& folder, const std::string& name) {
    static std::set<std::string> fetched; // Once a run: a request stays in the list.
    const std::string key = folder + name;
    // A file whose erasure is still waiting was taken already, though the list may still name it.
    const bool wasTaken = Outbox::get()->isWaiting(Outbox::kErasure, name);
    if (wasTaken || !fetched.insert(key).second)
        return;
    static int downloads = 0;
    // The counter gives each download its own path, such as request1.plist and request2.plist, so
    // that parallel ones don't overwrite each other.
    const std::string path = PlatformInterface::getDocumentPath(gxFormat("request%i.plist", ++downloads));
    const GxPointer<GxCloudFile> file = CloudFolder::file(key);
    file->limitDownload(kMostBytesOfFile);
    file->downloadFromCloud(path, [=](GxCloudError* error) {
        const RHDict message = error ? nullptr : CloudFolder::readDictionary(path);
        PlatformInterface::removeFile(path);
        // The key is forgotten, so that the file can be fetched again once this player is back.
        if (!isOfCurrentPlayer(folder)) {
            fetched.erase(key);
            return;
        }
        // A proven download that can't be read is a bad file, which takeFile erases. Without that
        // proof the failure may pass, so the key is forgotten and a later check tries again.
        if (!message.isNull() || file->isDownloadProven())
            return takeFile(folder, name, message);
        gxLog("%s couldn't be fetched: %s", name.c_str(), error ? error->prettyPrint() : "something else came");
        fetched.erase(key);
    });
}

// The list

using Entries = std::vector<GxPointer<GxObject>>;

/// Of a file, or of a whole request.
std::string nameOfEntry(GxObject* entry) {
    const auto* name = dynamic_cast<GxString*>(entry);
    return name ? name->getText() : Request::nameOf(dynamic_cast<GxDictionary*>(entry));
}

/// What is left of a challenge that was accepted.
bool isStub(const RHDict& entry) {
    return !entry.isNull() && !entry.hasObject("data");
}

/// Strangers can't push out what friends have sent.
Entries newestFirst(const GxArray& list) {
    std::set<std::string> friends;
    for (const RHDict person : GxForeach<GxDictionary>(GameManager::get()->getAllGamePlayingFriends()))
        friends.insert(person.getString("id"));
    // Each kind has its own allowance, so a flood of one can't use up another's. Of 130 requests
    // from strangers the last 100 are kept, and a letter listed before them still gets in.
    int letters = kMostLetters, ofFriends = kMostRequests, ofStrangers = kMostRequests, stubs = kMostRequests;
    Entries newest;
    // The newest entries stand at the end. Comparing before decrementing lets the unsigned index
    // stop at 0, also for an empty list.
    for (std::size_t index = list.count(); index-- > 0;) {
        GxObject* entry = list.objectAtIndex(index);
        const RHDict request = dynamic_cast<GxDictionary*>(entry);
        int& left = isStub(request)                             ? stubs
                    : isLetterName(nameOfEntry(entry))          ? letters
                    : friends.count(Request::senderOf(request)) ? ofFriends
                                                                : ofStrangers;
        if (left == 0)
            continue;
        --left;
        newest.emplace_back(entry);
    }
    return newest;
}

/// Another device of the player's has answered what isn't listed any more, or its sender has taken it back.
void dropUnlisted(const std::string& folder, const GxArray& entries) {
    std::set<std::string> listed;
    for (GxObject* entry : entries) {
        const auto* file = dynamic_cast<const GxString*>(entry);
        const RHDict request = dynamic_cast<GxDictionary*>(entry);
        // A stub isn't counted as listed, so the accepted challenge leaves the waiting requests.
        if (!isStub(request))
            listed.insert(file ? folder + file->getText() : Request::nameOf(request));
    }
    const RHArray waiting = SocialManager::get()->getRequestPool();
    // The loop runs over a copy, because it removes from the pool itself.
    const RHArray before = GxArray::createWithArray(waiting);
    for (const RHDict request : GxForeach<GxDictionary>(before)) {
        // Requests without a key didn't come from the list and stay. The others may be listed by
        // file key or by name.
        if (request.hasObject("key") && listed.count(request.getString("key")) == 0 &&
            listed.count(Request::nameOf(request)) == 0)
            waiting.removeObject(request.data());
    }
    if (waiting.count() < before.count())
        GxNotificationCenter::get()->postNotification("Event.UpdateReqiest");
}

/// Leaves the newest, without those that were refused.
void sift(const std::string& folder, const std::set<std::string>& refused) {
    const auto keepTheRest = [refused](GxArray* list) {
        const std::size_t before = list->count();
        // The limits are applied anew to the list that is handed over here, which may differ from
        // the one read earlier.
        const Entries newest = newestFirst(*list);
        list->removeAllObjects();
        // Backwards, to restore the list's order: from a, b, c with b refused, newest is c, b, a
        // and the list becomes a, c.
        for (auto entry = newest.rbegin(); entry != newest.rend(); ++entry) {
            if (refused.count(nameOfEntry(*entry)) == 0)
                list->addObject(*entry);
        }
        return list->count() < before;
    };
    MessageList::change(folder, keepTheRest, {});
}

bool takeEntry(const std::string& folder, GxObject* entry) {
    const RHDict request = dynamic_cast<GxDictionary*>(entry);
    if (isStub(request))
        return GxJSONConverter::getJSON(request)->getText().size() <= kMostBytesOfStub;
    if (!request.isNull())
        return takeRequest(request);
    const std::string name = nameOfEntry(entry);
    if (!isRequestName(name) && !isLetterName(name))
        return false;
    // True just means that the name is acceptable; takeFile judges the content when the download
    // arrives.
    fetchFile(folder, name);
    return true;
}

/// The oldest first, and a few in each frame: who writes them can make each as long as a race.
void takeEntries(const std::string& folder, Entries newest, std::set<std::string> refused, bool isFlood) {
    // Asked again for each portion, as the player may have changed between frames.
    if (!isOfCurrentPlayer(folder))
        return;
    constexpr int kBytesInEachFrame = 40 << 10, kLeastBytes = 1 << 10;
    for (int left = kBytesInEachFrame; left > 0 && !newest.empty();) {
        const GxPointer<GxObject> entry = newest.back();
        newest.pop_back();
        // Each entry costs 1024 plus the length of its data, so 40960 lets through at most 40
        // entries. A single one with 50000 bytes is still taken, and then the portion ends.
        left -=
            kLeastBytes + static_cast<int>(RHDict(dynamic_cast<GxDictionary*>(entry.data())).getString("data").size());
        if (takeEntry(folder, entry))
            continue;
        refused.insert(nameOfEntry(entry));
        // A refused request may belong to a file, which would stay in the cloud if only the entry
        // went.
        const std::string key = RHDict(dynamic_cast<GxDictionary*>(entry.data())).getString("key");
        if (MessageList::isRequestFile(key, folder))
            CloudFolder::file(key)->deleteOnCloud({});
    }
    if (!newest.empty()) {
        gxAfter(GameManager::get(), 0, [=] { takeEntries(folder, newest, refused, isFlood); });
        return;
    }
    RacingManager::get()->forgetIgnoredChallenges();
    // Without refusals or surplus entries there is nothing to take out, so the list isn't written.
    if (refused.empty() && !isFlood)
        return;
    gxLogError("Letters refused: %i%s", static_cast<int>(refused.size()), isFlood ? ", and all but the newest" : "");
    sift(folder, refused);
}

} // namespace

void Player::checkIfNewDataAreOnServer() {
    EventManager::get()->initOnlineEvent();
    CarLockManager::get()->checkIfCarDataAreAvailableOnServer();
    checkIfCustomMessageAreAvailableOnS3Server();
    loadAsynchronousGameValueFromServer();
}

void Player::checkIfCustomMessageAreAvailableOnS3Server(float) {
    const std::string folder = MessageList::folderOf(GameManager::get()->getCurrentUserId());
    if (isPauseActions() || folder.empty() || !PlatformInterface::isConnectedToNet() ||
        !GameManager::get()->isGameSettled())
        return;
    GameManager::get()->fetchMessagesList([folder](bool ok, GxArray* entries) {
        if (!ok || !isOfCurrentPlayer(folder))
            return;
        // Needs the full list: after the limits, requests beyond them would look withdrawn.
        dropUnlisted(folder, *entries);
        const Entries newest = newestFirst(*entries);
        takeEntries(folder, newest, {}, newest.size() < entries->count());
    });
}

void Player::checkIfCustomMessageAreAvailableOnS3ServerDelayed(float interval) {
    gxLog("checkIfCustomMessageAreAvailableOnS3ServerDelayed : my delay = %f", interval);
    // The first check has a delay of its own, 10 seconds, whatever the interval is.
    schedule(&Player::checkIfCustomMessageAreAvailableOnS3Server, interval, kGxRepeatForever, kSecondsUntilFirstCheck);
}
