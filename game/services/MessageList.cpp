/*
 * Reads and changes the message lists in the cloud, one list at a time. Calls become operations in
 * one shared queue: runNext downloads the list of the first, takeNext then gathers all that wait
 * for that list, and they work on the same array in turn. If it was changed, sendBack uploads it;
 * finish starts the next journey and reports the results. Around this, deliver and erase put a
 * second step: a request's own file is uploaded before the list gets its entry, and deleted only
 * after the list was dealt with.
 */
#include "services/MessageList.h"

#include "S3/GxCloudFile.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "ext/GxJSONConverter.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "online/RemoteNotification.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "services/GameManager.h"
#include "services/Outbox.h"
#include "social/RequestType.h"

#include <algorithm>
#include <vector>

namespace {

/// Far more than a busy week brings. A longer one would take too much of a frame.
constexpr std::size_t kMostBytes = 512 << 10;

struct Operation {
    // The cloud key of the list itself, not of its folder. Operations with equal keys are taken
    // together.
    std::string key;
    /// True when the list must be sent back.
    std::function<bool(GxArray* entries)> change;
    // May be empty. The entries are the array that all operations of the same journey have shared.
    std::function<void(bool success, GxArray* entries)> done;
};

using Operations = std::vector<Operation>;

struct Queue {
    Operations waiting;
    bool isRunning = false;
};

Queue& queue() {
    static auto& instance = *new Queue(); // Its engine objects must not die after the engine.
    return instance;
}

/// All that wait for the same list share its journey there and back.
Operations takeNext() {
    Operations& waiting = queue().waiting;
    const std::string key = waiting.front().key;
    // Order is kept on both sides: from A1, B1, A2 the operations A1 and A2 are taken, in that
    // order, and B1 goes on waiting. The key above is a copy because this moves the elements. The
    // queue mustn't be empty.
    const auto next = std::stable_partition(waiting.begin(), waiting.end(),
                                            [&](const Operation& operation) { return operation.key != key; });
    Operations together(std::make_move_iterator(next), std::make_move_iterator(waiting.end()));
    waiting.erase(next, waiting.end());
    return together;
}

void runNext();

void finish(const Operations& operations, const std::string& path, GxArray* entries, bool isSent) {
    PlatformInterface::removeFile(path);
    // The next journey starts before the callbacks run. One that asks for another operation then
    // finds the queue in order: the operation lines up behind a running journey, or starts one
    // itself.
    queue().isRunning = false;
    runNext();
    for (const Operation& operation : operations) {
        // A read succeeds as soon as there are entries, even if the upload for its companions
        // failed. An operation with a change also needs the upload, unless none was necessary.
        if (operation.done)
            operation.done(entries && (isSent || !operation.change), entries);
    }
}

/// The end of the element that begins there, which may hold others of its name.
std::size_t endOfElement(const std::string& xml, std::size_t begin, const std::string& name) {
    const std::string opening = '<' + name + '>', closing = "</" + name + '>';
    int depth = 0;
    // With one dictionary inside another the depth goes 1, 2, 1, 0, and the end lies behind the
    // outer closing tag. An element that is never closed gives npos.
    for (std::size_t at = begin; at != std::string::npos; at = xml.find('<', at + 1)) {
        if (xml.compare(at, opening.size(), opening) == 0)
            ++depth;
        else if (xml.compare(at, closing.size(), closing) == 0 && --depth == 0)
            return at + closing.size();
    }
    return std::string::npos;
}

/// Anybody can write into the list. What reads by itself is kept, or one slip would end all mail.
GxArray* readEachEntry(const std::string& xml) {
    constexpr int kMostSlips = 5;
    GxArray* entries = GxArray::create();
    std::size_t at = xml.find("<array>");
    // Without an array tag, npos + 1 wraps to 0 and the search begins at the start of the text.
    // After five slips the rest is given up, and what was read until then is kept.
    for (int slips = 0; slips < kMostSlips && (at = xml.find('<', at + 1)) != std::string::npos;) {
        const bool isRequest = xml.compare(at, 6, "<dict>") == 0;
        if (!isRequest && xml.compare(at, 8, "<string>") != 0)
            continue;
        const std::size_t end = endOfElement(xml, at, isRequest ? "dict" : "string");
        const std::string entry = end == std::string::npos ? "" : xml.substr(at, end - at);
        // Each entry is parsed in a small document of its own, so a malformed one spoils only
        // itself.
        const RHDict read = GxPropertyListSerialization::dictionaryFromXML(
            "<plist><dict><key>entry</key>" + entry + "</dict></plist>", "an entry");
        if (read.hasObject("entry"))
            entries->addObject(read.getObject<GxObject>("entry"));
        else
            ++slips;
        // Going on behind the entry keeps its inner dictionaries and strings from being taken for
        // entries. An unclosed one has no end, so the search goes on inside it.
        if (!entry.empty())
            at = end - 1;
    }
    return entries;
}

void sendBack(const Operations& operations, const std::string& path, const GxPointer<GxArray>& entries) {
    if (!GxPropertyListSerialization::serializeToXML(entries.data(), path))
        return finish(operations, path, entries, /*isSent*/ false);
    // The copies in the lambda keep the operations and the entries alive until the upload ends;
    // only then does finish remove the file.
    CloudFolder::file(operations.front().key)->uploadToCloud(path, [=](GxCloudError* error) {
        if (error)
            CloudFolder::logError("", error);
        finish(operations, path, entries, !error);
    });
}

/// No game writes so much. Whoever does wants to slow this one down.
void cutFlood(GxArray* entries) {
    constexpr std::size_t kMostEntries = 2000;
    if (entries->count() <= kMostEntries)
        return;
    const GxPointer<GxArray> newest = GxArray::create();
    // The last entries are the newest, since add appends. Of 2500 the first 500 go. Cutting alone
    // doesn't have the list sent back: it travels with the next change.
    for (std::size_t index = entries->count() - kMostEntries; index < entries->count(); ++index)
        newest->addObject(entries->objectAtIndex(index));
    entries->removeAllObjects();
    entries->addObjectsFromArray(newest);
}

/// True when there was one.
bool removeWhere(GxArray* entries, const std::function<bool(GxObject*)>& isToGo) {
    const std::size_t before = entries->count();
    for (GxObject* entry : *GxArray::createWithArray(entries)) {
        if (isToGo(entry))
            entries->removeObject(entry);
    }
    return entries->count() < before;
}

/// Of containers within each other.
int countLevels(const GxObject* entry) {
    // A string has 0 levels, an empty list 1, and a dictionary that holds a list of strings 2.
    int inside = 0;
    if (const auto* list = dynamic_cast<const GxArray*>(entry)) {
        for (const GxObject* element : *list)
            inside = std::max(inside, countLevels(element));
    } else if (const auto* record = dynamic_cast<const GxDictionary*>(entry)) {
        for (const auto& [key, value] : *record)
            inside = std::max(inside, countLevels(value));
    } else {
        return 0;
    }
    return inside + 1;
}

/// A request has two levels. With a very deep entry the list could be read, but never written again. True when there
/// was one: friends with an older game can't write to this list until it has gone.
bool dropDeepEntries(GxArray* entries) {
    constexpr int kMostLevels = 10;
    return removeWhere(entries, [](GxObject* entry) { return countLevels(entry) > kMostLevels; });
}

void runNext() {
    if (queue().isRunning || queue().waiting.empty())
        return;
    queue().isRunning = true;
    static int started = 0;
    const std::string path = PlatformInterface::getDocumentPath(gxFormat("listMessages%i.plist", ++started));
    // The operation stays in the queue during the download, so those that arrive for the same list
    // in the meantime are still taken along.
    const GxPointer<GxCloudFile> file = CloudFolder::file(queue().waiting.front().key);
    file->limitDownload(kMostBytes);
    file->downloadFromCloud(path, [path, file](GxCloudError* error) {
        const Operations operations = takeNext();
        GxArray* entries = error ? nullptr : GxPropertyListSerialization::readArray(path);
        // A list that is proven to have come but can't be read is rebuilt, and sent back even if
        // no operation changes it. After an error the rebuilding begins with an empty text and
        // gives an empty list.
        bool isChanged = !entries && file->isDownloadProven();
        if (isChanged) {
            gxLogError("The message list %s is damaged or far too long", operations.front().key.c_str());
            entries = readEachEntry(error ? "" : GxFileUtils::get()->readFile(path).value_or(""));
        } else if (CloudFolder::isMissing(error)) {
            // Reading alone doesn't create a missing list, as isChanged stays false.
            entries = GxArray::create();
        } else if (error) {
            // Here the entries stay null: no change is called, nothing is sent, and the operations
            // fail.
            CloudFolder::logError("", error);
        }
        if (entries) {
            cutFlood(entries);
            isChanged |= dropDeepEntries(entries);
        }
        // The changes run one after the other on the same array, so each sees what the earlier
        // ones did. The |= doesn't stop at the first true, as || would.
        for (const Operation& operation : operations)
            isChanged |= entries && operation.change && operation.change(entries);
        // Nothing to send counts as sent, so an operation that found nothing to do succeeds.
        if (isChanged)
            sendBack(operations, path, entries);
        else
            finish(operations, path, entries, /*isSent*/ true);
    });
}

/// Empty for the name of a file.
std::string keyOf(GxObject* entry) {
    return RHDict(dynamic_cast<GxDictionary*>(entry)).getString("key");
}

bool hasEntry(const GxArray* entries, const std::string& key) {
    // An entry without a key, such as the name of a file, never counts as present.
    return !key.empty() &&
           std::any_of(entries->begin(), entries->end(), [&](auto& entry) { return keyOf(entry) == key; });
}

double ageOf(const RHDict& entry, double now = PlatformInterface::getCurrentTime()) {
    return now - PlatformInterface::dateFromString(entry.getString("created_time"), Request::kTimePattern);
}

/// Older than any challenge that its sender may still want to withdraw.
bool isOldStub(const RHDict& entry) {
    return !entry.isNull() && !entry.hasObject("data") && ageOf(entry) > 2 * Request::kLifetime;
}

/// The list of somebody who is away would grow until it is too long. So what his game would refuse for its age goes;
/// the answer to a race it takes at any age. This phone's clock may be ahead, which only the login tells, or so far
/// behind that what it has just sent looks old to all others.
bool isExpiredRequest(GxObject* entry) {
    const RHDict request = dynamic_cast<GxDictionary*>(entry);
    if (!request.hasObject("data") || !GameManager::get()->isLogin())
        return false;
    // The earlier of the two clocks makes the request look younger, so a wrong clock errs towards
    // keeping it. With the negation below, an age that is NaN keeps it as well.
    const double now = std::min(PlatformInterface::getCurrentTime(), GameManager::get()->getOnlineTime());
    if (!(ageOf(request, now) > 2 * Request::kLifetime))
        return false;
    const int type = RHDict(GxJSONConverter::getDictionary(request.getString("data"))).getInt("RT");
    return type != RequestType::kRaceResult && type != RequestType::kChallengeNotice;
}

void push(const RHDict& letter) {
    const game::RemoteNotificationPayload payload{/*kind*/ 1, letter.getString("push")};
    if (!payload.message.empty())
        game::RemoteNotification::sendToUserId(letter.getDictionaryEx("request").getDictionaryEx("to").getString("id"),
                                               payload, {}, letter.getString("template"), letter.getString("link"));
}

void enqueue(const std::string& folder, decltype(Operation::change) change, decltype(Operation::done) done) {
    // These fail at once, before the call returns, and never enter the queue.
    if (folder.empty() || !PlatformInterface::isConnectedToNet()) {
        if (done)
            done(false, nullptr);
        return;
    }
    queue().waiting.push_back({folder + CloudFolder::kMessageListName, std::move(change), std::move(done)});
    runNext();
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

void MessageList::change(const std::string& folder, std::function<bool(GxArray*)> change, Done done) {
    enqueue(folder, std::move(change), [done](bool success, GxArray*) {
        if (done)
            done(success);
    });
}

void MessageList::add(const std::string& folder, GxObject* entry, Done done) {
    const auto append = [entry = GxPointer(entry)](GxArray* entries) {
        // Returning false is no failure, so a repeated delivery of the same request ends well
        // without a second entry.
        if (hasEntry(entries, keyOf(entry)))
            return false;
        removeWhere(entries, isExpiredRequest);
        entries->addObject(entry);
        return true;
    };
    change(folder, append, std::move(done));
}

void MessageList::remove(const std::string& folder, std::function<bool(GxObject*)> isToGo, Done done) {
    change(
        folder, [isToGo](GxArray* entries) { return removeWhere(entries, isToGo); }, std::move(done));
}

void MessageList::deliver(const RHDict& letter, Done done) {
    const RHDict request = letter.getDictionary("request");
    const std::string key = request.getString("key");
    const std::string path = PlatformInterface::getDocumentPath(basename(key));
    GxPropertyListSerialization::serializeToXML(request.data(), path);
    CloudFolder::file(key)->uploadToCloud(path, [=](GxCloudError* error) {
        if (error) {
            CloudFolder::logError("cloud upload - ", error);
            return done(false);
        }
        add(StringUtils::extractFileDir(key), request.data(), [=](bool success) {
            done(success);
            if (success)
                push(letter);
        });
    });
    PlatformInterface::removeFile(path);
}

void MessageList::eraseWhenSaved(const std::string& folder, const std::string& name, const std::string& key) {
    const RHDict erasure = RHDict::create();
    erasure.setString("folder", folder);
    erasure.setString("name", name);
    erasure.setString("key", key);
    // The name also names the outbox entry, so a second erasure of the same request replaces the
    // first.
    Outbox::get()->send(Outbox::kErasure, name, erasure);
}

void MessageList::erase(const RHDict& request, Done done) {
    const std::string key = request.getString("key");
    const auto sift = [name = request.getString("name"), file = basename(key)](GxArray* entries) {
        bool isChanged = false;
        for (GxObject* entry : *GxArray::createWithArray(entries)) {
            const auto* text = dynamic_cast<GxString*>(entry);
            const RHDict listed = dynamic_cast<GxDictionary*>(entry);
            const bool isIt = text ? text->getText() == file : Request::nameOf(listed) == name;
            // A request that was taken in time loses its data but stays listed. Repeating the
            // erasure then changes nothing for it, and one that comes after the lifetime takes the
            // branch below and removes the stub.
            if (isIt && listed.hasObject(Request::kTakenBy) && ageOf(listed) <= Request::kLifetime) {
                isChanged |= listed.hasObject("data");
                listed.removeKeys({"data"});
            } else if (isIt || isOldStub(listed)) {
                isChanged = true;
                entries->removeObject(entry);
            }
        }
        return isChanged;
    };
    change(request.getString("folder"), sift, [=](bool success) {
        if (!success || key.empty())
            return done(success);
        // A file that is already missing counts as deleted, or an erasure repeated after a lost
        // answer could never be confirmed.
        CloudFolder::file(key)->deleteOnCloud(
            [=](GxCloudError* error) { done(!error || CloudFolder::isMissing(error)); });
    });
}
