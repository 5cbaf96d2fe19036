/*
 * Serves requests for files in the player's language from a RemoteCache that looks in the
 * language's subfolder of both configured folders. The language is read when get() first builds
 * the instance, and the folders stay as they are from then on. Requests go straight to the cache,
 * and the private subclass only filters empty names and writes log lines.
 */
#include "storage/RemoteLanguageManager.h"

#include "base/GxLog.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "storage/RemoteCache.h"

#include <cstdlib>
#include <ctime>

class PrivateRemoteLanguageManager final : public RemoteCache {
public:
    PrivateRemoteLanguageManager() : RemoteCache("RemoteLanguageManager", folders()) {}

private:
    static Folders folders() {
        const std::string language = Player::get() ? Player::get()->getLanguage() : "";
        // For "fr" this gives "/_fr/"; without a player or a language it gives "/_en/".
        // RemoteCache cuts the prefix off before it looks for language folders, so these files
        // aren't skipped.
        const std::string subfolder = "/_" + (language.empty() ? "en" : language) + '/';
        const RHDict configuration = readServerConfiguration();
        return {configuration.getString("activeFolderAndroid") + subfolder,
                configuration.getString("generalDataFolderAndroid") + subfolder};
    }

    bool answersQueued(const std::string& name) const override { return !name.empty(); }

    void trace(const char* step) override { gxLog("%s", step); }

    void downloadStarts(Kind kind, const std::string& name) override {
        // The log shows seconds of wall-clock time, so the start and end lines of a picture
        // together tell how long it took.
        if (kind == kImage)
            gxLog("cacheImageByFileKey: start %s (%ld)", name.c_str(), static_cast<long>(std::time(nullptr)));
    }

    void downloadEnded(Kind kind, const std::string& name, double) override {
        if (kind == kImage)
            gxLog("cacheImageByFileKey: end %s (%ld)", name.c_str(), static_cast<long>(std::time(nullptr)));
    }
};

namespace {

RemoteLanguageManager* instance = nullptr;

} // namespace

RemoteLanguageManager* RemoteLanguageManager::get() {
    if (!instance) {
        instance = new RemoteLanguageManager;
        std::atexit(cleanupAtExit);
    }
    return instance;
}

RemoteLanguageManager::RemoteLanguageManager() : private_(std::make_unique<PrivateRemoteLanguageManager>()) {}

RemoteLanguageManager::~RemoteLanguageManager() = default;

// The pointer is cleared before the destructor runs.
void RemoteLanguageManager::cleanupAtExit() {
    delete std::exchange(instance, nullptr);
}

// Names that already wait aren't filtered: each request is queued, and those for one name later
// share a download.
void RemoteLanguageManager::cacheDictionary(const std::string& name, Callback callback) {
    private_->cache(RemoteCache::kDictionary, name, std::move(callback));
}

void RemoteLanguageManager::cacheImage(const std::string& name, Callback callback) {
    private_->cache(RemoteCache::kImage, name, std::move(callback));
}

bool RemoteLanguageManager::isImageInQue(const std::string& name) const {
    return private_->isImageInQue(name);
}
