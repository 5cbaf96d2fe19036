// What the social network and the platform's game service answer, from any Java thread.

#include "Jni/JavaBridge.h"
#include "Jni/JavaHandles.h"
#include "base/GxLog.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHDict.h"
#include "social/FacebookRequest.h"
#include "social/RHGameCenterManager.h"
#include "social/SocialManager.h"

using facebook::JavaFacebook;
using JavaBridge::toText;

namespace {

/// How a service's callbacks appear in the platform's log.
struct Source {
    const char* tag;
    // Stands directly before the function's name in the log.
    const char* mark;
};

constexpr Source kNetwork{JavaFacebook::kLogTag, "***"};
constexpr Source kGameService{JavaBridge::kLogTag, "___"};

/// An empty task is only logged.
void queue(Source source, const char* function, GxTask task) {
    // Both lines are written on the calling thread. STOP means that the task has been handed over,
    // not that it has run.
    gxLogTagged(GxLogPriority::Debug, source.tag, "%s%s START", source.mark, function);
    if (task)
        GxThreadExecutor::get()->runOnMainThread(std::move(task));
    gxLogTagged(GxLogPriority::Debug, source.tag, "%s%s STOP", source.mark, function);
}

/// The task that gives the results to the callback of that number. With 0 nobody waits.
template <class... Results>
GxTask answer(jlong handle, Results... results) {
    // The empty task makes queue() log the call and leave the main thread alone. A negative number
    // counts as nobody, too.
    if (handle <= 0)
        return {};
    // The results are copied into the task, which outlives this call.
    return [=] {
        // Results decides which type of callback is asked for, so it must match what was stored:
        // answer<bool> looks for a std::function<void(bool)>.
        if (const auto callback = JavaHandles::take<std::function<void(Results...)>>(handle))
            (*callback)(results...);
    };
}

} // namespace

extern "C" {

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniFacebook_onCompletedFacebookGraphPathJNI(JNIEnv* env, jobject twin,
                                                                                            jstring reply) {
    // The number lies in a field of the Java object instead of coming as an argument. It is read
    // here and not in the task, because twin is a local reference, valid only during this call and
    // on this thread.
    const int64_t handle = JavaPeer::handleOf(twin, JavaPeer::Twin::IntField, JavaFacebook::kLogTag);
    queue(kNetwork, __func__, [handle, text = toText(env, reply)] { JavaFacebook::deliver(handle, text); });
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniFacebook_onCompletedFacebookLoginJNI(JNIEnv*, jclass, jboolean,
                                                                                        jboolean success,
                                                                                        jlong handle) {
    gxLog("Facebook login %s", success ? "SUCCESS" : "FAIL");
    // bool is spelled out because jboolean is an unsigned char: left to deduction, the task would
    // ask for a std::function<void(unsigned char)>.
    queue(kNetwork, __func__, answer<bool>(handle, success));
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniFacebook_onCompletedFacebookShareLinkJNI(JNIEnv*, jclass,
                                                                                            jboolean success,
                                                                                            jlong handle) {
    queue(kNetwork, __func__, answer<bool>(handle, success));
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniFacebook_onCompletedCheckWritePermissionsJNI(JNIEnv*, jclass,
                                                                                                jboolean granted,
                                                                                                jlong handle) {
    queue(kNetwork, __func__, answer<bool>(handle, granted));
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniFacebook_onCompletedFacebookInviteFriendsJNI(JNIEnv*, jclass,
                                                                                                jboolean success,
                                                                                                jint count,
                                                                                                jlong handle) {
    queue(kNetwork, __func__, answer<bool, int>(handle, success, count));
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniFacebook_onCompletedFacebookStartDialogJNI(JNIEnv* env, jclass,
                                                                                              jstring request,
                                                                                              jstring result,
                                                                                              jstring error) {
    // Sent means that there is no error text and no {} anywhere in the result. A result of
    // {"a":{}} thus counts as not sent, an empty one without an error as sent.
    const bool wasSent = toText(env, error).empty() && toText(env, result).find("{}") == std::string::npos;
    // The decision travels as a plain bool. The request crosses as text and is parsed on the main
    // thread, and only if it was sent.
    queue(kNetwork, __func__, [wasSent, dialog = toText(env, request)] {
        if (!wasSent)
            return;
        SocialManager::get()->displayRequestSuccessWindow();
        SocialManager::get()->checkInviteFriend("", GxJSONConverter::getDictionary(dialog));
    });
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_RHGameCenterManager_onSignInJNI(JNIEnv*, jclass, jlong handle) {
    // Without results the callback is a std::function<void()>.
    queue(kGameService, __func__, answer(handle));
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_RHGameCenterManager_onSignOutJNI(JNIEnv*, jclass, jlong handle) {
    queue(kGameService, __func__, answer(handle));
}

JNIEXPORT void
Java_com_tulvex_revhavengearmill_RHGameCenterManager_onCompleteloadAchievementsJNI(JNIEnv* env, jclass, jlong handle,
                                                                                   jstring achievements) {
    // answer() doesn't fit here, since the callback wants a dictionary and not the text. The text
    // crosses to the main thread and is parsed there once the callback is found; without a
    // callback nothing is parsed.
    queue(kGameService, __func__, [handle, text = toText(env, achievements)] {
        if (const auto callback = JavaHandles::take<RHGameCenterManager::AchievementsCallback>(handle))
            (*callback)(GxJSONConverter::getDictionary(text));
    });
}

} // extern "C"
