#pragma once

#include <functional>
#include <map>
#include <string>

/// Downloads pictures into files under the writable folder. Main thread only.
class GxImageLoadQueue {
public:
    enum class Status { Success, Forbidden, Failure };
    using Callback = std::function<void(bool success, const std::string& localPath)>;

    static GxImageLoadQueue* sharedQueue();

    /// Local paths are relative to the writable folder.
    bool isCached(const std::string& localPath) const;
    /// Answers at once when the picture is there already.
    void maybeAddImageToQueue(const std::string& url, const std::string& localPath, const Callback& callback);
    /// An address that failed a moment ago isn't tried again, and then the callback is never called.
    void addImageToQueue(const std::string& url, const std::string& localPath, const Callback& callback);

private:
    GxImageLoadQueue();

    bool hasFailedRecently(const std::string& url) const;
    void remember(const std::string& url, Status status);

    std::string cacheFolder_;
    std::map<std::string, double> failureTimes_;
};
