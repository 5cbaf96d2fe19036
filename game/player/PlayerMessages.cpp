#include "player/Player.h"

#include "S3/GxCloudFile.h"
#include "base/GxNotificationCenter.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/EventLetters.h"
#include "events/EventManager.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "products/CarLockManager.h"
#include "services/GameManager.h"
#include "services/MessageList.h"
#include "services/Outbox.h"
#include "social/RequestCheck.h"
#include "social/SocialManager.h"

#include <algorithm>
#include <set>
#include <vector>

namespace {

constexpr float kSecondsUntilFirstCheck = 10;
constexpr std::size_t kMostBytesOfFile = 64 << 10;
constexpr int kMostRequests = 100;
constexpr int kMostLetters = 10;

bool isRequestName(const std::string& name) {
    return gxIsPlainName(name) && StringUtils::hasSuffix(name, ".req");
}

bool isLetterName(const std::string& name) {
    return gxIsPlainName(name) && StringUtils::hasSuffix(name, ".plist") && name != CloudFolder::kMessageListName;
}

/// False for what no game sends.
bool takeRequest(const RHDict& received) {
    const RHDict request = checkRequest(received);
    if (request.isNull())
        return false;
    request.setString("friendType", GameManager::get()->getBuildFriendType());
    if (SocialManager::get()->addRequest(request))
        GxNotificationCenter::get()->postNotification("Event.UpdateReqiest");
    return true;
}

void takeEvents(const RHDict& events) {
    int left = kMostLetters;
    for (const std::string& name : events.getAllKeys()) {
        if (left-- > 0)
            EventLetters::take(events.getDictionary(name));
    }
}

// Files

/// From the folder and its list, once the game is saved.
void erase(const std::string& folder, const std::string& name) {
    const RHDict erasure = RHDict::create();
    erasure.setString("folder", folder);
    erasure.setString("name", name);
    erasure.setString("key", folder + name);
    Outbox::get()->send(Outbox::kErasure, name, erasure);
}

/// An event is taken once, and leaves the list. A request stays there until it is answered.
void takeFile(const std::string& folder, const std::string& name, const std::string& path) {
    gxLog("localfilename %s", path.c_str());
    const std::string bytes = GxFileUtils::get()->readFile(path).value_or("");
    const bool isTooLong = bytes.size() > kMostBytesOfFile;
    const RHDict message = isTooLong ? nullptr : CloudFolder::readDictionary(path);
    PlatformInterface::removeFile(path);
    if (message.isNull() && bytes.find("</plist>") == std::string::npos)
        return gxLog("operator() : Dictionary \"tempMessage.plist\" not found."); // Perhaps a hotel's login page.

    if (isRequestName(name)) {
        message.setString("key", folder + name);
        if (takeRequest(message))
            return;
        gxLogError("The request %s was refused", name.c_str());
    } else {
        takeEvents(message);
    }
    erase(folder, name);
}

void fetchFile(const std::string& folder, const std::string& name) {
    static std::set<std::string> fetched; // Once a run, or an unreadable one would come with every check.
    const std::string key = folder + name;
    const bool wasTaken = Outbox::get()->isWaiting(Outbox::kErasure, name);
    if (wasTaken || !fetched.insert(key).second)
        return;
    static int downloads = 0;
    const std::string path = PlatformInterface::getDocumentPath(gxFormat("request%i.plist", ++downloads));
    CloudFolder::file(key)->downloadFromCloud(path, [=](GxCloudError* error) {
        gxLog("in downloadFromCloud");
        if (!error)
            return takeFile(folder, name, path);
        gxLog("error %s", error->prettyPrint());
        fetched.erase(key);
    });
}

// The list

std::string nameIn(GxObject* entry) {
    const auto* name = dynamic_cast<GxString*>(entry);
    return name ? name->getText() : "";
}

/// What is left of a challenge that was accepted.
bool isStub(const RHDict& entry) {
    return !entry.isNull() && !entry.hasObject("data");
}

/// The oldest first, as in the list.
std::vector<GxPointer<GxObject>> newestOf(const GxArray& entries) {
    int letters = kMostLetters, requests = kMostRequests, stubs = kMostRequests;
    std::vector<GxPointer<GxObject>> newest;
    for (std::size_t index = entries.count(); index-- > 0 && letters + requests + stubs > 0;) {
        GxObject* entry = entries.objectAtIndex(index);
        int& left = isLetterName(nameIn(entry))                  ? letters
                    : isStub(dynamic_cast<GxDictionary*>(entry)) ? stubs
                                                                 : requests;
        if (left == 0)
            continue;
        --left;
        newest.emplace_back(entry);
    }
    std::reverse(newest.begin(), newest.end());
    return newest;
}

bool isAllowed(GxObject* entry) {
    const std::string name = nameIn(entry);
    const RHDict request = dynamic_cast<GxDictionary*>(entry);
    return isRequestName(name) || isLetterName(name) || isStub(request) || !checkRequest(request).isNull();
}

/// True when something had to go.
bool sift(GxArray* entries) {
    const std::size_t before = entries->count();
    const std::vector<GxPointer<GxObject>> newest = newestOf(*entries);
    entries->removeAllObjects();
    for (GxObject* entry : newest) {
        if (isAllowed(entry))
            entries->addObject(entry);
    }
    return entries->count() < before;
}

void takeEntries(const std::string& folder, const GxArray& entries) {
    const std::vector<GxPointer<GxObject>> newest = newestOf(entries);
    int refused = static_cast<int>(entries.count() - newest.size());
    for (GxObject* entry : newest) {
        const std::string name = nameIn(entry);
        const RHDict request = dynamic_cast<GxDictionary*>(entry);
        if (isRequestName(name) || isLetterName(name)) {
            fetchFile(folder, name);
        } else if (!isStub(request) && !takeRequest(request)) {
            ++refused;
            if (const std::string key = request.getString("key"); MessageList::isRequestFile(key, folder))
                CloudFolder::file(key)->deleteOnCloud({});
        }
    }
    if (refused == 0)
        return;
    gxLogError("Letters refused: %i", refused);
    MessageList::change(folder, sift, {});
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
        if (ok)
            takeEntries(folder, *entries);
    });
}

void Player::checkIfCustomMessageAreAvailableOnS3ServerDelayed(float interval) {
    gxLog("checkIfCustomMessageAreAvailableOnS3ServerDelayed : my delay = %f", interval);
    schedule(&Player::checkIfCustomMessageAreAvailableOnS3Server, interval, kGxRepeatForever, kSecondsUntilFirstCheck);
}
