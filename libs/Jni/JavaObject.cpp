/*
 * Holds a Java object by a global reference and calls its methods, or static methods by class
 * name, with C variable arguments. The variadic calls put their arguments into a va_list with
 * JAVA_ARGUMENTS and pass it to callOn, to callStatic or straight to a JavaBridge::Method, which
 * is looked up anew each time. Objects come in through init, which takes over a local reference,
 * or through construct, which runs a Java constructor. While no object is held, instance calls
 * reach no Java method and give neutral values.
 */
#include "Jni/JavaObject.h"

#include "Jni/JavaArguments.h"
#include "Jni/JavaBridge.h"
#include "base/GxLog.h"

using JavaBridge::LocalRef;
using JavaBridge::Method;
using JavaBridge::MethodKind;

namespace {

constexpr const char* kLogTag = "JavaObject";

// The line is passed in so that the log points to the public method that was called and not to
// this helper.
void logMissingMethod(int line) {
    gxLogTagged(GxLogPriority::Error, kLogTag, "%s %d: failed to get methodInfo", __FILE_NAME__, line);
}

// `operation` is the caller's __func__, for the log. A static method is looked up in the class of
// `object`, so that kind of call needs an object too.
template <typename Result>
Result callOn(jobject object, const char* operation, bool isStatic, const char* name, const char* signature,
              va_list arguments) {
    const Method method(isStatic ? MethodKind::Static : MethodKind::Instance, object, name, signature);
    // With a null object the environment was never set and nothing is logged here. The message is
    // for a lookup that failed.
    if (!method && method.env())
        gxLog("%s : mothodId %s not found", operation, name);
    return method.call<Result>(object, arguments);
}

template <typename Result>
Result callStatic(int line, const char* className, const char* name, const char* signature, va_list arguments) {
    const Method method(MethodKind::Static, className, name, signature);
    if (!method)
        logMissingMethod(line);
    return method.call<Result>(nullptr, arguments);
}

// Method::call wants a va_list, which only a function with variable arguments can make. This one
// is empty, so the method's signature must take no arguments.
jobject callWithoutArguments(const Method* method, jobject object, ...) {
    JAVA_ARGUMENTS(none, object);
    return method->call<jobject>(object, none.list);
}

// Releasing the only reference destroys a wrapper whose initialisation failed, so create returns a
// wrapper that holds an object, or null.
JavaObject* keepIf(bool initialised, JavaObject* wrapper) {
    if (initialised)
        return wrapper;
    wrapper->release();
    return nullptr;
}

} // namespace

JavaObject* JavaObject::create(const char* className, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    auto* wrapper = new JavaObject();
    // Variable arguments can't be forwarded to the variadic init, so both go through construct,
    // which takes a va_list.
    return keepIf(wrapper->construct(className, signature, arguments.list), wrapper);
}

JavaObject* JavaObject::create(jobject object) {
    auto* wrapper = new JavaObject();
    return keepIf(wrapper->init("", object), wrapper);
}

JavaObject* JavaObject::create(const char* className, jobject object) {
    return create(object);
}

JavaObject::JavaObject(const char* className, jobject object) : className_(className) {
    // A constructor can't return failure: object_ stays null, and later calls answer with neutral
    // values.
    if (!init(className, object))
        gxLogTagged(GxLogPriority::Error, kLogTag, "JavaObject was not created");
    gxLog("JavaObject : jobject = %d", static_cast<int>(reinterpret_cast<intptr_t>(object_)));
}

JavaObject::JavaObject(jobject object) : JavaObject("test", object) {}

JavaObject::~JavaObject() {
    deleteJavaObject();
}

// `object` must be a local reference. On success it is deleted here and the caller must not use it
// again; on false it has not been deleted.
bool JavaObject::init(const char* className, jobject object) {
    JNIEnv* env = object ? m_env() : nullptr;
    if (!env)
        return false;
    deleteJavaObject();
    // A local reference is valid only on its own thread and until the native method returns. The
    // global one lets the wrapper outlast both.
    object_ = env->NewGlobalRef(object);
    if (!object_)
        return false;
    env->DeleteLocalRef(object);
    return true;
}

bool JavaObject::init(const char* className, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return construct(className, signature, arguments.list);
}

bool JavaObject::construct(const char* className, const char* signature, va_list arguments) {
    const Method constructor(MethodKind::Instance, className, "<init>", signature);
    if (!constructor) {
        logMissingMethod(__LINE__);
        return false;
    }
    const LocalRef<> object(constructor.env(), constructor.construct(arguments));
    if (!object) {
        gxLogTagged(GxLogPriority::Error, kLogTag, "JavaObject init with string: NewObjectV returned NULL");
        return false;
    }
    // The old object is released only now, so a constructor that is missing or throws leaves the
    // wrapper as it was.
    deleteJavaObject();
    object_ = constructor.env()->NewGlobalRef(object.get());
    if (!object_)
        gxLogTagged(GxLogPriority::Error, kLogTag, "JavaObject init with string: NewGlobalRef returned NULL");
    return object_ != nullptr;
}

// Does nothing when no object is held, so it can be repeated. It needs a thread that Java knows:
// without an environment the global reference remains, and the destructor depends on this as well.
void JavaObject::deleteJavaObject() {
    JNIEnv* env = object_ ? m_env() : nullptr;
    if (!env)
        return;
    env->DeleteGlobalRef(object_);
    object_ = nullptr;
}

bool JavaObject::CallBooleanMethod(bool isStatic, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callOn<bool>(object_, __func__, isStatic, name, signature, arguments.list);
}

int JavaObject::CallIntMethod(bool isStatic, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callOn<int>(object_, __func__, isStatic, name, signature, arguments.list);
}

double JavaObject::CallDoubleMethod(bool isStatic, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callOn<double>(object_, __func__, isStatic, name, signature, arguments.list);
}

jobject JavaObject::CallObjectMethod(bool isStatic, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callOn<jobject>(object_, __func__, isStatic, name, signature, arguments.list);
}

std::string JavaObject::CallStringMethod(const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    const Method method(MethodKind::Instance, object_, name, signature);
    if (!method && method.env())
        gxLog("MethodId '%s' not found with args '%s' in class '%s'", name, signature, className_.c_str());
    return method.call<std::string>(object_, arguments.list);
}

void JavaObject::CallVoidMethod(const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    // A missing method is logged by the lookup, and call then does nothing. The temporary Method
    // lives until the whole expression is done.
    Method(MethodKind::Instance, object_, name, signature).call<void>(object_, arguments.list);
}

void JavaObject::CallStaticMethod(const char* className, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    // __LINE__ must be expanded in each public method for the log to tell them apart.
    callStatic<void>(__LINE__, className, name, signature, arguments.list);
}

bool JavaObject::CallStaticBooleanMethod(const char* className, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callStatic<bool>(__LINE__, className, name, signature, arguments.list);
}

int JavaObject::CallStaticIntMethod(const char* className, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callStatic<int>(__LINE__, className, name, signature, arguments.list);
}

double JavaObject::CallStaticDoubleMethod(const char* className, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callStatic<double>(__LINE__, className, name, signature, arguments.list);
}

jobject JavaObject::CallStaticObjectMethod(const char* className, const char* name, const char* signature, ...) {
    JAVA_ARGUMENTS(arguments, signature);
    return callStatic<jobject>(__LINE__, className, name, signature, arguments.list);
}

std::string JavaObject::CallStaticStringMethod(const char* className, const char* name, const char* signature, ...) {
    gxLog("JavaObject. className = %s, methodName = %s", className, name);
    JAVA_ARGUMENTS(arguments, signature);
    return callStatic<std::string>(__LINE__, className, name, signature, arguments.list);
}

// Calls name(), which Enum makes final, so the declared name comes back even where toString is
// overridden. `value` isn't deleted and stays the caller's. A failure gives empty text.
std::string JavaObject::getEnumValue(jobject value) {
    const auto fail = [](const char* step) {
        gxLogTagged(GxLogPriority::Error, kLogTag, "JavaObject::getEnumValue - %s returned NULL", step);
        return std::string();
    };
    JNIEnv* env = m_env();
    if (!env)
        return {};
    if (!value)
        return fail("GetObjectClass");
    const Method method(MethodKind::Instance, value, "name", "()Ljava/lang/String;");
    if (!method)
        return fail("GetMethodID");
    const LocalRef<jstring> name(env, callWithoutArguments(&method, value));
    return name ? JavaBridge::toText(env, name.get()) : fail("CallObjectMethod");
}

// Asked for at each use and not stored, because a JNIEnv belongs to one thread.
JNIEnv* JavaObject::m_env() {
    JNIEnv* env = nullptr;
    return getEnv(&env) ? env : nullptr;
}
