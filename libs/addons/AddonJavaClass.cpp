#include "addons/AddonJavaClass.h"

#include "Jni/JavaBridge.h"
#include "base/GxLog.h"

#include <cstdarg>

namespace {

template <class Result>
Result callStatic(const AddonJavaClass& javaClass, const char* name, const char* signature, va_list arguments) {
    const JavaBridge::Method method(JavaBridge::MethodKind::Static, javaClass.name, name, signature);
    if (method)
        return method.call<Result>(nullptr, arguments);
    gxLogTagged(GxLogPriority::Debug, javaClass.logTag, "%s %d: error to get methodInfo", __FILE_NAME__, __LINE__);
    return Result();
}

} // namespace

void AddonJavaClass::call(const char* method, const char* signature, ...) const {
    va_list arguments;
    va_start(arguments, signature);
    callStatic<void>(*this, method, signature, arguments);
    va_end(arguments);
}

bool AddonJavaClass::ask(const char* method, const char* signature, ...) const {
    va_list arguments;
    va_start(arguments, signature);
    const bool answer = callStatic<bool>(*this, method, signature, arguments);
    va_end(arguments);
    return answer;
}

void AddonJavaClass::callWithText(const char* method, const std::string& text, const char* operation) const {
    if (const JavaString string(text); wasMade(string, operation))
        call(method, "(Ljava/lang/String;)V", string.data());
}

bool AddonJavaClass::wasMade(const JavaString& string, const char* operation) const {
    // Without Java there is no string either; the call then reports the real cause.
    JNIEnv* env = nullptr;
    if (string.data() || !getEnv(&env))
        return true;
    gxLogTagged(GxLogPriority::Debug, logTag, "OutOfMemoryError: NewStringUTF(text) = NULL in '%s'", operation);
    return false;
}
