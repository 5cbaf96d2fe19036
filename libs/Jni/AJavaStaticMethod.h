#pragma once

#include "Jni/JavaBridge.h"

#include <string>
#include <vector>

class GxDictionary;
class JavaObject;

/// Calls one static Java method and owns the arguments made for it:
///
///     AJavaStaticMethod method(kClass, "openUrl", "(Ljava/lang/String;)V");
///     method.callVoid(0, method.arg(url));
class AJavaStaticMethod {
public:
    AJavaStaticMethod(const char* className, const char* name, const char* signature);
    ~AJavaStaticMethod();

    jstring arg(const std::string& text);
    jobject arg(JavaObject* object);
    jobject argJsonObject(GxDictionary* dictionary);
    jobject argMap(GxDictionary* dictionary);

    // The Java arguments follow the placeholder, which is 0.
    void callVoid(int placeholder, ...);
    bool callBool(int placeholder, ...);
    double callDouble(int placeholder, ...);
    float callFloat(int placeholder, ...);
    std::string callString(int placeholder, ...);
    std::vector<std::string> callStringVector(int placeholder, ...);

private:
    std::vector<jstring> localReferences_;
    std::vector<JavaObject*> wrappedArguments_; // Retained.
    JavaBridge::Method method_;
};
