#pragma once

#include "Jni/JavaString.h"

/// The Java class behind an add-on. A call that can't be made is logged under the add-on's tag and answers false.
struct AddonJavaClass {
    const char* name;
    const char* logTag;

    void call(const char* method, const char* signature, ...) const;
    bool ask(const char* method, const char* signature, ...) const;
    /// Calls a method whose only argument is a text. `operation` is the caller, for the log.
    void callWithText(const char* method, const std::string& text, const char* operation) const;
    /// False, and logged, when Java had no memory for the string.
    bool wasMade(const JavaString& string, const char* operation) const;
    /// Without Java there is no string either, but then the call reports the real cause.
    static bool ranOutOfMemory(const JavaString& string);
};
