#pragma once

#include <jni.h>
#include <string>

/// The calling thread's environment. False on a thread that Java doesn't know: none is ever attached.
bool getEnv(JNIEnv** env);

/// What every call between the library and Java is made of.
namespace JavaBridge {

inline constexpr jint kVersion = JNI_VERSION_1_4;
inline constexpr const char* kLogTag = "JavaBridge";

void setVirtualMachine(JavaVM* machine);

/// A local reference that is deleted at the end of its scope.
template <typename Reference = jobject>
class LocalRef {
public:
    LocalRef(JNIEnv* env, jobject reference) : env_(env), reference_(static_cast<Reference>(reference)) {}
    LocalRef(const LocalRef&) = delete;
    LocalRef& operator=(const LocalRef&) = delete;
    ~LocalRef() {
        if (reference_)
            env_->DeleteLocalRef(reference_);
    }

    Reference get() const { return reference_; }
    explicit operator bool() const { return reference_ != nullptr; }

private:
    JNIEnv* env_;
    Reference reference_;
};

enum class MethodKind { Instance, Static };

/// A method that was looked up, for one scope on one thread. False when there is no such method.
class Method {
public:
    /// `className` in slash form; the name "<init>" is a constructor.
    Method(MethodKind kind, const char* className, const char* name, const char* signature);
    /// A method of the class of `object`.
    Method(MethodKind kind, jobject object, const char* name, const char* signature);
    Method(const Method&) = delete;
    Method& operator=(const Method&) = delete;
    ~Method();

    explicit operator bool() const { return id_ != nullptr; }
    JNIEnv* env() const { return env_; }

    /// Result is void, bool, int, float, double, jobject (a new local reference) or std::string. It is the neutral
    /// value when the method wasn't found or threw. A static method ignores `object`.
    template <typename Result>
    Result call(jobject object, va_list arguments) const;
    /// Runs a constructor: a new local reference, or null.
    jobject construct(va_list arguments) const;

private:
    void find(const char* signature);

    MethodKind kind_;
    const char* name_;
    JNIEnv* env_ = nullptr;
    jclass class_ = nullptr;
    jmethodID id_ = nullptr;
};

/// Logs and clears a pending exception; true when there was one.
bool clearException(JNIEnv* env, const char* context);

// Texts cross as UTF-16: JNI's own "UTF" functions mangle every character beyond U+FFFF.
/// UTF-8; empty for null.
std::string toText(JNIEnv* env, jstring string);
/// Bytes that aren't UTF-8 become U+FFFD.
std::u16string toUtf16(const std::string& text);
/// A new local reference.
jstring toJavaString(JNIEnv* env, const std::string& text);

} // namespace JavaBridge
