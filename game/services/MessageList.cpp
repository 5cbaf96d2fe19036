#include "services/MessageList.h"

#include "S3/GxCloudFile.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "ext/StringUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "services/GameManager.h"

#include <deque>

namespace {

struct Operation {
    std::string key;
    /// True when the list must be sent back.
    std::function<bool(GxArray* entries)> change;
    std::function<void(bool success, GxArray* entries)> done;
};

/// The first one is running.
std::deque<Operation>& operations() {
    static auto& waiting = *new std::deque<Operation>(); // Its engine objects must not die after the engine.
    return waiting;
}

void startFirst();

void finishFirst(const std::string& path, GxArray* entries) {
    PlatformInterface::removeFile(path);
    const Operation finished = std::move(operations().front());
    operations().pop_front();
    if (!operations().empty())
        startFirst();
    if (finished.done)
        finished.done(entries, entries);
}

/// Null unless it is known what the list holds.
GxArray* entriesAfter(GxCloudError* error, const std::string& path) {
    if (!error)
        return GxPropertyListSerialization::readArray(path);
    if (CloudFolder::isMissing(error))
        return GxArray::create();
    CloudFolder::logError("", error);
    return nullptr;
}

void sendBack(const std::string& path, const GxPointer<GxArray>& entries) {
    if (!GxPropertyListSerialization::serializeToXML(entries.data(), path))
        return finishFirst(path, nullptr);
    CloudFolder::file(operations().front().key)->uploadToCloud(path, [path, entries](GxCloudError* error) {
        if (error)
            CloudFolder::logError("", error);
        finishFirst(path, error ? nullptr : entries.data());
    });
}

void startFirst() {
    static int started = 0;
    const std::string path = PlatformInterface::getDocumentPath(gxFormat("listMessages%i.plist", ++started));
    CloudFolder::file(operations().front().key)->downloadFromCloud(path, [path](GxCloudError* error) {
        GxArray* entries = entriesAfter(error, path);
        if (const Operation& running = operations().front(); entries && running.change && running.change(entries))
            sendBack(path, entries);
        else
            finishFirst(path, entries);
    });
}

void enqueue(const std::string& folder, decltype(Operation::change) change, decltype(Operation::done) done) {
    if (folder.empty() || !PlatformInterface::isConnectedToNet()) {
        if (done)
            done(false, nullptr);
        return;
    }
    operations().push_back({folder + CloudFolder::kMessageListName, std::move(change), std::move(done)});
    if (operations().size() == 1)
        startFirst();
}

} // namespace

std::string MessageList::folderOf(const std::string& userId) {
    return gxIsPlainName(userId) ? GameManager::get()->getBuildPrefix() + userId + "/message/" : "";
}

bool MessageList::isRequestFile(const std::string& key, const std::string& folder) {
    return !folder.empty() && StringUtils::hasPrefix(key, folder) && gxIsPlainName(key.substr(folder.size())) &&
           StringUtils::hasSuffix(key, ".req");
}

void MessageList::read(const std::string& folder, std::function<void(bool, GxArray*)> done) {
    enqueue(folder, {}, std::move(done));
}

void MessageList::add(const std::string& folder, GxObject* entry) {
    const auto append = [entry = GxPointer(entry)](GxArray* entries) {
        entries->addObject(entry);
        return true;
    };
    enqueue(folder, append, {});
}

void MessageList::remove(const std::string& folder, std::function<bool(GxObject*)> isToGo, Done done) {
    const auto sift = [isToGo](GxArray* entries) {
        const std::size_t before = entries->count();
        for (GxObject* entry : *GxArray::createWithArray(entries)) {
            if (isToGo(entry))
                entries->removeObject(entry);
        }
        return entries->count() != before;
    };
    enqueue(folder, sift, [done](bool success, GxArray*) {
        if (done)
            done(success);
    });
}
