/*
 * Calls a static Java method from C++ and owns the arguments until the call is over. The
 * constructor looks the method up, the arg methods turn C++ values into Java ones, and the call
 * methods pass them on as a variable argument list. References gathered on the way are given back
 * in the destructor, so the object must outlive the call.
 */
#include "Jni/AJavaStaticMethod.h"

#include "Jni/JavaArguments.h"
#include "Jni/JavaConverter.h"
#include "Jni/JavaObject.h"
#include "base/GxLog.h"

#include <new>

using JavaBridge::LocalRef;

AJavaStaticMethod::AJavaStaticMethod(const char* className, const char* name, const char* signature)
    : method_(JavaBridge::MethodKind::Static, className, name, signature) {
    gxLog("AJavaStaticMethod. className = %s, methodName = %s", className, name);
    if (!method_)
        gxLogTagged(GxLogPriority::Debug, JavaBridge::kLogTag, "%s %d: failed to get m_methodInfo for method %s::%s%s",
                    __FILE_NAME__, __LINE__, className, name, signature);
}

// If the lookup failed, the arg methods stored nothing, so both loops are empty and env() is not
// asked.
AJavaStaticMethod::~AJavaStaticMethod() {
    for (jstring string : localReferences_)
        method_.env()->DeleteLocalRef(string);
    for (JavaObject* wrapper : wrappedArguments_)
        wrapper->release();
}

// Null stands for a failed lookup; a string that cannot be made throws instead.
jstring AJavaStaticMethod::arg(const std::string& text) {
    if (!method_)
        return nullptr;
    jstring string = JavaBridge::toJavaString(method_.env(), text);
    if (!string)
        throw std::bad_alloc();
    return localReferences_.emplace_back(string);
}

// Retained because the raw jobject belongs to its wrapper, which must live until the call has run.
jobject AJavaStaticMethod::arg(JavaObject* object) {
    if (!method_ || !object)
        return nullptr;
    wrappedArguments_.push_back(object);
    object->retain();
    return object->getObject();
}

jobject AJavaStaticMethod::argJsonObject(GxDictionary* dictionary) {
    return method_ ? arg(JavaConverter::convert(dictionary)) : nullptr;
}

jobject AJavaStaticMethod::argMap(GxDictionary* dictionary) {
    return method_ ? arg(JavaConverter::convertToMap(dictionary)) : nullptr;
}

// The placeholder is the named parameter from which a C variable argument list starts.
void AJavaStaticMethod::callVoid(int placeholder, ...) {
    JAVA_ARGUMENTS(arguments, placeholder);
    method_.call<void>(nullptr, arguments.list);
}

bool AJavaStaticMethod::callBool(int placeholder, ...) {
    JAVA_ARGUMENTS(arguments, placeholder);
    return method_.call<bool>(nullptr, arguments.list);
}

double AJavaStaticMethod::callDouble(int placeholder, ...) {
    JAVA_ARGUMENTS(arguments, placeholder);
    return method_.call<double>(nullptr, arguments.list);
}

float AJavaStaticMethod::callFloat(int placeholder, ...) {
    JAVA_ARGUMENTS(arguments, placeholder);
    return method_.call<float>(nullptr, arguments.list);
}

std::string AJavaStaticMethod::callString(int placeholder, ...) {
    JAVA_ARGUMENTS(arguments, placeholder);
    return method_.call<std::string>(nullptr, arguments.list);
}

// A null array gives an empty vector. Null elements are left out, so later texts move up and the
// result can be shorter than the array.
std::vector<std::string> AJavaStaticMethod::callStringVector(int placeholder, ...) {
    JAVA_ARGUMENTS(arguments, placeholder);
    JNIEnv* env = method_.env();
    const LocalRef<jobjectArray> array(env, method_.call<jobject>(nullptr, arguments.list));
    const jsize length = array ? env->GetArrayLength(array.get()) : 0;

    std::vector<std::string> texts;
    for (jsize i = 0; i < length; ++i) {
        // Released on each round, so a long array does not fill the table of local references.
        const LocalRef<jstring> element(env, env->GetObjectArrayElement(array.get(), i));
        if (element)
            texts.push_back(JavaBridge::toText(env, element.get()));
    }
    return texts;
}
