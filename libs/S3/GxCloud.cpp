/*
 * Hands the making of objects on to the one GxAmazon, and takes keys and bucket names from the
 * settings. Requests read the keys from that instance, so `init` has to run first.
 */
#include "S3/GxCloud.h"

#include "S3/GxAmazon.h"
#include "base/GxSettings.h"

void GxCloud::init() {
    GxAmazon::get()->setSharedSecretAccessKey(GxSettings::get("storage_secret_key"));
    GxAmazon::get()->setSharedAccessKey(GxSettings::get("storage_access_key"));
}

GxCloudDir* GxCloud::createDir(const std::string& bucket) {
    return GxAmazon::get()->createDir(bucket);
}

GxCloudFile* GxCloud::createFile(const std::string& bucket, const std::string& key) {
    return GxAmazon::get()->createFile(bucket, key);
}

std::string GxCloud::gameDataBucket() {
    // The second argument is the bucket used when the setting is missing.
    return GxSettings::get("storage_data_bucket", "tulvex-revhaven-gamedata");
}

std::string GxCloud::saveBucket() {
    return GxSettings::get("storage_save_bucket", "tulvex-revhaven-saurworks");
}

std::string GxCloud::crashBucket() {
    return GxSettings::get("storage_crash_bucket", "tulvex.revhaven.crashdata");
}
