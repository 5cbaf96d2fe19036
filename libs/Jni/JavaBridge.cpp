/*
 * Finds and calls Java methods through JNI for the rest of the library and converts text between
 * UTF-8 and Java's UTF-16. setVirtualMachine has to run first, because getEnv takes each
 * environment from the stored machine. A Method looks up its class and id when constructed, call
 * or construct then uses them, and the destructor frees the class reference. Lookups, calls and
 * string creation are followed by clearException, as JNI forbids most calls while an exception is
 * pending. Text is converted one code point at a time: a take function reads it and an append
 * function writes it.
 */
#include "Jni/JavaBridge.h"

#include "base/GxLog.h"

#include <atomic>
#include <type_traits>

namespace {

// Atomic because it may be set and read on different threads. While it is null, getEnv fails.
std::atomic<JavaVM*> virtualMachine{nullptr};

constexpr char32_t kReplacement = 0xFFFD;
constexpr char32_t kHighSurrogate = 0xD800;
constexpr char32_t kLowSurrogate = 0xDC00;
constexpr char32_t kSurrogateEnd = 0xE000;
constexpr char32_t kFirstPaired = 0x10000;
constexpr char32_t kLastCharacter = 0x10FFFF;

bool isSurrogate(char32_t character) {
    return character >= kHighSurrogate && character < kSurrogateEnd;
}

// Decodes the character at `at`, which must be below text.size(), and moves `at` on by at least
// one byte, so the loop in toUtf16 ends. E2 82 AC gives 2, then 0x82, then 0x20AC.
char32_t takeUtf8(const std::string& text, size_t& at) {
    const unsigned char lead = text[at++];
    if (lead < 0x80)
        return lead;
    // 0x80 to 0xBF can only continue a character, and no UTF-8 lead is 0xF8 or above.
    if (lead < 0xC0 || lead >= 0xF8)
        return kReplacement;

    const int following = lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
    // The mask keeps the lead's own bits: 0x1F, 0x0F or 0x07 for one, two or three following
    // bytes.
    char32_t character = lead & (0x3F >> following);
    for (int i = 0; i < following; ++i) {
        // The byte that breaks a sequence isn't consumed and is decoded afresh: E2 82 41 gives
        // U+FFFD and then 'A'.
        if (at == text.size() || (text[at] & 0xC0) != 0x80)
            return kReplacement;
        character = character << 6 | (text[at++] & 0x3F);
    }
    // The smallest value that needs each length, indexed by the following bytes. It rejects
    // overlong forms such as C0 80, which decodes to 0.
    constexpr char32_t kSmallest[] = {0, 0x80, 0x800, kFirstPaired};
    const bool valid = character >= kSmallest[following] && character <= kLastCharacter && !isSurrogate(character);
    return valid ? character : kReplacement;
}

void appendUtf8(std::string& text, char32_t character) {
    const int following = character < 0x80 ? 0 : character < 0x800 ? 1 : character < kFirstPaired ? 2 : 3;
    constexpr unsigned char kLead[] = {0, 0xC0, 0xE0, 0xF0};
    // For 0x20AC two bytes follow: 0xE0 | 2 gives E2, then the loop writes six bits at a time, 82
    // and AC.
    text += static_cast<char>(kLead[following] | character >> 6 * following);
    for (int i = following - 1; i >= 0; --i)
        text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

char32_t takeUtf16(const std::u16string& units, size_t& at) {
    const char32_t first = units[at++];
    if (!isSurrogate(first))
        return first;
    // A low surrogate in first place, or a high one without a low one after it, has no partner.
    // Only the first unit is consumed, so the next is still read in its own right.
    if (first >= kLowSurrogate || at == units.size() || units[at] < kLowSurrogate || units[at] >= kSurrogateEnd)
        return kReplacement;
    return kFirstPaired + ((first - kHighSurrogate) << 10) + (units[at++] - kLowSurrogate);
}

void appendUtf16(std::u16string& units, char32_t character) {
    if (character < kFirstPaired) {
        units += static_cast<char16_t>(character);
        return;
    }
    // For U+1F600 the offset is 0xF600, whose upper bits, 0x3D, give D83D. The low unit needs no
    // subtraction, since 0x10000 leaves the lower ten bits alone: 0x200 gives DE00.
    units += static_cast<char16_t>(kHighSurrogate + ((character - kFirstPaired) >> 10));
    units += static_cast<char16_t>(kLowSurrogate + (character & 0x3FF));
}

/// JNI's pair of call functions for each type of result.
template <typename Result>
constexpr auto callFunctions() {
    // std::string has no branch of its own: it uses the object functions, and Method::call turns
    // their result into text.
    if constexpr (std::is_void_v<Result>)
        return std::pair(&JNIEnv::CallVoidMethodV, &JNIEnv::CallStaticVoidMethodV);
    else if constexpr (std::is_same_v<Result, bool>)
        return std::pair(&JNIEnv::CallBooleanMethodV, &JNIEnv::CallStaticBooleanMethodV);
    else if constexpr (std::is_same_v<Result, int>)
        return std::pair(&JNIEnv::CallIntMethodV, &JNIEnv::CallStaticIntMethodV);
    else if constexpr (std::is_same_v<Result, float>)
        return std::pair(&JNIEnv::CallFloatMethodV, &JNIEnv::CallStaticFloatMethodV);
    else if constexpr (std::is_same_v<Result, double>)
        return std::pair(&JNIEnv::CallDoubleMethodV, &JNIEnv::CallStaticDoubleMethodV);
    else
        return std::pair(&JNIEnv::CallObjectMethodV, &JNIEnv::CallStaticObjectMethodV);
}

} // namespace

bool getEnv(JNIEnv** env) {
    JavaVM* machine = virtualMachine;
    if (machine && machine->GetEnv(reinterpret_cast<void**>(env), JavaBridge::kVersion) == JNI_OK)
        return true;
    gxLogTagged(GxLogPriority::Debug, JavaBridge::kLogTag, "Failed to get the environment using GetEnv()");
    return false;
}

namespace JavaBridge {

void setVirtualMachine(JavaVM* machine) {
    virtualMachine = machine;
}

// Keeps `name` as a pointer, so that string must outlive the Method. A failure leaves id_ null,
// and calls then give neutral values.
Method::Method(MethodKind kind, const char* className, const char* name, const char* signature)
    : kind_(kind), name_(name) {
    if (!getEnv(&env_))
        return;
    class_ = env_->FindClass(className);
    // After a missing class class_ is null, so the method lookup must be skipped.
    if (!clearException(env_, className))
        find(signature);
}

Method::Method(MethodKind kind, jobject object, const char* name, const char* signature) : kind_(kind), name_(name) {
    if (!object || !getEnv(&env_))
        return;
    class_ = env_->GetObjectClass(object);
    find(signature);
}

Method::~Method() {
    if (class_)
        env_->DeleteLocalRef(class_);
}

void Method::find(const char* signature) {
    // Both lookups return null and leave an exception pending when nothing matches.
    id_ = kind_ == MethodKind::Static ? env_->GetStaticMethodID(class_, name_, signature)
                                      : env_->GetMethodID(class_, name_, signature);
    clearException(env_, name_);
}

// The JNI call reads `arguments` as the signature dictates, so their types must match it. The list
// can't be used again afterwards.
template <typename Result>
Result Method::call(jobject object, va_list arguments) const {
    if (!id_)
        return Result();
    const auto invoke = [&] {
        constexpr auto functions = callFunctions<Result>();
        return kind_ == MethodKind::Static ? (env_->*functions.second)(class_, id_, arguments)
                                           : (env_->*functions.first)(object, id_, arguments);
    };
    if constexpr (std::is_void_v<Result>) {
        invoke();
        clearException(env_, name_);
    } else {
        const auto result = invoke();
        if (clearException(env_, name_))
            return Result();
        // The object must really be a java.lang.String, even where the signature says Object,
        // because the cast isn't checked.
        if constexpr (std::is_same_v<Result, std::string>)
            return toText(env_, LocalRef<jstring>(env_, result).get());
        else
            return result;
    }
}

// The template's body is visible only in this file, so other files can link just these result
// types. A new one needs a line here and, unless JNI returns it as an object, a branch in
// callFunctions.
template void Method::call(jobject, va_list) const;
template bool Method::call(jobject, va_list) const;
template int Method::call(jobject, va_list) const;
template float Method::call(jobject, va_list) const;
template double Method::call(jobject, va_list) const;
template jobject Method::call(jobject, va_list) const;
template std::string Method::call(jobject, va_list) const;

jobject Method::construct(va_list arguments) const {
    if (!id_)
        return nullptr;
    jobject object = env_->NewObjectV(class_, id_, arguments);
    return clearException(env_, name_) ? nullptr : object;
}

bool clearException(JNIEnv* env, const char* context) {
    if (!env->ExceptionCheck())
        return false;
    // The reference is taken first, since clearing loses the exception. Clearing comes before the
    // calls below, which JNI forbids while one is pending.
    const LocalRef<> exception(env, env->ExceptionOccurred());
    env->ExceptionClear();

    // Asked by hand: an exception out of toString mustn't come back here.
    const LocalRef<jclass> type(env, env->GetObjectClass(exception.get()));
    jmethodID toString = env->GetMethodID(type.get(), "toString", "()Ljava/lang/String;");
    const LocalRef<jstring> description(env, toString ? env->CallObjectMethod(exception.get(), toString) : nullptr);
    // Drops what toString or its lookup may have thrown, before toText makes further JNI calls.
    env->ExceptionClear();
    gxLogTagged(GxLogPriority::Error, kLogTag, "Java exception in %s: %s", context,
                toText(env, description.get()).c_str());
    return true;
}

std::string toText(JNIEnv* env, jstring string) {
    if (!string)
        return {};
    const jsize length = env->GetStringLength(string);
    std::u16string units(length, u'\0');
    // Copies into our own buffer, so there is nothing to release. Going by length keeps embedded
    // zero characters.
    env->GetStringRegion(string, 0, length, reinterpret_cast<jchar*>(units.data()));

    std::string text;
    text.reserve(units.size());
    for (size_t at = 0; at < units.size();)
        appendUtf8(text, takeUtf16(units, at));
    return text;
}

std::u16string toUtf16(const std::string& text) {
    std::u16string units;
    // Enough room in each case: a byte gives at most one unit, and four bytes at most two.
    units.reserve(text.size());
    for (size_t at = 0; at < text.size();)
        appendUtf16(units, takeUtf8(text, at));
    return units;
}

jstring toJavaString(JNIEnv* env, const std::string& text) {
    const std::u16string units = toUtf16(text);
    jstring string = env->NewString(reinterpret_cast<const jchar*>(units.data()), static_cast<jsize>(units.size()));
    clearException(env, "NewString");
    return string;
}

} // namespace JavaBridge
