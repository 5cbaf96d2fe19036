#pragma once

#include "net/GxHttpResponse.h"

#include <chrono>
#include <curl/curl.h>

/// One request on its way. It has its own copy of everything, so that it can be handed to the worker thread.
class GxHttpTransfer {
public:
    GxHttpTransfer(std::uint64_t number, const GxHttpRequest& request);
    GxHttpTransfer(const GxHttpTransfer&) = delete;
    GxHttpTransfer& operator=(const GxHttpTransfer&) = delete;
    ~GxHttpTransfer();

    std::uint64_t getNumber() const { return number_; }
    /// Null for a request that can't be sent; the result says why.
    CURL* getHandle() const { return handle_; }
    /// True when no byte has moved for the request's time-out.
    bool hasStalled();
    void finish(CURLcode code);
    GxHttpResult takeResult() { return std::move(result_); }

private:
    using Clock = std::chrono::steady_clock;

    void setAddress(const GxHttpRequest& request);
    void setContent(const GxHttpRequest& request);
    void setHeaders(const std::vector<std::string>& lines);
    static std::size_t receiveHeader(char* bytes, std::size_t, std::size_t count, void* self);
    static std::size_t receiveBody(char* bytes, std::size_t, std::size_t count, void* self);

    std::uint64_t number_;
    CURL* handle_ = nullptr;
    curl_slist* headers_ = nullptr;
    std::size_t maxBytes_;
    std::chrono::duration<float> timeout_;
    Clock::time_point lastProgress_ = Clock::now();
    std::size_t movedBytes_ = 0;
    GxHttpResult result_;
};
