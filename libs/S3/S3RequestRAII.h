#pragma once

#include "S3/GxCloudError.h"
#include "net/GxHttpRequest.h"

#include <map>
#include <optional>

/// One exchange with the store, signed in its query. Set it up, `sign`, `send`: from then on it keeps itself alive
/// until exactly one of the two handlers has run.
class S3RequestRAII final : public GxObject {
public:
    static GxPointer<S3RequestRAII> create() { return GxPointer<S3RequestRAII>::adopt(new S3RequestRAII); }

    void setRequestType(GxHttpMethod method) { method_ = method; }
    /// The file becomes the body.
    void attachFile(const std::string& path);
    void addQueryItem(const std::string& key, const std::string& value);
    void addEncodedQueryItem(const std::string& key, const std::string& value);

    /// An empty key is the bucket itself.
    void sign(const std::string& bucket, const std::string& key);
    /// When the signature expires; fixed by the first call.
    const std::string& timeString();
    std::string stringToSign(const std::string& bucket, const std::string& key);

    void send();

    std::map<std::string, std::string> headers;
    /// Of the answer; 0 stands for the client's own limit.
    std::size_t mostBytes = 0;
    std::function<void(GxCloudError*)> onError;
    /// The error is the one to report when the body turns out to be of no use.
    std::function<void(const std::string& body, GxCloudError*)> onSuccess;

private:
    S3RequestRAII();

    void buildUrl(const std::string& bucket, const std::string& key);
    std::string fullUrl() const;
    GxPointer<GxCloudError> makeError(int statusCode) const;
    std::optional<std::string> loadPostData(std::string& note) const;
    void onFinish(const GxHttpResponse& response);

    GxHttpMethod method_ = GxHttpMethod::Unknown;
    std::string expires_;
    std::string url_; // Without the query.
    std::string query_;
    std::string attachedFile_;
};
