/*
 * Builds a signed storage request, sends it and sorts the answer into `onSuccess` or `onError`.
 * The constructor starts the query with the access key, `sign` adds the address, the signature and
 * its expiry, and `send` loads the attached file and hands the request to the client. `onFinish`
 * then unpacks the answer, checks its ETag and runs one handler. The method and a Content-Type
 * header must be set before `sign`, which reads them.
 */
#include "S3/S3RequestRAII.h"

#include "S3/GxAmazon.h"
#include "S3/GxS3Utils.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "net/GxHttpClient.h"

#include <ctime>
#include <zlib.h>

namespace {

constexpr long long kSecondsUntilExpiry = 400;
constexpr int kOk = 200;
// Indexed by the value of GxHttpMethod, so both must keep the same order.
constexpr const char* kMethodNames[] = {"GET", "POST", "PUT", "DELETE"};
// A reserved name: without a setting, nothing is sent to a server that isn't ours.
constexpr const char* kDefaultHost = "storage.tulvex.example";
constexpr const char* kGzipHeader = "content-encoding: gzip";
constexpr const char* kGzipFile = ".rhgv.gzip-temporary";
constexpr int kGzipStep = 1024;

/// Bytes that aren't gzipped come through as they are. What has more than `maxBytes` ends soon after them.
std::optional<std::string> ungzipData(const std::string& bytes, std::size_t maxBytes, std::string& note) {
    const std::string path = GxS3Utils::resolveLocalPath(kGzipFile);
    const gzFile file = GxFileUtils::writeFile(path, bytes) ? gzopen(path.c_str(), "r") : nullptr;
    if (!file) {
        note = "Cannot uncompress gzip data, temporary file not found.";
        return std::nullopt;
    }
    std::optional<std::string> inflated(std::in_place);
    char step[kGzipStep];
    // The loop stops once the limit is passed: with 1500 it reads 1024 bytes and then 1024 more,
    // and the caller sees from the 2048 that it was too much.
    for (int count; inflated->size() <= maxBytes && (count = gzread(file, step, kGzipStep)) > 0;)
        inflated->append(step, count);

    // Data that end early read like any other end; only the status tells them apart.
    int status = Z_OK;
    // The message belongs to the open file, so it has to be copied before gzclose.
    const char* message = gzerror(file, &status);
    if (status != Z_OK) {
        note = std::string("Error when uncompressing gzip data: ") + message;
        inflated.reset();
    }
    gzclose(file);
    return inflated;
}

/// The storage names each object by an ETag. A proxy or a hotel's login page can answer with status 200 too.
bool hasTag(const std::string& headers, const std::string& tag = {}) {
    return headers.find("etag: " + tag) != std::string::npos;
}

} // namespace

S3RequestRAII::S3RequestRAII() {
    // The access key is read here, so the key pair must be installed before a request is created.
    addEncodedQueryItem("AWSAccessKeyId", GxAmazon::get()->getSharedAccessKey());
}

void S3RequestRAII::attachFile(const std::string& path) {
    if (!path.empty())
        attachedFile_ = GxS3Utils::resolveLocalPath(path);
}

void S3RequestRAII::addQueryItem(const std::string& key, const std::string& value) {
    addEncodedQueryItem(GxS3Utils::encodeURI(key), GxS3Utils::encodeURI(value));
}

void S3RequestRAII::addEncodedQueryItem(const std::string& key, const std::string& value) {
    query_ += (query_.empty() ? "" : "&") + key + '=' + value;
}

// Call it once, since each call appends another signature. Query items such as the prefix of a
// listing aren't part of what is signed.
void S3RequestRAII::sign(const std::string& bucket, const std::string& key) {
    buildUrl(bucket, key);
    const std::string digest =
        GxS3Utils::HMACSHA1(GxAmazon::get()->getSharedSecretAccessKey(), stringToSign(bucket, key));
    addEncodedQueryItem("Signature", GxS3Utils::replaceNotAllowed(GxS3Utils::encodeBase64(digest)));
    addEncodedQueryItem("Expires", timeString());
}

const std::string& S3RequestRAII::timeString() {
    // The signed string and the query must carry the same time, and a second look at the clock
    // might give another.
    if (expires_.empty())
        expires_ = std::to_string(std::time(nullptr) + kSecondsUntilExpiry);
    return expires_;
}

std::string S3RequestRAII::stringToSign(const std::string& bucket, const std::string& key) {
    if (method_ == GxHttpMethod::Unknown)
        return {};
    const auto type = headers.find("Content-Type");
    const std::string contentType = type == headers.end() ? "" : type->second;
    // An upload gives "PUT", an empty line in place of an MD5, the content type, the expiry and
    // the resource, one to a line.
    return kMethodNames[static_cast<int>(method_)] + ("\n\n" + contentType) + '\n' + timeString() + '\n' +
           GxS3Utils::canonicalResource(bucket, key);
}

void S3RequestRAII::send() {
    GX_ASSERT(onError, "S3Request: no onError handler set");
    GX_ASSERT(onSuccess, "S3Request: no onSuccess handler set");

    GxHttpRequest* request = GxHttpRequest::create(method_, fullUrl());
    if (!attachedFile_.empty()) {
        // A file that can't be loaded fails here with status 0, before `send` returns and without
        // anything being sent.
        const GxPointer<GxCloudError> error = makeError(0);
        std::optional<std::string> body = loadPostData(error->developerNote);
        if (!body) {
            if (onError)
                onError(error);
            return;
        }
        request->setBody(std::move(*body));
    }
    if (mostBytes > 0)
        request->setMaxResponseBytes(mostBytes);
    for (const auto& [name, value] : headers)
        request->addHeader(name + ':' + value);
    if (const double timeout = gxToDouble(GxSettings::get("storage_timeout").c_str()); timeout > 0)
        request->setTimeout(static_cast<float>(timeout));
    request->setResponseCallback(
        [self = GxPointer(this)](GxHttpClient*, GxHttpResponse* response) { self->onFinish(*response); });
    GxHttpClient::get()->send(request);
}

// The bucket becomes a subdomain of the host. An empty key leaves the path "/", which addresses
// the bucket itself.
void S3RequestRAII::buildUrl(const std::string& bucket, const std::string& key) {
    url_ = GxSettings::get("storage_scheme", "https") + "://" + bucket + '.' +
           GxSettings::get("storage_host", kDefaultHost) + '/' + GxS3Utils::encodeURL(key);
}

std::string S3RequestRAII::fullUrl() const {
    return url_ + '?' + query_;
}

GxPointer<GxCloudError> S3RequestRAII::makeError(int statusCode) const {
    auto error = GxPointer<GxCloudError>::adopt(new GxCloudError);
    error->httpStatusCode = statusCode;
    error->url = fullUrl();
    return error;
}

std::optional<std::string> S3RequestRAII::loadPostData(std::string& note) const {
    std::optional<std::string> bytes = GxFileUtils::get()->readFile(attachedFile_);
    if (bytes && !bytes->empty())
        return bytes;
    note = (bytes ? "File is empty: \"" : "File not found: \"") + attachedFile_ + '"';
    return std::nullopt;
}

void S3RequestRAII::onFinish(const GxHttpResponse& response) {
    const GxPointer<GxCloudError> error = makeError(response.getStatusCode());
    // Header names may come in any case, and `MD5` gives small digits, so one lower-case text
    // serves both searches.
    const std::string headers = StringUtils::toLowerCase(response.getHeaderText());
    const bool gzipped = headers.find(kGzipHeader) != std::string::npos;
    const std::size_t maxBytes = response.getRequest()->getMaxResponseBytes();
    std::optional<std::string> body =
        gzipped ? ungzipData(response.getBody(), maxBytes, error->developerNote) : response.getBody();
    bool isCutOff = response.isTooLong();
    if (body && body->size() > maxBytes) {
        isCutOff = true;
        error->developerNote = "Error when uncompressing gzip data: too long";
        body.reset();
    }

    // The sum is taken over the bytes as received, not the inflated ones, since the ETag belongs
    // to the stored object.
    const bool isUpload = !attachedFile_.empty();
    // The tag is the sum, but not of what is encrypted there. Of an object that is cut off no sum can be made.
    error->isProven =
        isUpload || isCutOff ? hasTag(headers) : hasTag(headers, '"' + GxS3Utils::MD5(response.getBody()) + '"');
    if (response.isSuccess() && isUpload && !error->isProven) {
        error->developerNote = "The storage doesn't have what was sent.";
        // Without a body the answer goes to `onError` in spite of its status, and the note is
        // kept.
        body.reset();
    }
    if (response.isSuccess() && body) {
        // Set in advance, because the handler reports this error only when it can't use the body.
        error->didOccuredAtPostprocess = true;
        if (onSuccess)
            onSuccess(*body, error);
        return;
    }
    // A 404 with a document gets that document as its note; an empty answer or a 200 gets the
    // client's error. Without a body, the note set above stays.
    if (body) // What came of an object before the connection broke explains nothing.
        error->developerNote = body->empty() || response.getStatusCode() == kOk ? response.getError() : *body;
    if (onError)
        onError(error);
}
