#pragma once

#include "base/GxPointer.h"

#include <string>
#include <string_view>

/// Reads a property list of the form that nearly all have, several times as fast as through the XML library. Whatever
/// is damaged or unusual (attributes, CDATA sections, dates, data) is left to that library.
class GxPlainListReader {
public:
    GxPlainListReader(std::string_view xml, const std::string& path) : rest_(xml), path_(path) {}

    /// The top container, a `topName`; null for a list of any other form.
    GxPointer<GxObject> read(std::string_view topName);

private:
    std::string_view nextTag();
    GxPointer<GxObject> readContainer(std::string_view tag);
    GxPointer<GxObject> readDictionary();
    GxPointer<GxObject> readArray();
    bool readScalar(std::string_view tag, std::string& text);
    bool readText(std::string_view name, std::string& text);

    std::string_view rest_;
    const std::string& path_;
    int depth_ = 0;
};
