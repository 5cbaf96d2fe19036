#pragma once

#include <string>
#include <string_view>

class GxArray;
class GxDictionary;

/// Dictionaries, arrays and texts as XML property lists. Every scalar is read as a text; other objects aren't written.
/// Relative paths are read through the search paths. Readers return autoreleased objects, so they belong to the main
/// thread; any thread may write.
class GxPropertyListSerialization {
public:
    GxPropertyListSerialization() = delete;

    /// False when the file couldn't be written; the old one is then untouched. Null is written as an empty container.
    static bool serializeToXML(const GxDictionary* dictionary, const std::string& path);
    static bool serializeToXML(const GxArray* array, const std::string& path);
    static std::string toXML(const GxDictionary* dictionary);
    static std::string toXML(const GxArray* array);

    /// Never null: what can't be read is logged and gives an empty container.
    static GxDictionary* deserializeDictFromXML(const std::string& path);
    static GxArray* deserializeArrayFromXML(const std::string& path);
    /// Null for a file that is missing, empty or not understood.
    static GxDictionary* readDictionary(const std::string& path);
    static GxArray* readArray(const std::string& path);
    /// The same for a file whose content the caller has read.
    static GxDictionary* readDictionary(const std::string& path, const std::string& content);
    static GxArray* readArray(const std::string& path, const std::string& content);
    /// From memory; null when it isn't understood. `name` is for the log.
    static GxDictionary* dictionaryFromXML(std::string_view xml, const std::string& name);

    // This edition has no protected lists: these write nothing and give empty containers.
    static void securitySerializeToXML(const GxDictionary* dictionary, const std::string& path) {}
    static void securitySerializeToXML(const GxArray* array, const std::string& path) {}
    static GxDictionary* securityDeserializeDictFromXML(const std::string& path, const std::string& key = {});
    static GxArray* securityDeserializeArrayFromXML(const std::string& path);

    /// The platform's way to rewrite a binary property list as XML, tried on every file that isn't understood.
    using BinaryConverter = bool (*)(const std::string& path);
    static void setBinaryConverter(BinaryConverter converter);
};
