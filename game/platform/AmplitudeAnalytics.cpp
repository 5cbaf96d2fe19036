/*
 * Sends events and purchases to a Java class, each preceded by the player's current properties.
 * Building the instance passes the API key to Java and tries to open a session, which is refused
 * while the player isn't ready. Each report goes through prepareReport(), which tries again, so a
 * session refused early or ended later is opened by a following report. The sessionStarted_ flag
 * ties these steps together.
 */
#include "platform/AmplitudeAnalytics.h"

#include "Jni/JavaConverter.h"
#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "base/GxSettings.h"
#include "ext/GxThreadExecutor.h"
#include "online/QVTransaction.h"
#include "player/Player.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniAmplitude";
constexpr float kSessionStartDelay = 1;

} // namespace

// The pointer is stored before init(), so a get() made during init() returns this instance instead
// of building another.
AmplitudeAnalytics* AmplitudeAnalytics::get() {
    static AmplitudeAnalytics* instance = nullptr;
    if (!instance) {
        instance = new AmplitudeAnalytics();
        instance->init();
    }
    return instance;
}

void AmplitudeAnalytics::init() {
    gxLog("AmplitudeAnalytics : initialization Amplitude");
    // Java gets its key before startSession() is tried, because a session may be scheduled right
    // there.
    JavaObject::CallStaticMethod(kJavaClass, "init", "(Ljava/lang/String;)V",
                                 JavaString(GxSettings::get("amplitude_api_key")).data());
    startSession();
}

void AmplitudeAnalytics::startSession() {
    gxLog("AmplitudeAnalytics : startSession");
    const Player* player = Player::get();
    if (sessionStarted_ || !player || !player->isStartUpComplete())
        return;
    // Set when the start is scheduled, not when it runs, so a second call during the delay doesn't
    // queue another start.
    sessionStarted_ = true;
    // Capturing this is sound because the instance is never deleted. The properties are read when
    // the lambda runs, so they are current at that moment.
    const auto start = [this] {
        updateUserProperties();
        JavaObject::CallStaticMethod(kJavaClass, "startSession", "()V");
    };
    GxThreadExecutor::get()->runOnMainThread(start, kSessionStartDelay);
}

void AmplitudeAnalytics::endSession() {
    if (!sessionStarted_)
        return;
    gxLog("AmplitudeAnalytics : endSession");
    JavaObject::CallStaticMethod(kJavaClass, "endSession", "()V");
    // Clearing the flag lets the next report open a new session.
    sessionStarted_ = false;
}

void AmplitudeAnalytics::reportEvent(const std::string& category, const std::string& name, GxDictionary* properties) {
    prepareReport();
    gxLog("AmplitudeAnalytics : report %s/%s", category.c_str(), name.c_str());
    sendEvent(kJavaClass, category, name, properties);
}

void AmplitudeAnalytics::reportPurchase(const std::string& productId, double price,
                                        tulvex::QVTransaction* transaction) {
    prepareReport();
    logPurchaseReport(productId, price);
    // The transaction may be null; the receipt and signature then go out as empty strings, keeping
    // the four arguments that the signature requires.
    const JavaString receipt(transaction ? transaction->getReceipt() : "");
    const JavaString signature(transaction ? transaction->getSignature() : "");
    JavaObject::CallStaticMethod(kJavaClass, "reportPurchase",
                                 "(Ljava/lang/String;DLjava/lang/String;Ljava/lang/String;)V",
                                 JavaString(productId).data(), price, receipt.data(), signature.data());
}

void AmplitudeAnalytics::updateUserProperties() {
    // When the conversion gives null, nothing is sent.
    if (const JavaObject* json = JavaConverter::convert(Player::get()->getUserProperties()))
        JavaObject::CallStaticMethod(kJavaClass, "setUserProperties", "(Lorg/json/JSONObject;)V", json->getObject());
}

// The properties are sent even if startSession() declines. If it accepts, they go out now and
// again when the delayed start runs.
void AmplitudeAnalytics::prepareReport() {
    if (!sessionStarted_)
        startSession();
    updateUserProperties();
}
