#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

class GxArray;
class GxCloudError;
class RHDict;

/// What the two remote managers share. It lists two folders of the game-data bucket once, and then downloads files
/// by their bare names. A download replaces the older copy only after it was checked.
class RemoteCache {
public:
    using Callback = std::function<void(bool)>;
    enum Kind { kDictionary, kImage, kKindCount };

    virtual ~RemoteCache() = default;

    /// Waits for the folder lists when they aren't known yet.
    void cache(Kind kind, const std::string& name, Callback callback);
    /// Whether a request for the name waits for the folder lists.
    bool isPending(const std::string& name) const;
    bool isImageInQue(const std::string& name) const { return waiters_[kImage].count(name) != 0; }

protected:
    struct Folders {
        std::string assetsPrefix;
        std::string generalDataPrefix; // Wins when both have a name.
    };

    static RHDict readServerConfiguration();
    RemoteCache(const char* logName, Folders folders);

    /// Whether a request that had to wait for the folder lists is taken up.
    virtual bool answersQueued(const std::string& name) const { return true; }

    // For the managers' own log lines.
    virtual void trace(const char* step) {}
    virtual void isNotPublished(const std::string& name) {}
    virtual void downloadStarts(Kind kind, const std::string& name) = 0;
    virtual void downloadEnded(Kind kind, const std::string& name, double processorSeconds) = 0;

private:
    struct Request {
        std::string name;
        Callback callback;
    };

    void updateAllAssetsLists();
    void updateAssetsList(const std::string& prefix, std::function<void()> done);
    void addToAssetsList(const std::string& prefix, const GxArray* files);
    void reloadPendingAssets();
    void cacheWithoutUpdate(Kind kind, const std::string& name, Callback callback);
    void cacheByFileKey(Kind kind, const std::string& name, const std::string& key);
    bool acceptDownload(Kind kind, const std::string& name, const GxCloudError* error) const;

    const char* logName_;
    std::string bucket_;
    Folders folders_;
    std::vector<Request> pending_[kKindCount];                // Waiting for the folder lists.
    std::unordered_map<std::string, std::string> assetsList_; // Bare name to object key.
    std::unordered_map<std::string, std::vector<Callback>> waiters_[kKindCount];
    bool updating_ = false;
};
