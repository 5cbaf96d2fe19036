/*
 * Passes requests for interstitials, rewarded videos and a banner to static methods of one Java
 * class, and asks that class whether an ad is ready. The first get() builds the one instance, and
 * its constructor runs init(), so callers need no set-up call. The signature strings, such as
 * (II)V for two ints and no result, must match the Java methods, because the C++ compiler can't
 * check them.
 */
#include "platform/AdinCubeService.h"

#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "base/GxLog.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniAdinCube";

// The JavaString temporary lives until the end of the full expression, so the pointer from data()
// is valid for the whole call.
void callWithPlacement(const char* method, const std::string& placement) {
    JavaObject::CallStaticMethod(kJavaClass, method, "(Ljava/lang/String;)V", JavaString(placement).data());
}

} // namespace

AdinCubeService* AdinCubeService::get() {
    static AdinCubeService instance;
    return &instance;
}

void AdinCubeService::init() {
    gxLog("AdinCubeService : initialization");
}

void AdinCubeService::requestInterstitial(const std::string& placement) {
    callWithPlacement("requestInterstitial", placement);
}

bool AdinCubeService::isInterstitialLoaded() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isInterstitialLoaded", "()Z");
}

void AdinCubeService::showInterstitial(const std::string& placement) {
    callWithPlacement("showInterstitial", placement);
}

void AdinCubeService::requestRewardedVideo(const std::string& placement) {
    callWithPlacement("requestRewardedVideo", placement);
}

bool AdinCubeService::isRVAvailable() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isRVAvailable", "()Z");
}

void AdinCubeService::showRewardedVideo(const std::string& placement) {
    callWithPlacement("showRewardedVideo", placement);
}

bool AdinCubeService::isLoadedBanner() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isLoadedBanner", "()Z");
}

// The flag is set before the call to Java, so isBannerShown() already gives the new value while
// the call runs.
void AdinCubeService::showBanner(bool show) {
    bannerShown_ = show;
    JavaObject::CallStaticMethod(kJavaClass, "showBanner", "(Z)V", show);
}

void AdinCubeService::setBannerShift(int x, int y) {
    JavaObject::CallStaticMethod(kJavaClass, "setBannerShift", "(II)V", x, y);
}
