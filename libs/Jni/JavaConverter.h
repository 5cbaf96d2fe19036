#pragma once

#include <jni.h>
#include <string>
#include <vector>

class GxArray;
class GxDictionary;
class GxObject;
class GxString;
class JavaObject;

/// Engine containers as Java objects. Dictionaries, arrays and strings are carried; any other object becomes null.
class JavaConverter {
public:
    JavaConverter() = delete;

    // These two are autoreleased.
    /// An org.json.JSONObject, without the entries that convert to null.
    static JavaObject* convert(const GxDictionary* dictionary);
    /// A java.util.HashMap with every entry. Nested dictionaries are JSON objects.
    static JavaObject* convertToMap(const GxDictionary* dictionary);

    // These are new local references that the caller deletes.
    /// Null becomes the empty string.
    static jobject convertObj(const GxObject* object);
    static jobjectArray convert(const GxArray* array);
    static jobjectArray convert(const std::vector<std::string>& texts);
    static jstring convert(const GxString* string);

    /// A Java map of strings as an autoreleased dictionary. Deletes the local reference `map`.
    static GxDictionary* convertMap(jobject map);
};
