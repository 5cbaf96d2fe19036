#pragma once

#include "Jni/AbsJavaObject.h"
#include "base/GxObject.h"

/// Holds one Java object and calls its methods; also calls the static methods of any class.
/// A call that can't be made, or that throws, is logged and answers false, 0, null or the empty text.
class JavaObject : public GxObject, public virtual AbsJavaObject {
public:
    // The caller owns the one reference of what `create` returns: it is not autoreleased.
    /// Constructs a Java object; `className` is in slash form.
    static JavaObject* create(const char* className, const char* signature, ...);
    /// Takes over a local reference, as every form that is given an object does.
    static JavaObject* create(jobject object);
    static JavaObject* create(const char* className, jobject object);

    JavaObject() = default;
    JavaObject(const char* className, jobject object);
    explicit JavaObject(jobject object);
    JavaObject(const JavaObject&) = delete;
    JavaObject& operator=(const JavaObject&) = delete;
    ~JavaObject() override;

    bool init(const char* className, jobject object);
    bool init(const char* className, const char* signature, ...);
    void deleteJavaObject();

    bool CallBooleanMethod(bool isStatic, const char* name, const char* signature, ...) override;
    int CallIntMethod(bool isStatic, const char* name, const char* signature, ...) override;
    double CallDoubleMethod(bool isStatic, const char* name, const char* signature, ...) override;
    /// A new local reference that the caller deletes.
    jobject CallObjectMethod(bool isStatic, const char* name, const char* signature, ...);
    std::string CallStringMethod(const char* name, const char* signature, ...) override;
    void CallVoidMethod(const char* name, const char* signature, ...) override;
    jobject getObject() const override { return object_; }
    jobject object() const override { return object_; }

    static void CallStaticMethod(const char* className, const char* name, const char* signature, ...);
    static bool CallStaticBooleanMethod(const char* className, const char* name, const char* signature, ...);
    static int CallStaticIntMethod(const char* className, const char* name, const char* signature, ...);
    static double CallStaticDoubleMethod(const char* className, const char* name, const char* signature, ...);
    /// A new local reference that the caller deletes.
    static jobject CallStaticObjectMethod(const char* className, const char* name, const char* signature, ...);
    static std::string CallStaticStringMethod(const char* className, const char* name, const char* signature, ...);

    /// The name of an enum constant.
    static std::string getEnumValue(jobject value);
    /// The calling thread's environment, or null.
    static JNIEnv* m_env();

private:
    bool construct(const char* className, const char* signature, va_list arguments);

    std::string className_; // For the log only.
    jobject object_ = nullptr;
};
