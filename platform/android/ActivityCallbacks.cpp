// What the activity reports. Any Java thread may call: each converts its arguments and queues the rest.

#include "Jni/JavaHandles.h"
#include "android/CrashHandler.h"
#include "base/GxLog.h"
#include "base/GxNotificationCenter.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxThreadExecutor.h"
#include "platform/PlatformInterface.h"
#include "platform/PlatformJava.h"
#include "services/GameManager.h"

namespace {

// The task captures the pointer, not the text, so the name must outlive the queue, as a constant
// does.
void postOnMainThread(const char* notification) {
    gxPerformTaskOnMainThread([notification] { GxNotificationCenter::get()->postNotification(notification); });
}

} // namespace

extern "C" {

/// This one acts at once.
JNIEXPORT void Java_com_tulvex_revhavengearmill_GearmillBox2D_setUpBreakpad(JNIEnv* env, jclass, jstring folder) {
    CrashHandler::install(JavaBridge::toText(env, folder));
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_GearmillBox2D_onCompletedActivityJNI(JNIEnv* env, jclass, jlong handle,
                                                                                     jstring result) {
    gxLog("pickImageFromLocalStorage %s", __func__);
    // The text is converted in the capture, still on the calling thread: env belongs to that
    // thread, and result is a local reference that ends with this call. The handle is a plain
    // number and can wait.
    gxPerformTaskOnMainThread([handle, json = JavaBridge::toText(env, result)] {
        GxDictionary* dictionary = GxJSONConverter::getDictionary(json);
        // When the handle yields no completion, the result is dropped.
        if (const auto completion = JavaHandles::take<PlatformJava::ActivityCompletion>(handle))
            (*completion)(dictionary);
    });
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_GearmillBox2D_onRequestAccountsPermissionJNI(JNIEnv*, jclass) {
    gxLog("%s", __func__);
    // The call doesn't say whether access was granted, so the user is fetched in either case.
    gxPerformTaskOnMainThread([] { GameManager::get()->fetchCurrentUser(); });
}

// Neither this event nor the one below carries a value, so observers must read the clock or zone
// themselves.
JNIEXPORT void Java_com_tulvex_revhavengearmill_GearmillBox2D_onTimeChanged(JNIEnv*, jclass) {
    postOnMainThread(kEventTimeChanged);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_GearmillBox2D_onTimeZoneChanged(JNIEnv*, jclass) {
    postOnMainThread(kEventTimeZoneChanged);
}

} // extern "C"
