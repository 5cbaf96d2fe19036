/*
 * Hands requests for interstitials and rewarded videos through JNI to static methods of one Java
 * class. The first `get()` builds the single instance, whose constructor calls `init()`, so the
 * Java side is set up before a caller can ask for anything else. The two availability questions go
 * to Java each time and don't touch the flags kept in the object.
 */
#include "platform/SupersonicService.h"

#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "base/GxLog.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniSupersonic";

// The `JavaString` is a temporary that lives until the whole statement ends, so its text outlasts
// the call.
void callWithPlacement(const char* method, const std::string& placement) {
    JavaObject::CallStaticMethod(kJavaClass, method, "(Ljava/lang/String;)V", JavaString(placement).data());
}

} // namespace

SupersonicService* SupersonicService::get() {
    static SupersonicService instance;
    return &instance;
}

void SupersonicService::init() {
    gxLog("SupersonicService : initialization SupersonicService");
    JavaObject::CallStaticMethod(kJavaClass, "init", "()V");
}

void SupersonicService::setUserParam(const std::string& key, const std::string& value) {
    JavaObject::CallStaticMethod(kJavaClass, "setUserParam", "(Ljava/lang/String;Ljava/lang/String;)V",
                                 JavaString(key).data(), JavaString(value).data());
}

void SupersonicService::requestInterstitial(const std::string& placement) {
    callWithPlacement("requestInterstitial", placement);
}

bool SupersonicService::isInterstitialVideoAvailable() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isInterstitialVideoAvailable", "()Z");
}

void SupersonicService::showInterstitial(const std::string& placement) {
    callWithPlacement("showInterstitial", placement);
}

bool SupersonicService::isRewardedVideoAvailable() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isRewardedVideoAvailable", "()Z");
}

void SupersonicService::showRewardedVideo(const std::string& placement) {
    callWithPlacement("showRewardedVideo", placement);
}
