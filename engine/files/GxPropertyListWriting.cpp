/*
 * Writes a dictionary or an array as one XML property list, into a string or on to a file. Each
 * toXML call makes a Writer of its own, which appends to one buffer while it descends through the
 * containers. A dictionary entry that can't be written is cut off that buffer again, and nesting
 * that is too deep sets a flag that empties the result. save takes the empty text for that failure
 * and leaves the old file alone.
 */
#include "files/GxPropertyListSerialization.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "files/GxFileUtils.h"

#include <tinyxml2.h>
#include <typeinfo>

namespace {

constexpr std::string_view kHead = R"(<?xml version="1.0" encoding="UTF-8"?>)"
                                   R"(<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" )"
                                   R"("http://www.apple.com/DTDs/PropertyList-1.0.dtd"><plist version="1.0">)";
constexpr std::string_view kTail = "</plist>";

/// The most containers within each other that the XML library reads back. It also stops one that holds itself.
constexpr int kMaxNesting = 96;

/// Null for a character that stands for itself.
const char* escapeOf(char character) {
    switch (character) {
    case '&':
        return "&amp;";
    case '<':
        return "&lt;";
    case '>':
        return "&gt;";
    case '\r': // Would be read back as a line feed.
        return "&#13;";
    case '\0': // Would end the document.
        return "";
    default:
        return nullptr;
    }
}

// One Writer serves one document, as `tooDeep_` is never reset and the buffer is moved out at the
// end.
class Writer {
public:
    /// Empty when the containers are nested too deeply.
    template <class Container>
    std::string writeDocument(const Container* top) {
        xml_ = kHead;
        const Container none;
        writeContainer(top ? *top : none, 1);
        xml_ += kTail;
        return tooDeep_ ? std::string() : std::move(xml_);
    }

private:
    void writeContainer(const GxDictionary& dictionary, int nesting) {
        const std::size_t contentStart = open("<dict>", nesting);
        for (const auto& [key, value] : dictionary) {
            // The key is written before it is known whether its value can be. Cutting back to this
            // position removes both, so no key is left without a value.
            const std::size_t entryStart = xml_.size();
            writeText("<key>", key, "</key>");
            if (!writeValue(*value, nesting))
                xml_.resize(entryStart);
        }
        close("</dict>", contentStart);
    }

    void writeContainer(const GxArray& array, int nesting) {
        const std::size_t contentStart = open("<array>", nesting);
        for (const GxObject* element : array)
            writeValue(*element, nesting);
        close("</array>", contentStart);
    }

    bool writeValue(const GxObject& value, int nesting) {
        // Ends the descent: a container that holds itself sets the flag at level 97, and from then
        // on no value is entered.
        if (tooDeep_)
            return false;
        // Compares exact types, so an object of a derived class is left out like one of a foreign
        // type.
        if (typeid(value) == typeid(GxString))
            writeText("<string>", static_cast<const GxString&>(value).getText(), "</string>");
        else if (typeid(value) == typeid(GxDictionary))
            writeContainer(static_cast<const GxDictionary&>(value), nesting + 1);
        else if (typeid(value) == typeid(GxArray))
            writeContainer(static_cast<const GxArray&>(value), nesting + 1);
        else
            return false;
        return true;
    }

    std::size_t open(std::string_view tag, int nesting) {
        tooDeep_ |= nesting > kMaxNesting;
        xml_ += tag;
        return xml_.size();
    }

    void close(std::string_view tag, std::size_t contentStart) {
        // Nothing was added, so the open tag becomes the whole element. If a dict tag starts at 0,
        // its content would start at 6, and the slash goes in at 5, before the bracket.
        if (xml_.size() == contentStart)
            xml_.insert(contentStart - 1, "/");
        else
            xml_ += tag;
    }

    // A carriage return isn't among the blanks below: a CDATA section would give it back as a line
    // feed, so such a text is escaped. Testing the first byte merely spares other texts the full
    // search.
    void writeText(std::string_view openTag, std::string_view text, std::string_view closeTag) {
        xml_ += openTag;
        // The XML library reads blanks as nothing unless they stand in a CDATA section.
        if (!text.empty() && text.front() <= ' ' && text.find_first_not_of(" \t\n\v\f") == text.npos)
            xml_.append("<![CDATA[").append(text).append("]]>");
        else
            writeEscaped(text);
        xml_ += closeTag;
    }

    // Copies the stretches between escapes whole. For a&b it appends a and the escape at i = 1,
    // sets `written` to 2, and adds b after the loop.
    void writeEscaped(std::string_view text) {
        std::size_t written = 0;
        for (std::size_t i = 0; i < text.size(); ++i) {
            if (const char* escape = escapeOf(text[i])) {
                xml_.append(text, written, i - written).append(escape);
                written = i + 1;
            }
        }
        xml_.append(text, written);
    }

    std::string xml_;
    bool tooDeep_ = false;
};

bool failToSave(tinyxml2::XMLError error, const std::string& path) {
    gxLogError("XML saving error #%d in tinyxml2. Path: '%s'", error, path.c_str());
    return false;
}

bool save(const std::string& xml, const std::string& path) {
    if (xml.empty())
        return failToSave(tinyxml2::XML_ELEMENT_DEPTH_EXCEEDED, path);
    const GxFileUtils::WriteResult result = GxFileUtils::replaceFile(path, xml);
    if (result == GxFileUtils::WriteResult::CannotWrite)
        return failToSave(tinyxml2::XML_ERROR_FILE_COULD_NOT_BE_OPENED, path);
    if (result == GxFileUtils::WriteResult::CannotMove)
        gxLogError("XML saving error - cannot move written file. Path: '%s'", path.c_str());
    return result == GxFileUtils::WriteResult::Written;
}

} // namespace

bool GxPropertyListSerialization::serializeToXML(const GxDictionary* dictionary, const std::string& path) {
    return save(toXML(dictionary), path);
}

bool GxPropertyListSerialization::serializeToXML(const GxArray* array, const std::string& path) {
    return save(toXML(array), path);
}

std::string GxPropertyListSerialization::toXML(const GxDictionary* dictionary) {
    return Writer().writeDocument(dictionary);
}

std::string GxPropertyListSerialization::toXML(const GxArray* array) {
    return Writer().writeDocument(array);
}
