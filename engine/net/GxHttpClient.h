#pragma once

#include "net/GxHttpRequest.h"
#include "net/GxHttpResponse.h"

#include <map>
#include <memory>

class GxHttpWorker;

/// Runs requests side by side on a thread of its own. Every request gets exactly one answer, in a later frame, also
/// when it is malformed, fails or times out. Main thread only.
///
/// Certificates and host names are checked. The setting `http_extra_ca` names a PEM file of authorities to trust
/// beside the system's.
class GxHttpClient {
public:
    static GxHttpClient* get();

    /// Holds the request until its answer was handled.
    void send(GxHttpRequest* request);
    std::size_t getPendingCount() const { return pending_.size(); }

    /// Once a frame, from the director.
    void dispatchResponses() {
        if (!pending_.empty())
            dispatchFinished();
    }
    /// For the application's end: breaks off all transfers and lets go of their requests, unanswered.
    void shutDown();

private:
    GxHttpClient();
    ~GxHttpClient();
    void startWorker();
    void dispatchFinished();

    std::unique_ptr<GxHttpWorker> worker_; // Started by the first request.
    std::map<std::uint64_t, GxPointer<GxHttpRequest>> pending_;
    std::uint64_t lastNumber_ = 0;
};
