/*
 * Ties a native peer to its Java twin by a number instead of a pointer. `initTwin` registers the
 * peer in JavaHandles and puts the number into the twin. A callback reads it back with `handleOf`,
 * and `find` turns it into the peer, or into null once the destructor has removed it.
 */
#include "Jni/JavaPeer.h"

#include "Jni/JavaBridge.h"
#include "Jni/JavaHandles.h"
#include "base/GxLog.h"

namespace {

jfieldID handleField(JNIEnv* env, jobject object, JavaPeer::Twin twin, const char* logTag) {
    const JavaBridge::LocalRef<jclass> type(env, object ? env->GetObjectClass(object) : nullptr);
    if (!type) {
        gxLogTagged(GxLogPriority::Debug, logTag, "GetObjectClass returned NULL");
        return nullptr;
    }
    jfieldID field = env->GetFieldID(type.get(), "m_addr", twin == JavaPeer::Twin::IntField ? "I" : "J");
    // A failed GetFieldID leaves a Java exception pending, which must be cleared before the next
    // JNI call.
    if (JavaBridge::clearException(env, "m_addr"))
        gxLogTagged(GxLogPriority::Debug, logTag, "GetFieldID returned NULL");
    return field;
}

} // namespace

int64_t JavaPeer::handleOf(jobject object, Twin twin, const char* logTag) {
    JNIEnv* env = m_env();
    jfieldID field = env ? handleField(env, object, twin, logTag) : nullptr;
    if (!field)
        return 0;
    return twin == Twin::IntField ? env->GetIntField(object, field) : env->GetLongField(object, field);
}

JavaPeer* JavaPeer::find(int64_t handle) {
    return JavaHandles::find<JavaPeer*>(handle).value_or(nullptr);
}

JavaPeer::~JavaPeer() {
    JavaHandles::remove(handle_);
}

bool JavaPeer::initTwin(void* owner, const char* className, Twin twin) {
    owner_ = owner;
    // Registered before the twin is made, because the IntField constructor already takes the
    // number.
    handle_ = JavaHandles::add(this);
    if (twin == Twin::IntField)
        return init(className, "(I)V", handle_);
    if (!init(className, "()V"))
        return false;

    jfieldID field = handleField(m_env(), getObject(), twin, JavaBridge::kLogTag);
    if (field)
        m_env()->SetLongField(getObject(), field, handle_);
    return field != nullptr;
}
