/*
 * Finds the object key for a bare name in two listed bucket folders, downloads the object beside
 * the older copy and moves it into place once it passes a check. cache() parks a request in
 * pending_ while the lists are being fetched; otherwise cacheWithoutUpdate() answers false for an
 * unlisted name or adds the caller to waiters_. Requests for the same kind and name share one
 * running download, and its end answers them together. The cloud callbacks hold a bare pointer to
 * the cache, so it has to outlive them.
 */
#include "storage/RemoteCache.h"

#include "S3/GxCloud.h"
#include "base/GxSafeName.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "graphics/GxImage.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "storage/PublishedFaults.h"

#include <algorithm>
#include <ctime>

namespace {

// Keeps an unchecked download apart from the last good copy.
constexpr const char* kUncheckedSuffix = "_download";

/// Whether the path leads through a folder such as "_fr".
bool liesInLanguageFolder(std::string_view path) {
    constexpr std::size_t kLanguageFolderLength = 3;
    const std::vector<std::string> names = StringUtils::split(path, '/');
    // The last part is the file's own name, so it doesn't count: "_fr/a.png" lies in a language
    // folder, a file called "_fr" does not.
    return std::any_of(names.begin(), names.end() - 1, [](const std::string& folder) {
        return folder.size() == kLanguageFolderLength && folder.front() == '_';
    });
}

void showOnOpenPage(const std::string& picture) {
    OnlineEventWindow* page = Player::get() ? Player::get()->getCurrentOnlineEventWindow() : nullptr;
    if (page)
        page->showDownloaded(picture);
}

// A picture only has to load. A dictionary is judged under its bare name, because the path still
// ends in the download suffix.
bool readsAs(RemoteCache::Kind kind, const std::string& name, const std::string& path) {
    if (kind == RemoteCache::kImage)
        return GxImage::createWithFile(path);
    const RHDict content = DiskDataManager::createWithContentsOfEncryptedFile(path);
    reportPublishedFaults(name, content);
    return mayReplaceLastCopy(name, content);
}

} // namespace

RHDict RemoteCache::readServerConfiguration() {
    return DiskDataManager::loadTable("ServerConfiguration.plist");
}

RemoteCache::RemoteCache(const char* logName, Folders folders)
    : logName_(logName), bucket_(GxCloud::gameDataBucket()), folders_(std::move(folders)) {}

void RemoteCache::cache(Kind kind, const std::string& name, Callback callback) {
    // A refresh that brought no names leaves the list empty, so the next request tries again.
    if (assetsList_.empty() && !updating_)
        updateAllAssetsLists();
    // Asked again, since the refresh may already have ended inside the call above. A request
    // queued after that would find nobody to take it up.
    if (updating_)
        pending_[kind].push_back({name, std::move(callback)});
    else
        cacheWithoutUpdate(kind, name, std::move(callback));
}

bool RemoteCache::isPending(const std::string& name) const {
    return std::any_of(std::begin(pending_), std::end(pending_), [&](const std::vector<Request>& queue) {
        return std::any_of(queue.begin(), queue.end(), [&](const Request& request) { return request.name == name; });
    });
}

void RemoteCache::updateAllAssetsLists() {
    trace("updateAllAssetsLists");
    // Set before the first listing starts, because its end may come before that call returns.
    updating_ = true;
    // The second listing starts only when the first has ended, so its keys overwrite those of the
    // same name.
    updateAssetsList(folders_.assetsPrefix, [this] {
        trace("updateAssetsList assetsPrefix");
        updateAssetsList(folders_.generalDataPrefix, [this] {
            trace("updateAssetsList generalDataPrefix");
            // Cleared before the queue is worked off, so that a callback that asks again isn't
            // queued behind a refresh that is over.
            updating_ = false;
            reloadPendingAssets();
        });
    });
    trace("updateAllAssetsLists ends");
}

void RemoteCache::updateAssetsList(const std::string& prefix, std::function<void()> done) {
    trace("updateAssetsList");
    GxCloud::createDir(bucket_)->updateFilesListAsync(
        prefix, [this, prefix, done](GxArray* files, GxCloudError* error) {
            if (error)
                gxLog("%s : Failed to update remote assets list: %s", __func__, error->prettyPrint());
            else
                addToAssetsList(prefix, files);
            // Runs after an error too, or the waiting requests would hang and updating_ would stay
            // set.
            done();
        });
}

void RemoteCache::addToAssetsList(const std::string& prefix, const GxArray* files) {
    for (GxCloudFile* file : GxForeach<GxCloudFile>(files)) {
        const std::string& key = file->getName();
        const std::string name = basename(key);
        // Only the part behind the prefix is searched. With the prefix "data/", the key
        // "data/_fr/a.plist" is skipped; with "data/_fr/" the rest is "a.plist" and is taken. The
        // min() keeps substr() from throwing on a key shorter than the prefix.
        if (gxIsPlainName(name) && !liesInLanguageFolder(key.substr(std::min(prefix.size(), key.size()))))
            assetsList_[name] = key;
    }
}

void RemoteCache::reloadPendingAssets() {
    trace("reloadPendingAssets");
    // Taken out first: a callback may ask again, which starts another refresh and fills the queues anew.
    std::vector<Request> requests[kKindCount];
    std::swap(requests, pending_);
    for (const Kind kind : {kDictionary, kImage}) {
        for (Request& request : requests[kind]) {
            // A request refused here is dropped without calling its callback.
            if (answersQueued(request.name))
                cacheWithoutUpdate(kind, request.name, std::move(request.callback));
        }
    }
    trace("reloadPendingAssets end");
}

void RemoteCache::cacheWithoutUpdate(Kind kind, const std::string& name, Callback callback) {
    const auto listed = assetsList_.find(name);
    if (listed == assetsList_.end()) {
        // An empty list says nothing about the server: the listings may have failed.
        if (!assetsList_.empty())
            isNotPublished(name);
        if (callback)
            callback(false);
        return;
    }
    std::vector<Callback>& waiters = waiters_[kind][name];
    // An empty callback is added as well, because the entry itself marks the download as running.
    // Without it a second request would start another download.
    waiters.push_back(std::move(callback));
    // The reference to the waiters must not be used after this call: the download's end takes the
    // entry out.
    if (waiters.size() == 1)
        cacheByFileKey(kind, name, listed->second);
}

void RemoteCache::cacheByFileKey(Kind kind, const std::string& name, const std::string& key) {
    downloadStarts(kind, name);
    // The name is captured by value, since the caller's string may be gone by the end.
    // std::clock() counts processor time, so time spent idle on the network hardly shows.
    const auto onEnd = [this, kind, name, start = std::clock()](GxCloudError* error) {
        downloadEnded(kind, name, static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
        const bool accepted = acceptDownload(kind, name, error);
        if (accepted && kind == kImage)
            showOnOpenPage(name);
        // Taken out first, so that a callback that asks again gets a download of its own.
        const auto waiters = waiters_[kind].extract(name);
        // mapped() needs an entry. There is one, because cacheWithoutUpdate() adds it before the
        // download starts and only this handler removes it.
        for (const Callback& callback : waiters.mapped()) {
            if (callback)
                callback(accepted);
        }
    };
    // acceptDownload() builds its path with the same suffix, so the two must change together.
    GxCloud::createFile(bucket_, key)->downloadFromCloud(name + kUncheckedSuffix, onEnd);
}

bool RemoteCache::acceptDownload(Kind kind, const std::string& name, const GxCloudError* error) const {
    if (error) {
        gxLog("%s cannot load asset '%s', %s%s", logName_, name.c_str(), error->prettyPrint(),
              kind == kDictionary ? "." : "");
        return false;
    }
    const std::string path = DiskDataManager::getEncryptedDocumentPath(name);
    const std::string unchecked = path + kUncheckedSuffix;
    if (!readsAs(kind, name, unchecked)) {
        gxLogError("%s will delete downloaded asset '%s' since it is not %s. Probably file broken on server.", logName_,
                   name.c_str(), kind == kDictionary ? "a dictionary" : "an image");
    } else if (PlatformInterface::moveFile(unchecked, path)) {
        return true;
    }
    // Reached both by a file that failed the check and by one that couldn't be moved. The older
    // copy is untouched by the check.
    PlatformInterface::removeFile(unchecked);
    return false;
}
