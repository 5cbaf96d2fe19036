// What the device's store tells the game, from any Java thread.

#include "Jni/JavaBridge.h"
#include "Jni/JavaHandles.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxThreadExecutor.h"
#include "online/JavaQV.h"
#include "online/QVItemData.h"

// The parameter list follows the macro at each use. The Java class is jniQV and the result is void
// for all of them.
#define STORE_METHOD(name) extern "C" JNIEXPORT void Java_com_tulvex_revhavengearmill_jniQV_##name

using JavaBridge::toText;
using tulvex::JavaQV;

namespace {

/// Marks the beginning and the end of a call in the log.
class Trace {
public:
    // The destructor writes STOP when the scope ends, so a Trace stands first in its method and
    // needs a name: an unnamed one would end at once.
    explicit Trace(const char* function) : function_(function) { log("START"); }
    ~Trace() { log("STOP"); }

private:
    void log(const char* mark) const { gxLogTagged(GxLogPriority::Debug, "JavaQV", "___%s %s", function_, mark); }

    // Not copied: __func__ lasts as long as the program.
    const char* function_;
};

/// Calls what waits under the handle, once, on the main thread.
template <class Callback, class... Arguments>
void answer(jlong handle, Arguments... arguments) {
    // The arguments are copied into the task. Callback can't be deduced from them, so callers name
    // it.
    gxPerformTaskOnMainThread([=] {
        if (const auto callback = JavaHandles::take<Callback>(handle))
            (*callback)(arguments...);
    });
}

/// The pool belongs to the main thread, so nothing here is autoreleased.
GxPointer<GxArray> wrapItems(JNIEnv* env, jobjectArray objects) {
    const auto items = GxPointer<GxArray>::adopt(new GxArray());
    // A null array gives an empty list.
    for (jsize index = 0; objects && index < env->GetArrayLength(objects); ++index) {
        const jobject object = env->GetObjectArrayElement(objects, index);
        // With a Java exception pending, JNI allows hardly any call, so the loop stops and the
        // items gathered so far are returned.
        if (env->ExceptionCheck())
            break;
        // Empty places are skipped: of a, null and b two items remain.
        if (object)
            items->addObject(GxPointer<tulvex::QVItemData>::adopt(new tulvex::QVItemData(object)));
    }
    return items;
}

// Copies the strings while env is valid, so that only text goes on to the main thread.
JavaQV::Proof proofOf(JNIEnv* env, jstring transactionId, jstring receipt, jstring signature) {
    return {toText(env, transactionId), toText(env, receipt), toText(env, signature)};
}

} // namespace

STORE_METHOD(onCompleteInitialiseJNI)(JNIEnv*, jclass, jlong handle) {
    const Trace trace(__func__);
    gxPerformTaskOnMainThread([handle] {
        // Uses find where answer() uses take: this callback isn't taken from its handle.
        if (const auto callback = JavaHandles::find<JavaQV::InitialiseCallback>(handle))
            (*callback)(true);
    });
}

STORE_METHOD(onCompleteGetItemsJNI)(JNIEnv* env, jclass, jlong handle, jobjectArray items) {
    const Trace trace(__func__);
    // The list is built on the calling thread, because env and the array belong to it. The task
    // gets only the finished pointer.
    answer<JavaQV::ItemsCallback>(handle, true, nullptr, wrapItems(env, items));
}

STORE_METHOD(onCompleteCreateTransactionJNI)
(JNIEnv* env, jclass, jboolean success, jstring transactionId, jstring receipt, jstring signature, jlong handle) {
    const Trace trace(__func__);
    answer<JavaQV::PaymentCallback>(handle, success != JNI_FALSE, proofOf(env, transactionId, receipt, signature));
}

STORE_METHOD(onRemoteNotificationReceivedJNI)(JNIEnv* env, jclass, jstring message, jstring extras, jlong handle) {
    const Trace trace(__func__);
    gxPerformTaskOnMainThread([handle, message = toText(env, message), extras = toText(env, extras)] {
        // Made inside the task for the pool's sake; only the number and the two texts cross the
        // threads.
        const RHDict notification = RHDict::create();
        notification.setString("message", message);
        notification.setDictionary("extras", GxJSONConverter::getDictionary(extras));
        if (const auto callback = JavaHandles::take<JavaQV::NotificationCallback>(handle))
            (*callback)(notification);
    });
}

STORE_METHOD(onRetrieveUncompletedPurchasesJNI)
(JNIEnv* env, jclass, jstring transactionId, jstring receipt, jstring signature, jlong handle) {
    const Trace trace(__func__);
    answer<JavaQV::OpenPurchaseCallback>(handle, proofOf(env, transactionId, receipt, signature));
}
