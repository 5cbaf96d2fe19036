#pragma once

#include "S3/GxCloudError.h"

#include <functional>

/// One object of a bucket. An operation goes on when the file object is released, and calls back once, on the main
/// thread. A local path that doesn't begin with "/" lies in the documents folder.
class GxCloudFile : public GxObject {
public:
    /// Null means success.
    using Callback = std::function<void(GxCloudError*)>;

    /// The local file is replaced only by a complete download. An empty path does nothing and never calls back.
    virtual void downloadFromCloud(const std::string& localPath, Callback callback) = 0;
    /// Of an object that is longer nothing is fetched.
    virtual void limitDownload(std::size_t mostBytes) = 0;
    /// What was downloaded, or couldn't be used, is the object itself, and no page of a proxy or a hotel.
    virtual bool isDownloadProven() const = 0;
    virtual void deleteOnCloud(Callback callback) = 0;
    /// A missing or empty file fails before this returns.
    virtual void uploadToCloud(const std::string& localPath, Callback callback) = 0;
    /// The whole key.
    virtual const std::string& getName() const = 0;
    /// As the store wrote it; empty unless the object comes from a listing.
    virtual const std::string& getLastModified() const = 0;
};
