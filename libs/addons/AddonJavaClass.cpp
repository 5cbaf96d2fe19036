#include "addons/AddonJavaClass.h"

#include "Jni/JavaArguments.h"
#include "Jni/JavaBridge.h"
#include "base/GxLog.h"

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
    JAVA_ARGUMENTS(arguments, signature);
    callStatic<void>(*this, method, signature, arguments.list);
}

bool AddonJavaClass::ask(const char* method, const char* signature, ...) const {
    JAVA_ARGUMENTS(arguments, signature);
    return callStatic<bool>(*this, method, signature, arguments.list);
}

void AddonJavaClass::callWithText(const char* method, const std::string& text, const char* operation) const {
    if (const JavaString string(text); wasMade(string, operation))
        call(method, "(Ljava/lang/String;)V", string.data());
}

bool AddonJavaClass::wasMade(const JavaString& string, const char* operation) const {
    if (!ranOutOfMemory(string))
        return true;
    gxLogTagged(GxLogPriority::Debug, logTag, "OutOfMemoryError: NewStringUTF(text) = NULL in '%s'", operation);
    return false;
}

bool AddonJavaClass::ranOutOfMemory(const JavaString& string) {
    JNIEnv* env = nullptr;
    return !string.data() && getEnv(&env);
}
