/*
 * Holds the address of one S3 object and the state of its downloads: `limitDownload` sets a limit
 * that the next download reads, and that download leaves its proof for `isDownloadProven`.
 */
#pragma once

#include "S3/GxCloudFile.h"

class S3CloudFile final : public GxCloudFile {
public:
    S3CloudFile(std::string bucket, std::string key, std::string lastModified = {})
        : bucket_(std::move(bucket)), key_(std::move(key)), lastModified_(std::move(lastModified)) {}

    void downloadFromCloud(const std::string& localPath, Callback callback) override;
    void limitDownload(std::size_t mostBytes) override { mostBytes_ = mostBytes; }
    bool isDownloadProven() const override { return isDownloadProven_; }
    void deleteOnCloud(Callback callback) override;
    void uploadToCloud(const std::string& localPath, Callback callback) override;
    const std::string& getName() const override { return key_; }
    const std::string& getLastModified() const override { return lastModified_; }

private:
    std::string bucket_;
    std::string key_;
    std::string lastModified_;
    /* 0 leaves the client's own limit in force. */
    std::size_t mostBytes_ = 0;
    /* False until a download has ended, then the outcome of the last one that did. */
    bool isDownloadProven_ = false;
};
