/*
 * Registers the device with the push service through Java, and sends messages to other players
 * over HTTP. init passes the player's id to Java and then asks for the device's own id, which
 * getUserId keeps as soon as it isn't empty. postNotification doesn't go through Java: it checks
 * the server's address, has notificationBody build the JSON, and reports the outcome to the
 * completion.
 */
#include "platform/OneSignalService.h"

#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "base/GxSettings.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxLambdaHttpRequest.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHDict.h"
#include "net/GxHttpClient.h"
#include "net/GxSafeAddress.h"
#include "platform/PlatformJava.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniOneSignal";

std::string askText(const char* method) {
    return PlatformJava::askTwice(
        [method] { return JavaObject::CallStaticStringMethod(kJavaClass, method, "()Ljava/lang/String;"); });
}

GxDictionary* textsOf(std::initializer_list<std::pair<const char*, std::string>> members) {
    GxDictionary* object = GxDictionary::create();
    for (const auto& [name, text] : members)
        object->setText(name, text);
    return object;
}

std::string notificationBody(const std::string& targetPlayerId, const std::string& heading, const std::string& message,
                             const std::string& campaignId, const std::string& deepLink) {
    // The service picks the receivers by tag. For player "77" the filter asks for devices whose
    // tag player_id equals "77".
    GxDictionary* filter =
        textsOf({{"field", "tag"}, {"key", "player_id"}, {"relation", "="}, {"value", targetPlayerId}});
    const RHDict body = RHDict::create();
    body.setString("app_id", GxSettings::get("push_app_id"));
    body.setDictionary("contents", textsOf({{"en", message}}));
    body.setDictionary("data", textsOf({{"campaignID", campaignId}, {"deeplink", deepLink}}));
    body.setArray("filters", GxArray::create({filter}));
    if (!heading.empty())
        body.setDictionary("headings", textsOf({{"en", heading}}));
    body.setString("large_icon", "icon");
    body.setString("small_icon", "silhouette_ic");
    return GxJSONConverter::getJSON(body)->getText();
}

} // namespace

OneSignalService* OneSignalService::get() {
    static auto* instance = new OneSignalService();
    return instance;
}

void OneSignalService::init() {
    // The JavaString is a temporary that lives until the end of the statement, so its data stays
    // valid throughout the call.
    JavaObject::CallStaticMethod(kJavaClass, "init", "(Ljava/lang/String;)V",
                                 JavaString(GameManager::get()->getCurrentUserId()).data());
    getUserId();
}

std::string OneSignalService::getUserId() {
    // An empty answer isn't kept, so each call asks again until there is an id. From then on Java
    // is no longer asked.
    if (userId_.empty()) {
        userId_ = askText("getUserId");
        gxLog("OneSignal userId = %s", userId_.c_str());
    }
    return userId_;
}

std::string OneSignalService::getPushToken() const {
    return askText("getPushToken");
}

bool OneSignalService::isSubscribed() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isSubscribed", "()Z");
}

void OneSignalService::postNotification(const std::string& targetPlayerId, const std::string& heading,
                                        const std::string& message, const std::string& campaignId,
                                        const std::string& deepLink, std::function<void(bool)> completion) {
    // Calling an empty std::function is an error, so it is replaced here and both paths below can
    // call it unchecked.
    if (!completion)
        completion = [](bool) {};
    const std::string server = GxSettings::get("push_server");
    // This comes before the request is built, because the request's header carries push_rest_key.
    if (!gxIsSafeAddress(server)) {
        gxLogOnce("Push messages aren't sent: the setting push_server is no https address");
        // Posted rather than called here, so that the caller hears of this failure on a later
        // frame, just as with a request that was sent.
        gxPerformTaskOnMainThread([completion] { completion(false); });
        return;
    }

    auto* request = gxAutorelease(new GxLambdaHttpRequest());
    request->setMethod(GxHttpMethod::Post);
    // The path is simply appended, so push_server has to come without a trailing slash.
    request->setUrl(server + "/api/v1/notifications");
    request->setHeaders(
        {"Content-Type: application/json; charset=utf-8", "Authorization: Basic " + GxSettings::get("push_rest_key")});
    request->setBody(notificationBody(targetPlayerId, heading, message, campaignId, deepLink));
    request->setLambdaResponseCallback([completion](GxHttpClient*, GxHttpResponse* response) {
        gxLog("%s", response->getError().c_str());
        completion(response->isSuccess());
    });
    GxHttpClient::get()->send(request);
}
