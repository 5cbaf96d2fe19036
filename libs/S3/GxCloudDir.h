#pragma once

#include "S3/GxCloudFile.h"

class GxArray;

/// A bucket seen as a list of objects.
class GxCloudDir : public GxObject {
public:
    /// An array of GxCloudFile and null, or null and the error. Both live for the call.
    using Callback = std::function<void(GxArray*, GxCloudError*)>;

    virtual void updateFilesListAsync(Callback callback) = 0;
    /// Every object whose key begins with the prefix, however many pages that takes.
    virtual void updateFilesListAsync(const std::string& prefix, Callback callback) = 0;
    /// The name is the whole key. Makes no request.
    virtual GxCloudFile* createFile(const std::string& name) = 0;
};
