#pragma once

#include <jni.h>
#include <string>

/// A Java string for the duration of one call.
class JavaString {
public:
    explicit JavaString(const std::string& text);
    JavaString(const JavaString&) = delete;
    JavaString& operator=(const JavaString&) = delete;
    ~JavaString();

    jstring data() const { return string_; }

private:
    jstring string_ = nullptr;
    JNIEnv* env_ = nullptr;
};
