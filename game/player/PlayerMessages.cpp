#include "player/Player.h"

#include "S3/GxCloudFile.h"
#include "base/GxNotificationCenter.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/EventOrigin.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "products/CarLockManager.h"
#include "services/GameManager.h"
#include "services/MessageList.h"
#include "services/Outbox.h"
#include "social/SocialManager.h"

#include <algorithm>
#include <set>

namespace {

constexpr float kSecondsUntilFirstCheck = 10;
/// An event is saved some levels down in the event log. One that only just fits into a property list by itself would
/// keep the whole log from being written.
constexpr int kDeepestEvent = 64;

int depthOf(const GxObject* object) {
    int below = 0;
    if (const auto* array = dynamic_cast<const GxArray*>(object)) {
        for (const GxObject* element : *array)
            below = std::max(below, depthOf(element));
    } else if (const auto* dictionary = dynamic_cast<const GxDictionary*>(object)) {
        for (const auto& [key, value] : *dictionary)
            below = std::max(below, depthOf(value));
    }
    return below + 1;
}

void takeRequest(const RHDict& request) {
    if (request.count() == 0)
        return gxLog("Player::checkIfCustomMessageAreAvailableOnS3Server - dictionary request.plist not found");
    request.setString("friendType", GameManager::get()->getBuildFriendType());
    if (request.hasObject("data") && SocialManager::get()->addRequest(request))
        GxNotificationCenter::get()->postNotification("Event.UpdateReqiest");
}

void takeEvents(const RHDict& events) {
    for (const std::string& name : events.getAllKeys()) {
        gxLog("Try to add an event with key = %s", name.c_str());
        if (depthOf(events.getObject(name)) > kDeepestEvent) {
            gxLogError("Event refused: it is nested too deeply");
            continue;
        }
        EventOrigin::markAsMessage(events.getDictionary(name));
        EventManager::get()->addCustomEventByName(name, events);
    }
}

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
    const RHDict message = CloudFolder::readDictionary(path);
    PlatformInterface::removeFile(path);
    if (StringUtils::hasSuffix(name, ".req")) {
        message.setString("key", folder + name);
        takeRequest(message);
    } else if (message.isNull()) {
        gxLog("operator() : Dictionary \"tempMessage.plist\" not found.");
    } else if (StringUtils::hasSuffix(name, ".plist")) {
        takeEvents(message);
        erase(folder, name);
    }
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

void takeEntries(const std::string& folder, const GxArray& entries) {
    for (GxObject* entry : entries) {
        const auto* name = dynamic_cast<GxString*>(entry);
        if (name && gxIsPlainName(name->getText()))
            fetchFile(folder, name->getText());
        else
            takeRequest(dynamic_cast<GxDictionary*>(entry));
    }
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
