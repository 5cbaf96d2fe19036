/*
 * Keeps the one instance that holds the keys, and makes autoreleased bucket and file objects,
 * which a caller must retain to keep.
 */
#include "S3/GxAmazon.h"

#include "S3/S3CloudDir.h"
#include "S3/S3CloudFile.h"

GxAmazon* GxAmazon::get() {
    static GxAmazon instance;
    return &instance;
}

GxCloudDir* GxAmazon::createDir(const std::string& bucket) const {
    return gxAutorelease(new S3CloudDir(bucket));
}

GxCloudFile* GxAmazon::createFile(const std::string& bucket, const std::string& key) const {
    return gxAutorelease(new S3CloudFile(bucket, key));
}
