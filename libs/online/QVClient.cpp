/*
 * Sends requests to the backend and hands each JSON reply to the callback that was queued with it.
 * It starts by fetching a configuration, which gives the application id and an endpoint for each
 * service; sendToService then joins endpoint and path. Each client object is a line with two
 * queues: callbacks_ covers requests in flight and waiting ones, requests_ just those not yet
 * sent. A reply takes its callback from the front, starts the next request and then runs the
 * callback.
 */
#include "online/QVClient.h"

#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxThreadExecutor.h"
#include "ext/StringUtils.h"
#include "net/GxHttpClient.h"
#include "net/GxSafeAddress.h"
#include "online/QVApplication.h"

#include <algorithm>

namespace tulvex {
namespace {

constexpr float kSecondsBetweenTries = 20;
constexpr const char* kBuildPrefix = "RHSW";
constexpr const char* kPaymentService = "purchase";
// Keys are compared whole, so a new secret field needs its own entry here to stay out of the log.
constexpr const char* kSecretKeys[] = {"password", "tempPassword", "auth", "token", "json", "signature"};

QVClient* instance = nullptr;

// Overwrites values in place and goes down through arrays and dictionaries. The value of a listed
// key is replaced whole, even if it is a dictionary itself.
void maskSecrets(GxObject* object) {
    if (const auto* array = dynamic_cast<GxArray*>(object)) {
        for (GxObject* element : GxForeach<GxObject>(array))
            maskSecrets(element);
    }
    const RHDict dictionary = dynamic_cast<GxDictionary*>(object);
    for (const std::string& key : dictionary.getAllKeys()) {
        if (std::count(std::begin(kSecretKeys), std::end(kSecretKeys), key))
            dictionary.setString(key, "***");
        else
            maskSecrets(dictionary.getObject(key));
    }
}

std::string textForLog(GxDictionary* dictionary) {
    return GxJSONConverter::getJSON(QVClient::withoutSecrets(dictionary))->getText();
}

std::string userAgentHeader() {
    const QVApplication::Identity me = QVApplication::get().getIdentity();
    return gxFormat("User-agent: %s/%s %s/%s-%s", me.platform.c_str(), me.systemVersion.c_str(), kBuildPrefix,
                    me.version.c_str(), me.versionCode.c_str());
}

} // namespace

QVClient* QVClient::create(const std::string& configUrl, std::function<void()> onReady) {
    // Set before init, so get() already answers while the configuration is on its way.
    instance = new QVClient();
    // This second client lends just its queues. It never gets an application id, a token or
    // endpoints of its own.
    instance->paymentLine_ = GxPointer<QVClient>::adopt(new QVClient());
    instance->init(configUrl, std::move(onReady));
    return instance;
}

QVClient* QVClient::get() {
    return instance;
}

bool QVClient::init(const std::string& configUrl, std::function<void()> onReady) {
    sendToUrl(configUrl, GxHttpMethod::Get, [this, configUrl, onReady](QVResponse* response) {
        // A failed fetch runs init again after 20 seconds, with no limit on the tries. The retry
        // takes onReady along, so it runs after the first success.
        if (!response->isSuccessful())
            return GxThreadExecutor::get()->runOnMainThread([=] { init(configUrl, onReady); }, kSecondsBetweenTries);
        readConfiguration(response->getData());
        onReady();
    });
    return true;
}

void QVClient::readConfiguration(const RHDict& configuration) {
    applicationId_ = configuration.getString("applicationId");
    // If a service is named twice, emplace keeps the first endpoint.
    for (const RHDict entry : GxForeach<GxDictionary>(configuration.getArray("endpoints")))
        endpoints_.emplace(entry.getString("service"), entry.getString("endpoint"));
    configurationTime_ = QVApplication::get().parseDate(configuration.getString("time"), "yyyy-MM-dd'T'HH:mm:ss.SSSZ");
}

void QVClient::sendToService(const std::string& service, const std::string& path, GxHttpMethod method,
                             Callback callback, GxDictionary* body) {
    if (!instance)
        return;
    // Called on the main client even for a payment, because send takes the headers from the object
    // it is called on and the queue from its first argument.
    if (const auto endpoint = instance->endpoints_.find(service); endpoint != instance->endpoints_.end())
        instance->send(service == kPaymentService ? instance->paymentLine_.data() : instance, endpoint->second + path,
                       method, std::move(callback), body);
}

bool QVClient::knowsService(const std::string& service) {
    return instance && instance->endpoints_.count(service) > 0;
}

void QVClient::sendToUrl(const std::string& url, GxHttpMethod method, Callback callback, GxDictionary* body) {
    send(this, url, method, std::move(callback), body);
}

void QVClient::send(QVClient* line, const std::string& url, GxHttpMethod method, Callback callback,
                    GxDictionary* body) {
    gxLog("send %d to url : %s", static_cast<int>(method), url.c_str());
    const GxPointer<GxHttpRequest> request = prepareRequest(url, method);
    if (body) {
        request->setBody(GxJSONConverter::getJSON(body)->getText());
        gxLog("with data : %s", textForLog(body).c_str());
        request->addHeader("Content-Type: application/json");
        request->addHeader("Accept: application/json");
    }
    // The captured pointer keeps the line alive until the reply has come.
    request->setResponseCallback([line = GxPointer(line)](GxHttpClient* sender, GxHttpResponse* reply) {
        line->responceCallback(sender, reply);
    });
    // An empty callback would tell addRequestToQueue that the request handles its own reply. This
    // one is answered through responceCallback, which takes an entry from callbacks_, so a
    // callback that does nothing fills the place.
    line->addRequestToQueue(
        request, callback ? std::move(callback) : [](QVResponse*) {});
}

GxPointer<GxHttpRequest> QVClient::prepareRequest(const std::string& url, GxHttpMethod method) const {
    GxHttpRequest* request = GxHttpRequest::create(method, url);
    request->setHeaders({gxFormat("X-ZK-AppId: %s", applicationId_.c_str()), userAgentHeader()});
    // While no token is set, the header is left out instead of being sent empty.
    if (!sessionToken_.empty())
        request->addHeader("Authorization: " + sessionToken_);
    return request;
}

void QVClient::addRequestToQueue(GxHttpRequest* request, Callback callback) {
    // Read before the push, or the request's own callback would make the line look busy. With A in
    // flight callbacks_ has one entry, so B just waits, and the reply to A sends it.
    const bool isIdle = callbacks_.empty();
    requests_.push(request);
    if (callback)
        callbacks_.push(std::move(callback));
    if (isIdle)
        handleQueue();
}

void QVClient::handleQueue() {
    if (requests_.empty())
        return;
    // Copied before the pop, which drops the queue's own reference.
    const GxPointer<GxHttpRequest> request = requests_.front();
    requests_.pop();

    const bool isSafe = gxIsSafeAddress(request->getUrl());
    if (!isSafe)
        gxLogError("QVClient: plain HTTP goes to this machine only");
    // The request still goes to the HTTP client, so that its failure comes back and takes the
    // callback from the queue. Dropping it here would leave that callback in front and the line
    // busy.
    if (!isSafe || !QVApplication::get().isConnected())
        request->setUrl({}); // It fails on a later frame, as any other.
    GxHttpClient::get()->send(request);
}

void QVClient::responceCallback(GxHttpClient*, GxHttpResponse* response) {
    // The front entry belongs to the request that was in flight. It leaves the queue before the
    // callback runs: otherwise a request made inside the callback would find the line busy, with
    // no further reply to start it.
    const Callback callback = std::move(callbacks_.front());
    callbacks_.pop();
    handleQueue();
    if (!response)
        return;
    const std::string& url = response->getRequest()->getUrl(); // Empty when it couldn't be sent.
    if (!url.empty() && !response->getError().empty())
        gxLogOnce("QVClient: no answer from %s: %s", StringUtils::split(url, '/')[2].c_str(),
                  response->getError().c_str());
    const std::string& body = response->getBody();
    // An empty body becomes an empty dictionary, so the callback gets a response object for a
    // failed request too.
    GxDictionary* reply = body.empty() ? GxDictionary::create() : GxJSONConverter::getDictionary(body);
    gxLog("json response with code %d : %s", response->getStatusCode(), textForLog(reply).c_str());
    callback(QVResponse::create(reply));
}

GxDictionary* QVClient::withoutSecrets(GxDictionary* dictionary) {
    // Masking writes into the dictionary it is given, and the caller goes on to use its own.
    GxDictionary* copy = RHDict(dictionary).copy();
    maskSecrets(copy);
    return copy;
}

} // namespace tulvex
