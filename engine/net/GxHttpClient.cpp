#include "net/GxHttpClient.h"

#include "net/GxHttpWorker.h"

#include <cstdlib>

namespace {

// For the log: the rest of an address may be signed, or hold a password.
std::string hostOf(const std::string& url) {
    CURLU* parts = curl_url();
    char* host = nullptr;
    if (curl_url_set(parts, CURLUPART_URL, url.c_str(), 0) == CURLUE_OK)
        curl_url_get(parts, CURLUPART_HOST, &host, 0);
    std::string name = host ? host : "?";
    curl_free(host);
    curl_url_cleanup(parts);
    return name;
}

} // namespace

GxHttpClient::GxHttpClient() = default;
GxHttpClient::~GxHttpClient() = default;

GxHttpClient* GxHttpClient::get() {
    static auto* client = new GxHttpClient();
    return client;
}

void GxHttpClient::startWorker() {
    static std::once_flag prepared;
    std::call_once(prepared, [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        // The thread must be gone before the TLS library takes itself down.
        std::atexit([] {
            if (get()->worker_)
                get()->worker_->stop();
        });
    });
    worker_ = std::make_unique<GxHttpWorker>();
}

void GxHttpClient::send(GxHttpRequest* request) {
    if (!request)
        return;
    if (!worker_)
        startWorker();
    pending_[++lastNumber_] = request;
    worker_->add(std::make_unique<GxHttpTransfer>(lastNumber_, *request));
}

void GxHttpClient::dispatchFinished() {
    for (const auto& transfer : worker_->takeFinished()) {
        const auto entry = pending_.extract(transfer->getNumber());
        if (entry.empty()) // A callback has shut the client down.
            continue;
        GxHttpRequest* request = entry.mapped();
        GxHttpResponse* response = GxHttpResponse::create(request, transfer->takeResult());
        if (!response->getError().empty())
            gxLog("GxHttpClient: a request to %s failed: %s", hostOf(request->getUrl()).c_str(),
                  response->getError().c_str());
        // A copy is called, since the callback may set another one and send the request again.
        if (const GxHttpRequest::Callback callback = request->getResponseCallback())
            callback(this, response);
    }
}

void GxHttpClient::shutDown() {
    worker_.reset();
    const auto dropped = std::exchange(pending_, {});
}
