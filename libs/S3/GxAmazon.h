#pragma once

#include <string>

class GxCloudDir;
class GxCloudFile;

/// The S3 side of GxCloud: the key pair that signs every request, and the makers of its objects.
class GxAmazon {
public:
    static GxAmazon* get();

    void setSharedSecretAccessKey(std::string key) { secretAccessKey_ = std::move(key); }
    void setSharedAccessKey(std::string key) { accessKey_ = std::move(key); }
    const std::string& getSharedSecretAccessKey() const { return secretAccessKey_; }
    const std::string& getSharedAccessKey() const { return accessKey_; }

    GxCloudDir* createDir(const std::string& bucket) const;
    GxCloudFile* createFile(const std::string& bucket, const std::string& key) const;

private:
    std::string secretAccessKey_;
    std::string accessKey_;
};
