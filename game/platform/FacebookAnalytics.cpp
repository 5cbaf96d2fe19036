/*
 * Forwards sessions, events and purchases to static methods of one Java class, with no session
 * flag or token lookup in between. Events use the shared sendEvent(), so they arrive as
 * category_name with JSON properties.
 */
#include "platform/FacebookAnalytics.h"

#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniFacebook";

} // namespace

FacebookAnalytics* FacebookAnalytics::get() {
    static auto* instance = new FacebookAnalytics();
    return instance;
}

void FacebookAnalytics::startSession() {
    JavaObject::CallStaticMethod(kJavaClass, "startSession", "()V");
}

void FacebookAnalytics::endSession() {
    JavaObject::CallStaticMethod(kJavaClass, "endSession", "()V");
}

void FacebookAnalytics::reportEvent(const std::string& category, const std::string& name, GxDictionary* properties) {
    sendEvent(kJavaClass, category, name, properties);
}

// The transaction is ignored; Java gets the product and the price, matching
// (Ljava/lang/String;D)V.
void FacebookAnalytics::reportPurchase(const std::string& productId, double price, tulvex::QVTransaction*) {
    logPurchaseReport(productId, price);
    JavaObject::CallStaticMethod(kJavaClass, "reportPurchase", "(Ljava/lang/String;D)V", JavaString(productId).data(),
                                 price);
}
