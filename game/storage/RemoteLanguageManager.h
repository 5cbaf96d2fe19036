#pragma once

#include <functional>
#include <memory>
#include <string>

class PrivateRemoteLanguageManager;

/// Downloads what the makers publish in the player's language into the documents folder, under its bare name.
/// When it answers false, ask RemoteAssetsManager next.
class RemoteLanguageManager {
public:
    /// True when a good file has arrived; after false an older copy is still there. May be empty.
    /// Called before the request returns when the name is known not to be on the server.
    using Callback = std::function<void(bool)>;

    static RemoteLanguageManager* get();

    /// Always downloads afresh. An empty name that has to wait for the folder lists is never answered.
    void cacheDictionary(const std::string& name, Callback callback);
    void cacheImage(const std::string& name, Callback callback);
    /// Whether the picture's download is running.
    bool isImageInQue(const std::string& name) const;

private:
    RemoteLanguageManager();
    ~RemoteLanguageManager();
    static void cleanupAtExit();

    std::unique_ptr<PrivateRemoteLanguageManager> private_;
};
