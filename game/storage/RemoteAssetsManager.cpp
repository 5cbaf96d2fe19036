/*
 * Passes requests for files that aren't tied to a language on to a RemoteCache, whose two folders
 * come from the server configuration. The first get() builds the instance and its cache, so the
 * folders are chosen once, by the cheat state the player has at that moment. A request is first
 * checked against the names that still wait for the folder lists. The private subclass adds the
 * log lines and the conversion of dictionaries.
 */
#include "storage/RemoteAssetsManager.h"

#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteCache.h"

#include <cstdlib>

class PrivateRemoteAssetsManager final : public RemoteCache {
public:
    PrivateRemoteAssetsManager() : RemoteCache("RemoteAssetsManager", folders()) {}

private:
    static Folders folders() {
        const RHDict configuration = readServerConfiguration();
        const bool sandbox = Player::get() && Player::get()->cheatAreOn();
        return {configuration.getString(sandbox ? "activeFolderAndroidSandbox" : "activeFolderAndroid"),
                configuration.getString("generalDataFolderAndroid")};
    }

    /// Most names never were. A copy in the documents is from when this one was.
    void isNotPublished(const std::string& name) override {
        if (DiskDataManager::getFileAvailable(name) == DiskDataManager::kInDocuments)
            gxLogOnce("'%s' is missing on the server: its last copy stays", name.c_str());
    }

    void downloadStarts(Kind kind, const std::string& name) override {
        if (kind == kDictionary)
            gxLog("cacheByFileKey %s", name.c_str());
    }

    void downloadEnded(Kind kind, const std::string& name, double processorSeconds) override {
        // RemoteCache calls this before it checks and moves the new file, and after a failed
        // download too.
        if (kind == kDictionary)
            DiskDataManager::convertIfNeeded(name);
        else
            gxLog("cacheImageByFileKey:time : %s : %f", name.c_str(), processorSeconds);
    }
};

namespace {

RemoteAssetsManager* instance = nullptr;

} // namespace

RemoteAssetsManager* RemoteAssetsManager::get() {
    if (!instance) {
        instance = new RemoteAssetsManager;
        std::atexit(cleanupAtExit);
    }
    return instance;
}

RemoteAssetsManager::RemoteAssetsManager() : private_(std::make_unique<PrivateRemoteAssetsManager>()) {}

// Defined here because unique_ptr needs the complete private class to delete it.
RemoteAssetsManager::~RemoteAssetsManager() = default;

void RemoteAssetsManager::cleanupAtExit() {
    delete std::exchange(instance, nullptr);
}

void RemoteAssetsManager::cacheDictionary(const std::string& name, Callback callback) {
    // isPending() looks at both kinds, so a waiting picture also drops a dictionary of the same
    // name. A download that already runs doesn't count: the new request joins its waiters.
    if (!name.empty() && !private_->isPending(name))
        private_->cache(RemoteCache::kDictionary, name, std::move(callback));
}

void RemoteAssetsManager::cacheImage(const std::string& name, Callback callback) {
    if (!private_->isPending(name))
        private_->cache(RemoteCache::kImage, name, std::move(callback));
}

bool RemoteAssetsManager::isImageInQue(const std::string& name) const {
    return private_->isImageInQue(name);
}
