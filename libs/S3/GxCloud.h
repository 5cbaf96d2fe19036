#pragma once

#include "S3/GxCloudDir.h"

/// The way into the cloud storage. Main thread only.
/// Settings: `storage_scheme`, `storage_host`, `storage_access_key`, `storage_secret_key`, the three buckets, and
/// `storage_timeout`, the seconds of silence after which a request fails.
class GxCloud {
public:
    GxCloud() = delete;

    /// Installs the key pair. Call once, before any request.
    static void init();

    static GxCloudDir* createDir(const std::string& bucket);
    static GxCloudFile* createFile(const std::string& bucket, const std::string& key);

    /// What the makers publish: the setting `storage_data_bucket`.
    static std::string gameDataBucket();
    /// The players' saves and messages: `storage_save_bucket`.
    static std::string saveBucket();
    /// Crash reports: `storage_crash_bucket`.
    static std::string crashBucket();
};
