/*
 * Declares the S3 bucket, whose listing is built up by `listPage` calls that hand on one array.
 */
#pragma once

#include "S3/GxCloudDir.h"

class S3CloudDir final : public GxCloudDir {
public:
    explicit S3CloudDir(std::string bucket) : bucket_(std::move(bucket)) {}

    void updateFilesListAsync(Callback callback) override;
    void updateFilesListAsync(const std::string& prefix, Callback callback) override;
    GxCloudFile* createFile(const std::string& name) override;

private:
    /* An empty marker starts at the first page. */
    void listPage(const std::string& prefix, const std::string& marker, GxArray* found, const Callback& callback);

    std::string bucket_;
};
