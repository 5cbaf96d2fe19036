#pragma once

#include <functional>
#include <memory>
#include <string>

class PrivateRemoteAssetsManager;

/// Downloads what the makers publish for all languages into the documents folder, under its bare name.
class RemoteAssetsManager {
public:
    /// True when a good file has arrived; after false an older copy is still there. May be empty.
    /// Called before the request returns when the name is known not to be on the server.
    using Callback = std::function<void(bool)>;

    static RemoteAssetsManager* get();

    /// Always downloads afresh. A name that already waits for the folder lists is never answered, nor is a
    /// dictionary's empty one.
    void cacheDictionary(const std::string& name, Callback callback);
    void cacheImage(const std::string& name, Callback callback);
    /// Whether the picture's download is running.
    bool isImageInQue(const std::string& name) const;

private:
    RemoteAssetsManager();
    ~RemoteAssetsManager();
    static void cleanupAtExit();

    std::unique_ptr<PrivateRemoteAssetsManager> private_;
};
