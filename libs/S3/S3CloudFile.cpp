/*
 * Downloads, deletes and uploads one object, each time with a new S3RequestRAII. `createRequest`
 * installs handlers that pass the outcome to the callback, and an operation replaces those that
 * have more to do before it signs and sends. The download's handlers hold the file object, because
 * they write `isDownloadProven_` into it when the answer comes.
 */
#include "S3/S3CloudFile.h"

#include "S3/GxS3Utils.h"
#include "S3/S3RequestRAII.h"
#include "files/GxFileUtils.h"

#include <ctime>

namespace {

constexpr int kNoContent = 204;

void report(const GxCloudFile::Callback& callback, GxCloudError* error) {
    if (callback)
        callback(error);
}

/// A request whose outcome goes straight to the callback.
GxPointer<S3RequestRAII> createRequest(GxHttpMethod method, const GxCloudFile::Callback& callback) {
    GxPointer<S3RequestRAII> request = S3RequestRAII::create();
    request->setRequestType(method);
    request->onSuccess = [callback](const std::string&, GxCloudError*) { report(callback, nullptr); };
    request->onError = [callback](GxCloudError* error) { report(callback, error); };
    return request;
}

} // namespace

void S3CloudFile::downloadFromCloud(const std::string& localPath, Callback callback) {
    if (localPath.empty())
        return;
    const GxPointer<S3RequestRAII> request = createRequest(GxHttpMethod::Get, callback);
    request->mostBytes = mostBytes_;
    // The flag is set before the callback runs, so the callback can already read it.
    request->onError = [self = GxPointer(this), callback](GxCloudError* error) {
        self->isDownloadProven_ = error->isProven;
        report(callback, error);
    };
    request->onSuccess = [self = GxPointer(this), localPath, callback, start = std::clock()](const std::string& bytes,
                                                                                             GxCloudError* error) {
        const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
        gxLog("downloadFromCloud: %s, time : %f", localPath.c_str(), seconds);
        const bool written = GxFileUtils::writeFile(GxS3Utils::resolveLocalPath(localPath), bytes);
        // After a failed write nothing counts as proven, and the prepared error, which carries the
        // answer's status, is reported.
        self->isDownloadProven_ = written && error->isProven;
        report(callback, written ? nullptr : error);
    };
    request->sign(bucket_, key_);
    gxLog("download: %s", key_.c_str());
    request->send();
}

void S3CloudFile::deleteOnCloud(Callback callback) {
    const GxPointer<S3RequestRAII> request = createRequest(GxHttpMethod::Delete, callback);
    // A delete that worked is answered with 204 and no content; when that comes in as an error,
    // the callback still gets null.
    request->onError = [callback](GxCloudError* error) {
        report(callback, error->httpStatusCode == kNoContent ? nullptr : error);
    };
    request->sign(bucket_, key_);
    request->send();
}

void S3CloudFile::uploadToCloud(const std::string& localPath, Callback callback) {
    const GxPointer<S3RequestRAII> request = createRequest(GxHttpMethod::Put, callback);
    // Resolved here, so that an empty path is a missing file and not an upload that empties the object.
    request->attachFile(GxS3Utils::resolveLocalPath(localPath));
    // Has to be set before `sign`, because the content type is part of the signed string.
    request->headers["Content-Type"] = "application/octet-stream";
    request->sign(bucket_, key_);
    request->send();
}
