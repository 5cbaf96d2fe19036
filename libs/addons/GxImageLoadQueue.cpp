#include "addons/GxImageLoadQueue.h"

#include "base/GxSafeName.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "graphics/GxImage.h"
#include "net/GxHttpClient.h"
#include "platform/PlatformInterface.h"

namespace {

using Status = GxImageLoadQueue::Status;

constexpr double kBackOffSeconds = 20;
constexpr std::size_t kMaxDownloadBytes = 8 << 20;
constexpr int kHttpForbidden = 403;
constexpr const char* kDefaultAvatar = "facebook.png";

/// The query may hold a token or a signature.
std::string loggable(const std::string& url) {
    return url.substr(0, url.find('?'));
}

GxImage* decode(const std::string& body, const std::string& url) {
    if (GxImage* image = GxImage::createWithData(body))
        return image;
    if (!StringUtils::hasPrefix(body, "GIF")) {
        gxLog("GxImageLoadQueue -- Cannot init image with data, data size = %d, url = %s",
              static_cast<int>(body.size()), loggable(url).c_str());
        return nullptr;
    }
    GxImage* avatar = GxImage::createWithFile(kDefaultAvatar);
    if (!avatar)
        gxLog("GxImageLoadQueue -- Cannot load default facebook avatar image (%s) ", kDefaultAvatar);
    return avatar;
}

Status store(const GxHttpResponse& response, const std::string& url, const std::string& path) {
    if (!response.isSuccess()) {
        gxLog("GxImageLoadQueue -- Image load error: %s, status code: %d, url = %s", response.getError().c_str(),
              response.getStatusCode(), loggable(url).c_str());
        return response.getStatusCode() == kHttpForbidden ? Status::Forbidden : Status::Failure;
    }
    if (response.getBody().empty()) {
        gxLog("GxImageLoadQueue -- got empty data, url = %s", loggable(url).c_str());
        return Status::Failure;
    }
    const GxImage* image = decode(response.getBody(), url);
    if (!image)
        return Status::Failure;
    if (!image->saveToFile(path, false)) {
        gxLogError("GxImageLoadQueue -- Cannot write %s", path.c_str());
        return Status::Failure;
    }
    return Status::Success;
}

} // namespace

GxImageLoadQueue* GxImageLoadQueue::sharedQueue() {
    static GxImageLoadQueue instance;
    return &instance;
}

GxImageLoadQueue::GxImageLoadQueue() : cacheFolder_(GxFileUtils::get()->getWritablePath()) {}

bool GxImageLoadQueue::isCached(const std::string& localPath) const {
    return gxIsPlainPath(localPath) && GxFileUtils::get()->isFileExist(cacheFolder_ + localPath);
}

void GxImageLoadQueue::maybeAddImageToQueue(const std::string& url, const std::string& localPath,
                                            const Callback& callback) {
    if (!isCached(localPath))
        addImageToQueue(url, localPath, callback);
    else if (callback)
        callback(true, localPath);
}

void GxImageLoadQueue::addImageToQueue(const std::string& url, const std::string& localPath, const Callback& callback) {
    if (!gxIsPlainPath(localPath)) {
        gxLogError("GxImageLoadQueue -- '%s' is no plain path", localPath.c_str());
        if (callback)
            callback(false, localPath);
        return;
    }
    if (hasFailedRecently(url)) {
        gxLog("GxImageLoadQueue::addImageToQueue cancelled image loading, because it failed recently. URL =  %s",
              loggable(url).c_str());
        return;
    }

    GxHttpRequest* request = GxHttpRequest::create(GxHttpMethod::Get, url);
    request->setMaxResponseBytes(kMaxDownloadBytes);
    request->setResponseCallback([this, url, localPath, callback](GxHttpClient*, GxHttpResponse* response) {
        const Status status = store(*response, url, cacheFolder_ + localPath);
        if (callback)
            callback(status == Status::Success, localPath);
        remember(url, status);
    });
    GxHttpClient::get()->send(request);
}

bool GxImageLoadQueue::hasFailedRecently(const std::string& url) const {
    const auto failure = failureTimes_.find(url);
    return failure != failureTimes_.end() && failure->second + kBackOffSeconds > PlatformInterface::getCurrentTime();
}

void GxImageLoadQueue::remember(const std::string& url, Status status) {
    if (status == Status::Success)
        failureTimes_.erase(url);
    else
        failureTimes_[url] = PlatformInterface::getCurrentTime();
}
