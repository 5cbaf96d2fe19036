/*
 * Turns XML property lists into autoreleased dictionaries and arrays, from a file, from content
 * already in hand or from memory. Parsing goes through parseList, which lets GxPlainListReader try
 * first and falls back on LibraryReader when that gives null. With a file path, readContent may
 * then have the platform's converter rewrite the file as XML and parse the result. That converter
 * is the only state shared between calls, so it has to be set before the first binary list is
 * read.
 */
#include "files/GxPropertyListSerialization.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "files/GxDataFaults.h"
#include "files/GxFileUtils.h"
#include "files/GxPlainListReader.h"
#include "files/GxSAXParser.h"

#include <tinyxml2.h>

namespace {

using tinyxml2::XMLElement;

// For LibraryReader, whose `depth_` starts at 0: 101 containers are read inside each other, and
// one nested deeper comes out empty, not null.
constexpr int kDepthLimit = 101;
constexpr int kSizeLimit = 20001;

GxPropertyListSerialization::BinaryConverter binaryConverter = nullptr;

// GetText gives null for an empty element. That must not look like "no scalar" or "no key yet", so
// it becomes an empty text.
const char* textOf(const XMLElement& element) {
    const char* text = element.GetText();
    return text ? text : "";
}

/// Null for an element that is no scalar.
const char* scalarText(const XMLElement& element, std::string_view name) {
    if (name == "string" || name == "integer" || name == "real")
        return textOf(element);
    if (name == "true")
        return "1";
    return name == "false" ? "0" : nullptr;
}

// Beyond 20 characters, the first 18 and three dots remain: XML_ERROR_PARSING_ELEMENT, 25 long, is
// logged as XML_ERROR_PARSING_...
std::string shortened(const std::string& errorText) {
    return errorText.size() > 20 ? errorText.substr(0, 18) + "..." : errorText;
}

/// Reads lists of every form through the XML library, and logs what is wrong with a damaged one.
class LibraryReader {
public:
    explicit LibraryReader(const std::string& path) : path_(path) {}

    GxPointer<GxObject> read(std::string_view xml, const char* topName) {
        XMLElement* top = parse(xml) ? findTop(topName) : nullptr;
        return top ? readValue(*top) : nullptr;
    }

private:
    bool parse(std::string_view xml) {
        // Has to come before Parse, whose running time is what this check limits.
        if (GxSAXParser::hasOverloadedElement(xml)) {
            gxLogError("An element of %s has too many attributes", path_.c_str());
            return false;
        }
        const tinyxml2::XMLError error = document_.Parse(xml.data(), xml.size());
        if (error == tinyxml2::XML_SUCCESS)
            return true;
        gxLogError("XML loading error #%d in tinyxml2. Path: %s, error str #1: '%s', error str #2: 'line %d'.", error,
                   path_.c_str(), shortened(document_.ErrorName()).c_str(), document_.ErrorLineNum());
        return false;
    }

    XMLElement* findTop(const char* expectedName) {
        XMLElement* root = document_.RootElement();
        if (!root) {
            gxLogError("XML loading error: no root element.'");
            return nullptr;
        }
        // Logged but not fatal: under a root of another name, the list is still read if the first
        // child is the expected container.
        if (std::string_view(root->Name()) != "plist")
            gxLogError("XML loading error: not a plist.");
        XMLElement* top = root->FirstChildElement();
        if (!top) {
            gxLogError("XML loading error: no root child.");
            return nullptr;
        }
        if (std::string_view(top->Name()) != expectedName) {
            gxLogError("XML loading error: wrong root child. '%s' expected, got '%s'.", expectedName, top->Name());
            return nullptr;
        }
        return top;
    }

    /// Null for dates, data and whatever else the game has no use for.
    GxPointer<GxObject> readValue(XMLElement& element) {
        const std::string_view name = element.Name();
        if (const char* text = scalarText(element, name))
            return GxPointer<GxObject>::adopt(new GxString(text));
        if (name == "dict")
            return readDictionary(element);
        if (name == "array")
            return readArray(element);
        return nullptr;
    }

    /// Told at once, since much of a file may never be asked for.
    static void checkNumber(const XMLElement& element, const GxObject* container, std::string_view key) {
        const std::string_view name = element.Name();
        if ((name == "integer" || name == "real") && !GxDataFaults::isSensible(gxToDouble(textOf(element))))
            GxDataFaults::report(container, key, "sensible number");
    }

    // Takes the children in turn as key and value; `key` is null while a key is awaited. It points
    // into the document, which holds because the children of this container are deleted only after
    // the last step.
    GxPointer<GxObject> readDictionary(XMLElement& element) {
        auto* dictionary = new GxDictionary();
        GxDataFaults::noteSource(dictionary, path_);
        const char* key = nullptr;
        forEachChild(element, [&](XMLElement& child) {
            if (!key) {
                key = textOf(child);
            } else if (const char* text = scalarText(child, child.Name())) {
                // Comes before the exchange, which clears the key that the report needs.
                checkNumber(child, dictionary, key);
                dictionary->setText(std::exchange(key, nullptr), text);
            } else if (const GxPointer<GxObject> value = readValue(child)) {
                // A value that gives null, such as a date, falls through to the last branch. In
                // key a, date, key b, string x, the date clears a, and b gets x. In key a, key b,
                // string x, the second key replaces the first.
                dictionary->setObject(std::exchange(key, nullptr), value);
            } else {
                // The key goes with its missing value, and the next key keeps its own.
                key = std::string_view(child.Name()) == "key" ? textOf(child) : nullptr;
            }
        });
        return GxPointer<GxObject>::adopt(dictionary);
    }

    // An element that gives null is left out and those behind it move up: string x, date, string y
    // becomes an array of two.
    GxPointer<GxObject> readArray(XMLElement& element) {
        auto* array = new GxArray();
        GxDataFaults::noteSource(array, path_);
        forEachChild(element, [&](XMLElement& child) {
            checkNumber(child, array, "an element");
            if (const GxPointer<GxObject> value = readValue(child))
                array->addObject(value);
        });
        return GxPointer<GxObject>::adopt(array);
    }

    // Runs `step` on the child elements in order and passes over text and comments. `step` comes
    // back here for nested containers, so `depth_` has to be as before on each way out.
    template <class Step>
    void forEachChild(XMLElement& container, Step step) {
        if (depth_ >= kDepthLimit) {
            gxLogError("Depth limit has been reached for file %s (%d)", path_.c_str(), depth_);
            return;
        }
        ++depth_;
        int counted = 0;
        for (tinyxml2::XMLNode* node = container.FirstChild(); node; node = node->NextSibling()) {
            XMLElement* child = node->ToElement();
            if (!child)
                continue;
            step(*child);
            // Compared after the step and before the count rises, so 20002 children are handled,
            // which is 10001 pairs in a dictionary, and the rest is dropped.
            if (counted++ == kSizeLimit) {
                gxLogError("Size limit has been reached for file %s (%d)", path_.c_str(), kSizeLimit);
                break;
            }
        }
        --depth_;
        container.DeleteChildren(); // Cheaper now, while they are in the cache, than with the whole document.
    }

    tinyxml2::XMLDocument document_;
    const std::string& path_;
    int depth_ = 0;
};

/// The autoreleased top container; null when the text is no property list with that element at its top.
GxObject* parseList(std::string_view xml, const std::string& path, const char* topName) {
    GxPointer<GxObject> container = GxPlainListReader(xml, path).read(topName);
    if (!container)
        container = LibraryReader(path).read(xml, topName);
    if (!container)
        return nullptr;
    // `container` gives up its own reference on return; this one is left for the autorelease to
    // give back later.
    container->retain();
    return gxAutorelease(container.data());
}

struct ListKind {
    const char* topName;
    const char* unreadable;
    /// Added to the name of a file that is converted; without one it is converted in place.
    std::string_view copySuffix;
};
// A binary dictionary is converted in a copy whose name ends in "_tmp", a binary array in its own
// file, which is XML from then on if that succeeds.
constexpr ListKind kDictionaryList{"dict", "cannot read file", "_tmp"};
constexpr ListKind kArrayList{"array", "read file", ""};

std::optional<std::string> readText(const std::string& path, const ListKind& kind) {
    std::optional<std::string> text = GxFileUtils::get()->readFile(path);
    if (!text)
        gxLog("GxPropertyListSerialization: %s '%s', does it exists?", kind.unreadable, path.c_str());
    return text;
}

// The converter works on a file, so the content is first written to the copy. Without a suffix,
// the file at the path is converted as it stands and `content` isn't used.
GxObject* readAsBinary(const std::string& path, const std::string& content, const ListKind& kind) {
    const std::string convertedPath = GxFileUtils::get()->fullPathForFilename(path).append(kind.copySuffix);
    if (!kind.copySuffix.empty() && !GxFileUtils::writeFile(convertedPath, content))
        return nullptr;
    const bool converted = binaryConverter(convertedPath);
    gxLog("binToXmlFile(%s) %s", convertedPath.c_str(), converted ? "SUCCESS" : "FAIL");
    const std::optional<std::string> xml = readText(convertedPath, kind);
    return xml && converted ? parseList(*xml, convertedPath, kind.topName) : nullptr;
}

// Empty content is neither parsed nor converted, only logged. The log waits for the last attempt,
// so a binary list that converts well leaves no such line.
GxObject* readContent(const std::string& path, const std::string& content, const ListKind& kind) {
    GxObject* list = content.empty() ? nullptr : parseList(content, path, kind.topName);
    if (!list && !content.empty() && binaryConverter)
        list = readAsBinary(path, content, kind);
    if (!list)
        gxLogOnce("'%s' is not a readable property list", path.c_str());
    return list;
}

GxObject* readList(const std::string& path, const ListKind& kind) {
    const std::optional<std::string> content = readText(path, kind);
    return content ? readContent(path, *content, kind) : nullptr;
}

} // namespace

GxDictionary* GxPropertyListSerialization::deserializeDictFromXML(const std::string& path) {
    GxDictionary* dictionary = readDictionary(path);
    return dictionary ? dictionary : GxDictionary::create();
}

GxArray* GxPropertyListSerialization::deserializeArrayFromXML(const std::string& path) {
    GxArray* array = readArray(path);
    return array ? array : GxArray::create();
}

// The cast needs no check: a list read as kDictionaryList has a dict at its top or is null.
GxDictionary* GxPropertyListSerialization::readDictionary(const std::string& path) {
    return static_cast<GxDictionary*>(readList(path, kDictionaryList));
}

GxArray* GxPropertyListSerialization::readArray(const std::string& path) {
    return static_cast<GxArray*>(readList(path, kArrayList));
}

// `path` still matters: it names the list in the log and is where a binary one is converted.
GxDictionary* GxPropertyListSerialization::readDictionary(const std::string& path, const std::string& content) {
    return static_cast<GxDictionary*>(readContent(path, content, kDictionaryList));
}

GxArray* GxPropertyListSerialization::readArray(const std::string& path, const std::string& content) {
    return static_cast<GxArray*>(readContent(path, content, kArrayList));
}

GxDictionary* GxPropertyListSerialization::dictionaryFromXML(std::string_view xml, const std::string& name) {
    return static_cast<GxDictionary*>(parseList(xml, name, kDictionaryList.topName));
}

GxDictionary* GxPropertyListSerialization::securityDeserializeDictFromXML(const std::string&, const std::string&) {
    return GxDictionary::create();
}

GxArray* GxPropertyListSerialization::securityDeserializeArrayFromXML(const std::string&) {
    return GxArray::create();
}

// Applies to reads from now on; null turns the conversion off again.
void GxPropertyListSerialization::setBinaryConverter(BinaryConverter converter) {
    binaryConverter = converter;
}
