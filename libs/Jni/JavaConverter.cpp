/*
 * Turns engine dictionaries, arrays and strings into Java objects, and a Java map back into a
 * dictionary. convertObj picks the conversion by run-time type and is called again for the values
 * inside a container, so nested containers are converted too. Both dictionary forms share fill,
 * and both array forms share makeArray. Local references made for single entries are deleted in
 * the same turn of the loop, so that large containers don't fill JNI's table of local references.
 */
#include "Jni/JavaConverter.h"

#include "Jni/JavaBridge.h"
#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxLog.h"
#include "base/GxString.h"

using JavaBridge::LocalRef;

namespace {

JNIEnv* environmentOrLog(const char* message) {
    JNIEnv* env = JavaObject::m_env();
    if (!env)
        gxLogTagged(GxLogPriority::Debug, JavaBridge::kLogTag, "%s", message);
    return env;
}

// Takes over the one reference that create returned and passes it to gxAutorelease. An entry whose
// put throws is logged by CallObjectMethod and left out, and the loop goes on.
JavaObject* fill(JavaObject* target, const GxDictionary& dictionary, const char* put, const char* signature) {
    if (!target)
        return nullptr;
    JNIEnv* env = JavaObject::m_env();
    for (const auto& [key, object] : dictionary) {
        const LocalRef<> value(env, JavaConverter::convertObj(object));
        // putOpt returns the JSON object and put the previous value, so a turn can bring one more
        // local reference to delete.
        const LocalRef<> unused(env,
                                target->CallObjectMethod(false, put, signature, JavaString(key).data(), value.get()));
    }
    return gxAutorelease(target);
}

template <typename MakeElement>
jobjectArray makeArray(JNIEnv* env, const char* elementClass, size_t count, MakeElement makeElement) {
    // Returning here keeps makeElement from running with a null environment.
    if (!env)
        return nullptr;
    const LocalRef<jclass> type(env, env->FindClass(elementClass));
    jobjectArray array = type ? env->NewObjectArray(static_cast<jsize>(count), type.get(), nullptr) : nullptr;
    // Covers both a class that wasn't found and an array that couldn't be allocated.
    if (JavaBridge::clearException(env, elementClass))
        return nullptr;
    for (size_t i = 0; i < count; ++i)
        env->SetObjectArrayElement(array, static_cast<jsize>(i), LocalRef<>(env, makeElement(i)).get());
    return array;
}

} // namespace

JavaObject* JavaConverter::convert(const GxDictionary* dictionary) {
    if (!dictionary)
        return nullptr;
    return fill(JavaObject::create("org/json/JSONObject", "()V"), *dictionary, "putOpt",
                "(Ljava/lang/String;Ljava/lang/Object;)Lorg/json/JSONObject;");
}

JavaObject* JavaConverter::convertToMap(const GxDictionary* dictionary) {
    if (!dictionary)
        return nullptr;
    // The cast gives the variable argument exactly the type that "(I)V" makes JNI read.
    return fill(JavaObject::create("java/util/HashMap", "(I)V", static_cast<jint>(dictionary->count())), *dictionary,
                "put", "(Ljava/lang/Object;Ljava/lang/Object;)Ljava/lang/Object;");
}

jobject JavaConverter::convertObj(const GxObject* object) {
    if (!object) {
        const GxString empty;
        return convert(&empty);
    }
    if (const auto* dictionary = dynamic_cast<const GxDictionary*>(object)) {
        const JavaObject* json = convert(dictionary);
        // The autoreleased wrapper takes its global reference with it, so the caller gets a local
        // reference of its own.
        return json ? JavaObject::m_env()->NewLocalRef(json->getObject()) : nullptr;
    }
    if (const auto* array = dynamic_cast<const GxArray*>(object))
        return convert(array);
    // For another type the cast gives null, which convert answers with null and no log line.
    return convert(dynamic_cast<const GxString*>(object));
}

jobjectArray JavaConverter::convert(const GxArray* array) {
    // A null array becomes a Java array of length 0, and the lambda then never touches `array`.
    return makeArray(environmentOrLog("Failed to JavaConverter (Array)"), "java/lang/Object",
                     array ? array->count() : 0, [&](size_t i) { return convertObj(array->objectAtIndex(i)); });
}

jobjectArray JavaConverter::convert(const std::vector<std::string>& texts) {
    JNIEnv* env = environmentOrLog("Failed to JavaConverter (std::Array)");
    return makeArray(env, "java/lang/String", texts.size(),
                     [&](size_t i) { return JavaBridge::toJavaString(env, texts[i]); });
}

jstring JavaConverter::convert(const GxString* string) {
    JNIEnv* env = string ? environmentOrLog("Failed to makejstring") : nullptr;
    return env ? JavaBridge::toJavaString(env, string->getText()) : nullptr;
}

GxDictionary* JavaConverter::convertMap(jobject map) {
    if (!map)
        return nullptr;
    GxDictionary* dictionary = GxDictionary::create();
    JavaObject entries(map);
    const int size = entries.CallIntMethod(false, "size", "()I");
    // The size is also 0 when the call failed. Past this point the environment exists, since Java
    // has answered on this thread.
    if (size < 1)
        return dictionary;

    JNIEnv* env = JavaObject::m_env();
    // Each wrapper takes over the local reference it is given. If that is null, hasNext answers
    // false and the loop doesn't start.
    JavaObject keys(entries.CallObjectMethod(false, "keySet", "()Ljava/util/Set;"));
    JavaObject iterator(keys.CallObjectMethod(false, "iterator", "()Ljava/util/Iterator;"));
    // Counted, since an iterator whose map was changed meanwhile throws at each step and never ends.
    for (int i = 0; i < size && iterator.CallBooleanMethod(false, "hasNext", "()Z"); ++i) {
        const LocalRef<jstring> key(env, iterator.CallObjectMethod(false, "next", "()Ljava/lang/Object;"));
        // The result of get is read as a string, so the map's values must be Java strings. A null
        // value becomes empty text.
        dictionary->setText(JavaBridge::toText(env, key.get()),
                            entries.CallStringMethod("get", "(Ljava/lang/Object;)Ljava/lang/Object;", key.get()));
    }
    return dictionary;
}
