#pragma once

#include <jni.h>
#include <string>

/// Something that stands for a Java object. Methods are named as JNI spells them; their arguments follow the signature.
class AbsJavaObject {
public:
    virtual std::string CallStringMethod(const char* name, const char* signature, ...) = 0;
    virtual void CallVoidMethod(const char* name, const char* signature, ...) = 0;
    virtual int CallIntMethod(bool isStatic, const char* name, const char* signature, ...) = 0;
    virtual double CallDoubleMethod(bool isStatic, const char* name, const char* signature, ...) = 0;
    virtual bool CallBooleanMethod(bool isStatic, const char* name, const char* signature, ...) = 0;
    virtual jobject getObject() const = 0;
    virtual jobject object() const = 0;

protected:
    ~AbsJavaObject() = default;
};
