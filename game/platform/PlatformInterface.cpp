/*
 * Answers questions about the app, the device and the window, and opens links, alerts and the
 * picture picker, nearly all through static Java methods. Texts without arguments go through
 * askText, which hands the call to askTwice; numbers and flags are asked for directly. The picture
 * picker answers later: its callback is stored under a handle, the handle goes to Java, and the
 * result arrives as a dictionary. The functions keep no state of their own.
 */
#include "platform/PlatformInterface.h"

#include "Jni/JavaHandles.h"
#include "Jni/JavaObject.h"
#include "base/GxLog.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "graphics/GxImage.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformJava.h"

using namespace PlatformJava;

namespace {

std::string askText(const char* name) {
    // The method object is made inside the lambda, so each run of the lambda starts with a new
    // one.
    return askTwice([name] { return AJavaStaticMethod(kClass, name, "()Ljava/lang/String;").callString(0); });
}

/// Past the texture cache: the player's file may have changed since it was last picked.
GxSprite* loadPicture(const std::string& path) {
    GxTexture* texture = path.empty() ? nullptr : GxTexture::createWithImage(GxImage::createWithFile(path));
    return texture ? GxSprite::createWithTexture(texture) : nullptr;
}

} // namespace

float PlatformInterface::appVersion() {
    return AJavaStaticMethod(kClass, "appVersion", "()F").callFloat(0);
}

std::string PlatformInterface::appVersionString() {
    const float version = appVersion();
    // For 0 and 1 Java is asked for the text instead; 0 is also what an unanswered call gives.
    // Otherwise %g writes the number: the float 1.1 widens to about 1.10000002, and six
    // significant digits turn that back into "1.1". Trailing zeros are dropped, so 2.50 gives
    // "2.5".
    return version != 0 && version != 1 ? StringUtils::format("%g", version) : askText("appVersionString");
}

int PlatformInterface::appVersionCode() {
    return static_cast<int>(AJavaStaticMethod(kClass, "appVersionCode", "()F").callFloat(0));
}

std::string PlatformInterface::appVersionCodeString() {
    // This goes through the number, so a call that Java doesn't answer gives "0" and not an empty
    // text.
    return std::to_string(appVersionCode());
}

std::string PlatformInterface::systemVersion() {
    return askText("systemVersion");
}

std::string PlatformInterface::platformName() {
    return "ANDROID";
}

std::string PlatformInterface::deviceModelNumber() {
    return askText("deviceModelNumber");
}

std::string PlatformInterface::defaultUserAgent() {
    return askText("defaultUserAgent");
}

std::string PlatformInterface::getAdvertisingID() {
    return askText("getAdvertisingID");
}

std::string PlatformInterface::getUserCountry() {
    return askText("getUserCountry");
}

std::string PlatformInterface::getUserCountryCode() {
    return askText("getUserCountryCode");
}

double PlatformInterface::getUserCountryCodeHash() {
    return JavaObject::CallStaticDoubleMethod(kClass, "getUserCountryCodeHash", "()D");
}

bool PlatformInterface::isConnectedToNet() {
    return JavaObject::CallStaticBooleanMethod(kClass, "isConnectedToNet", "()Z");
}

bool PlatformInterface::hasWindowFocus() {
    return JavaObject::CallStaticBooleanMethod(kClass, "hasWindowFocus", "()Z");
}

double PlatformInterface::getShowSplashTime() {
    return JavaObject::CallStaticDoubleMethod(kActivityClass, "getShowSplashTime", "()D");
}

void PlatformInterface::hideSplash() {
    JavaObject::CallStaticMethod(kClass, "hideSplash", "()V");
}

void PlatformInterface::setIsStartUpComplete(bool complete) {
    JavaObject::CallStaticMethod(kClass, "setIsStartUpComplete", "(Z)V", complete);
}

void PlatformInterface::openUrl(const std::string& url) {
    if (url.empty())
        return;
    AJavaStaticMethod method(kClass, "openUrl", "(Ljava/lang/String;)V");
    method.callVoid(0, method.arg(url));
}

bool PlatformInterface::tryOpenUrl(const std::string& url) {
    if (url.empty()) {
        gxLog("Logic error: empty address in 'PlatformInterface::tryOpenUrl(const std::string &address)'");
        return false;
    }
    AJavaStaticMethod method(kClass, "tryOpenUrl", "(Ljava/lang/String;)Z");
    return method.callBool(0, method.arg(url));
}

bool PlatformInterface::tryOpenUrl(const std::string& url, const RHDict& parameters) {
    if (url.empty()) {
        gxLog("Logic error: empty address'");
        return false;
    }
    // The signature picks the Java overload that also takes a JSON object, and the arguments have
    // to follow in the same order.
    AJavaStaticMethod method(kClass, "tryOpenUrl", "(Ljava/lang/String;Lorg/json/JSONObject;)Z");
    return method.callBool(0, method.arg(url), method.argJsonObject(parameters.data()));
}

void PlatformInterface::showAlert(std::string title, std::string message, std::string button) {
    AJavaStaticMethod method(kClass, "showAlert", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)Z");
    // The Java method returns a boolean, as the Z at the end of the signature says, so it is
    // called with callBool although the answer isn't used.
    method.callBool(0, method.arg(title), method.arg(message), method.arg(button));
}

void PlatformInterface::pickImageFromLocalStorage(std::function<void(GxSprite*)> callback) {
    gxLog("pickImageFromLocalStorage: start");
    // The lambda owns the callback, because pickImageFromLocalStorage returns before the result is
    // there. The callback itself may be empty, so it is tested along with the picture.
    ActivityCompletion completion = [callback = std::move(callback)](GxDictionary* result) {
        gxLog("pickImageFromLocalStorage: callback");
        GxSprite* picture = loadPicture(RHDict(result).getString("path"));
        if (picture && callback)
            callback(picture);
    };
    // The signature's J is a 64-bit Java long, which is what jlong holds.
    const jlong handle = JavaHandles::add(std::move(completion));
    JavaObject::CallStaticMethod(kClass, "pickImageFromLocalStorage", "(J)V", handle);
}
