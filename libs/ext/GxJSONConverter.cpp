/*
 * Converts nested containers to a cJSON tree and prints it, or parses text into a cJSON tree and
 * rebuilds containers from it. toJson and fromJson walk their input recursively, choosing a branch
 * by the type of the value. The cJSON tree is only temporary: a unique_ptr in print and
 * getDictionary frees the whole of it through its root. A round trip changes types, since numbers,
 * flags and nulls come back as GxString.
 */
#include "ext/GxJSONConverter.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "base/GxText.h"

#include <cjson/cJSON.h>
#include <memory>

namespace {

using Json = std::unique_ptr<cJSON, decltype(&cJSON_Delete)>;

/// Null for an object that JSON can't express.
cJSON* toJson(const GxObject* object) {
    if (const auto* dictionary = dynamic_cast<const GxDictionary*>(object)) {
        cJSON* members = cJSON_CreateObject();
        for (const auto& [key, value] : *dictionary) {
            // A value that toJson can't express leaves its key out, and the rest is still written.
            // Once added, the member belongs to the tree and needs no delete of its own.
            if (cJSON* member = toJson(value))
                cJSON_AddItemToObject(members, key.c_str(), member);
        }
        return members;
    }
    if (const auto* array = dynamic_cast<const GxArray*>(object)) {
        cJSON* items = cJSON_CreateArray();
        for (const GxObject* element : *array) {
            // A skipped element leaves no gap: if the second of three fails, the third is written
            // at index 1.
            if (cJSON* item = toJson(element))
                cJSON_AddItemToArray(items, item);
        }
        return items;
    }
    if (const auto* text = dynamic_cast<const GxString*>(object))
        return cJSON_CreateString(text->getCString());
    if (const auto* number = dynamic_cast<const GxNumber*>(object))
        return cJSON_CreateNumber(number->getDoubleValue());
    if (const auto* flag = dynamic_cast<const GxBool*>(object))
        return cJSON_CreateBool(flag->getValue());
    if (dynamic_cast<const GxNull*>(object))
        return cJSON_CreateNull();
    gxLogError("GxJSONConverter encountered an unrecognized type");
    return nullptr;
}

/// The parser bounds the nesting.
GxObject* fromJson(const cJSON* json) {
    if (cJSON_IsObject(json)) {
        GxDictionary* dictionary = GxDictionary::create();
        for (const cJSON* member = json->child; member; member = member->next)
            dictionary->setObject(member->string, fromJson(member));
        return dictionary;
    }
    if (cJSON_IsArray(json)) {
        GxArray* array = GxArray::create();
        for (const cJSON* item = json->child; item; item = item->next)
            array->addObject(fromJson(item));
        return array;
    }
    if (cJSON_IsString(json))
        return GxString::create(json->valuestring);
    // Six decimals are kept: 3 becomes "3.000000" and 0.1234567 becomes "0.123457".
    if (cJSON_IsNumber(json))
        return GxString::create(gxFormat("%f", json->valuedouble));
    return GxString::create(cJSON_IsTrue(json) ? "1" : "0");
}

GxString* print(const GxDictionary* dictionary, char* (*printer)(const cJSON*)) {
    GX_ASSERT(dictionary, "GxJSONConverter:can not convert a null pointer");
    const Json json(dictionary ? toJson(dictionary) : cJSON_CreateObject(), cJSON_Delete);
    // The printed buffer comes from cJSON's allocator, so it goes back through cJSON_free; when
    // printing fails it is null and the text becomes "{}".
    const std::unique_ptr<char, decltype(&cJSON_free)> text(printer(json.get()), cJSON_free);
    return GxString::create(text ? text.get() : "{}");
}

} // namespace

GxString* GxJSONConverter::getJSON(const GxDictionary* dictionary) {
    return print(dictionary, cJSON_PrintUnformatted);
}

GxString* GxJSONConverter::getFormattedJSON(const GxDictionary* dictionary) {
    return print(dictionary, cJSON_Print);
}

GxDictionary* GxJSONConverter::getDictionary(std::string_view text) {
    const Json json(cJSON_ParseWithLength(text.data(), text.size()), cJSON_Delete);
    // Failed parsing gives null, which cJSON_IsObject also refuses. The cast holds because
    // fromJson makes a GxDictionary for an object.
    if (cJSON_IsObject(json.get()))
        return static_cast<GxDictionary*>(fromJson(json.get()));
    gxLogError("GxJSONConverter:wrong json format");
    return GxDictionary::create();
}
