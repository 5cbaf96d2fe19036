#include "player/Player.h"

#include "S3/GxCloudFile.h"
#include "base/GxNotificationCenter.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/EventOrigin.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "products/CarLockManager.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>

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

void logMissingRequest() {
    gxLog("Player::checkIfCustomMessageAreAvailableOnS3Server - dictionary request.plist not found");
}

bool takeRequest(const RHDict& request) {
    if (request.count() == 0) {
        logMissingRequest();
        return false;
    }
    request.setString("friendType", GameManager::get()->getBuildFriendType());
    if (!request.hasObject("data") || !SocialManager::get()->addRequest(request))
        return false;
    GxNotificationCenter::get()->postNotification("Event.UpdateReqiest");
    return true;
}

bool takeEvents(const RHDict& events, const std::string& key) {
    if (events.isNull()) {
        gxLog("operator() : Dictionary \"tempMessage.plist\" not found.");
        return false;
    }
    for (const std::string& name : events.getAllKeys()) {
        gxLog("Try to add an event with key = %s", name.c_str());
        if (depthOf(events.getObject(name)) > kDeepestEvent) {
            gxLogError("Event refused: it is nested too deeply");
            continue;
        }
        EventOrigin::markAsMessage(events.getDictionary(name));
        EventManager::get()->addCustomEventByName(name, events);
    }
    CloudFolder::file(key)->deleteOnCloud([](GxCloudError* error) {
        if (error)
            CloudFolder::logError("", error);
    });
    return true;
}

/// One walk through the list of messages. What was taken leaves the list, which is sent back once, after the last
/// download: uploads that ran side by side could arrive in the wrong order.
class MessageCheck : public GxObject {
public:
    MessageCheck(std::string folder, GxArray* entries) : folder_(std::move(folder)), entries_(entries) {}

    void start() {
        for (GxObject* entry : *GxArray::createWithArray(entries_)) {
            const auto* name = dynamic_cast<GxString*>(entry);
            if (name && gxIsPlainName(name->getCString()))
                download(entry, folder_ + name->getCString());
            else if (takeRequest(dynamic_cast<GxDictionary*>(entry)))
                remove(entry);
        }
        endStep();
    }

private:
    void download(const GxPointer<GxObject>& entry, const std::string& key) {
        static int downloads = 0;
        const std::string path = PlatformInterface::getDocumentPath(gxFormat("request%i.plist", ++downloads));
        ++openSteps_;
        const auto takeAnswer = [self = GxPointer(this), entry, key, path](GxCloudError* error) {
            gxLog("in downloadFromCloud");
            if (error)
                gxLog("error %s", error->prettyPrint());
            else if (takeFile(path, key))
                self->remove(entry);
            self->endStep();
        };
        CloudFolder::file(key)->downloadFromCloud(path, takeAnswer);
    }

    static bool takeFile(const std::string& path, const std::string& key) {
        gxLog("localfilename %s", path.c_str());
        const RHDict message = CloudFolder::readDictionary(path);
        PlatformInterface::removeFile(path);
        if (StringUtils::hasSuffix(key, ".plist"))
            return takeEvents(message, key);
        return StringUtils::hasSuffix(key, ".req") && takeRequest(message);
    }

    void remove(const GxObject* entry) {
        entries_->removeObject(entry);
        changed_ = true;
    }

    void endStep() {
        if (--openSteps_ > 0 || !changed_)
            return;
        gxLog("%s", RHArray(entries_).prettyPrint().c_str());
        const std::string path = PlatformInterface::getDocumentPath(CloudFolder::kMessageListName);
        DiskDataManager* store = DiskDataManager::get();
        store->setWriteOnMainThread(true);
        store->serializeToEncryptedXML(entries_.data(), path);
        store->setWriteOnMainThread(false);
        CloudFolder::file(folder_ + CloudFolder::kMessageListName)->uploadToCloud(path, nullptr);
    }

    std::string folder_;
    GxPointer<GxArray> entries_;
    int openSteps_ = 1; // The walk, and each download.
    bool changed_ = false;
};

} // namespace

void Player::checkIfNewDataAreOnServer() {
    EventManager::get()->initOnlineEvent();
    CarLockManager::get()->checkIfCarDataAreAvailableOnServer();
    checkIfCustomMessageAreAvailableOnS3Server();
    loadAsynchronousGameValueFromServer();
}

void Player::checkIfCustomMessageAreAvailableOnS3Server(float) {
    const std::string folder = CloudFolder::ofPlayer();
    if (isPauseActions() || folder.empty() || !PlatformInterface::isConnectedToNet())
        return;
    GameManager::get()->fetchMessagesList([folder](bool ok, GxArray* entries) {
        if (ok)
            gxAutorelease(new MessageCheck(folder + "message/", entries))->start();
    });
}

void Player::checkIfCustomMessageAreAvailableOnS3ServerDelayed(float interval) {
    gxLog("checkIfCustomMessageAreAvailableOnS3ServerDelayed : my delay = %f", interval);
    schedule(&Player::checkIfCustomMessageAreAvailableOnS3Server, interval, kGxRepeatForever, kSecondsUntilFirstCheck);
}
