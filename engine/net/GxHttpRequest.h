#pragma once

#include "base/GxPointer.h"

#include <functional>
#include <string>
#include <vector>

class GxHttpClient;
class GxHttpResponse;

enum class GxHttpMethod { Get, Post, Put, Delete, Unknown };

/// What `GxHttpClient::send` asks of a server. Address, header lines and body go out as they are given.
class GxHttpRequest : public GxObject {
public:
    using Callback = std::function<void(GxHttpClient*, GxHttpResponse*)>;

    static GxHttpRequest* create(GxHttpMethod method = GxHttpMethod::Get, std::string url = {});

    void setMethod(GxHttpMethod method) { method_ = method; }
    GxHttpMethod getMethod() const { return method_; }
    void setUrl(std::string url) { url_ = std::move(url); }
    const std::string& getUrl() const { return url_; }
    /// Whole lines without a line end: "Name: value" or "Name:value". An empty value is sent too.
    void setHeaders(std::vector<std::string> lines) { headers_ = std::move(lines); }
    void addHeader(std::string line) { headers_.push_back(std::move(line)); }
    const std::vector<std::string>& getHeaders() const { return headers_; }
    /// Any bytes. A GET has no body.
    void setBody(std::string bytes) { body_ = std::move(bytes); }
    const std::string& getBody() const { return body_; }

    /// The request fails when nothing has been sent or received for this long.
    void setTimeout(float seconds) { timeout_ = seconds; }
    float getTimeout() const { return timeout_; }
    /// A longer answer is a failure.
    void setMaxResponseBytes(std::size_t bytes) { maxResponseBytes_ = bytes; }
    std::size_t getMaxResponseBytes() const { return maxResponseBytes_; }

    /// Called once for each `send`, on the main thread. The response is never null.
    void setResponseCallback(Callback callback) { callback_ = std::move(callback); }
    const Callback& getResponseCallback() const { return callback_; }

private:
    GxHttpMethod method_ = GxHttpMethod::Get;
    std::string url_;
    std::vector<std::string> headers_;
    std::string body_;
    float timeout_ = 30;
    std::size_t maxResponseBytes_ = 64 << 20;
    Callback callback_;
};
