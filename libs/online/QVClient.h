#pragma once

#include "net/GxHttpRequest.h"
#include "online/QVResponse.h"

#include <map>
#include <queue>

namespace tulvex {

/// Talks JSON to the makers' backend: one request at a time, answered in order, and one payment. Main thread only.
class QVClient : public GxObject {
public:
    using Callback = std::function<void(QVResponse*)>;

    /// Makes the one client, which asks for the backend's configuration until it has it, and then calls `onReady`.
    static QVClient* create(const std::string& configUrl, std::function<void()> onReady);
    /// Null before `create`.
    static QVClient* get();
    /// Says nothing of the configuration.
    static bool isInitialized() { return get() != nullptr; }
    bool init(const std::string& configUrl, std::function<void()> onReady);

    /// Before the configuration has come, and for a service that it doesn't name, nothing is sent and no answer comes.
    static void sendToService(const std::string& service, const std::string& path, GxHttpMethod method,
                              Callback callback, GxDictionary* body = nullptr);
    /// False before the configuration has come.
    static bool knowsService(const std::string& service);
    void sendToUrl(const std::string& url, GxHttpMethod method, Callback callback, GxDictionary* body = nullptr);

    // For requests that aren't JSON
    /// With the standard headers.
    GxPointer<GxHttpRequest> prepareRequest(const std::string& url, GxHttpMethod method) const;
    /// Without a callback the request handles its own reply, and waits only for requests that have one.
    void addRequestToQueue(GxHttpRequest* request, Callback callback = {});
    /// Sends the oldest waiting request. It fails without a network, and over plain HTTP to another machine.
    void handleQueue();

    void setSessionToken(const std::string& token) { sessionToken_ = token; }
    /// The server's clock when it sent the configuration.
    double getConfigurationTime() const { return configurationTime_; }
    std::string getApplicationId() const { return applicationId_; }

    /// A copy for the log, without passwords, tokens and proofs of payment.
    static GxDictionary* withoutSecrets(GxDictionary* dictionary);

private:
    void readConfiguration(const RHDict& configuration);
    /// The request waits in the line of that client.
    void send(QVClient* line, const std::string& url, GxHttpMethod method, Callback callback, GxDictionary* body);
    void responceCallback(GxHttpClient* sender, GxHttpResponse* response);

    std::string applicationId_;
    std::map<std::string, std::string> endpoints_;
    std::queue<Callback> callbacks_;
    std::queue<GxPointer<GxHttpRequest>> requests_;
    /// Payments don't wait for what else is slow.
    GxPointer<QVClient> paymentLine_;
    std::string sessionToken_;
    double configurationTime_ = 0;
};

} // namespace tulvex
