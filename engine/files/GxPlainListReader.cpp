/*
 * Builds dictionaries, arrays and strings straight from a simple XML property list, in one pass
 * and without a tree in between. `read` checks the frame, and the container readers call each
 * other for nested ones. They all work on `rest_`, from whose front each piece is cut once it is
 * understood. Anything unexpected ends the reading, and the failure is passed up to `read`, which
 * returns null instead of a part.
 */
#include "files/GxPlainListReader.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "files/GxDataFaults.h"

namespace {

using namespace std::string_view_literals;

// No carriage return, since `read` refuses a text that has one.
constexpr std::string_view kBlanks = " \t\n\v\f";
// Well below what the XML library refuses, so that it is the one to complain.
constexpr int kMostNested = 64;
// Keys count as children as well, so a dictionary reaches this with half as many pairs.
constexpr std::size_t kMostChildren = 20000;

struct Entity {
    std::string_view name;
    char character;
};
constexpr Entity kEntities[] = {{"&amp;", '&'}, {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&apos;", '\''}};

bool startsWith(std::string_view text, std::string_view start) {
    return text.substr(0, start.size()) == start;
}

bool isContainer(std::string_view tag) {
    return tag == "dict" || tag == "array";
}

/// Nearly all are short and plain, which shows without parsing them.
bool isSensibleNumber(const std::string& text) {
    // Sixteen such characters stay below 1e16 and so within the sensible range. Others, such as
    // "1e30" or "nan", are parsed and then refused.
    const bool isPlain = text.size() <= 16 && text.find_first_not_of("0123456789.-") == text.npos;
    return isPlain || GxDataFaults::isSensible(gxToDouble(text.c_str()));
}

// What was decoded isn't looked at again, so "&amp;lt;" gives "&lt;". An entity outside the table,
// such as "&#10;", makes this fail.
bool decodeEntities(std::string_view raw, std::string& text) {
    text.clear();
    for (std::size_t at = 0; (at = raw.find('&')) != raw.npos;) {
        text += raw.substr(0, at);
        raw.remove_prefix(at);
        const auto* entity = std::find_if(std::begin(kEntities), std::end(kEntities),
                                          [&](const Entity& known) { return startsWith(raw, known.name); });
        if (entity == std::end(kEntities))
            return false;
        text += entity->character;
        raw.remove_prefix(entity->name.size());
    }
    text += raw;
    return true;
}

} // namespace

GxPointer<GxObject> GxPlainListReader::read(std::string_view topName) {
    // The library ends the document at a zero and rewrites carriage returns.
    if (rest_.find_first_of("\0\r"sv) != rest_.npos)
        return nullptr;
    std::string_view tag = nextTag();
    if (startsWith(tag, "?xml "))
        tag = nextTag();
    if (startsWith(tag, "!DOCTYPE "))
        tag = nextTag();
    // The second `nextTag` consumes the opening tag of the top container, so `readContainer`
    // starts right behind it.
    if ((tag != "plist version=\"1.0\"" && tag != "plist") || nextTag() != topName)
        return nullptr;
    GxPointer<GxObject> container = readContainer(topName);
    // The closing tag has to be taken off before the rest is checked. Only blanks may follow it;
    // even a comment there gives null.
    const bool isWhole = container && nextTag() == "/plist" && rest_.find_first_not_of(kBlanks) == rest_.npos;
    return isWhole ? container : nullptr;
}

/// What stands between the next "<" and its ">"; empty when anything but blanks and comments comes first.
std::string_view GxPlainListReader::nextTag() {
    for (;;) {
        // When only blanks are left, the search gives npos, and the minimum then drops them all.
        rest_.remove_prefix(std::min(rest_.find_first_not_of(kBlanks), rest_.size()));
        const bool isComment = startsWith(rest_, "<!--");
        // The search starts behind "<!--", so that the dashes of "<!-->" don't count as the end as
        // well.
        const std::size_t end = isComment ? rest_.find("-->", 4) : rest_.find('>');
        if (end == rest_.npos || rest_[0] != '<')
            return {};
        // A view into the text being read, not a copy. A tag keeps its attributes or closing
        // slash, so "<dict/>" gives "dict/", which no reader here accepts.
        const std::string_view tag = rest_.substr(1, end - 1);
        rest_.remove_prefix(end + (isComment ? 3 : 1));
        if (!isComment)
            return tag;
    }
}

GxPointer<GxObject> GxPlainListReader::readContainer(std::string_view tag) {
    // Bounds the recursion, and with it the use of the stack.
    if (depth_ == kMostNested)
        return nullptr;
    ++depth_;
    GxPointer<GxObject> container = tag == "dict" ? readDictionary() : readArray();
    --depth_;
    return container;
}

GxPointer<GxObject> GxPlainListReader::readDictionary() {
    auto* dictionary = new GxDictionary;
    // Owns the dictionary from here on, so the early returns need no cleanup.
    auto result = GxPointer<GxObject>::adopt(dictionary);
    // Nested containers are noted one by one, as a fault is reported for the very container that
    // holds the value.
    GxDataFaults::noteSource(dictionary, path_);
    std::string key, text;
    for (std::size_t children = 0; children < kMostChildren; children += 2) {
        std::string_view tag = nextTag();
        if (tag == "/dict")
            return result;
        if (tag != "key" || !readText(tag, key))
            return nullptr;
        tag = nextTag();
        if (isContainer(tag)) {
            const GxPointer<GxObject> container = readContainer(tag);
            if (!container)
                return nullptr;
            dictionary->setObject(key, container);
        } else if (readScalar(tag, text)) {
            // The text may be moved away, because `readScalar` sets it anew before the next use.
            dictionary->setText(key, std::move(text));
        } else {
            return nullptr;
        }
    }
    // Reached when the limit is used up before the closing tag was seen.
    return nullptr;
}

GxPointer<GxObject> GxPlainListReader::readArray() {
    auto* array = new GxArray;
    auto result = GxPointer<GxObject>::adopt(array);
    GxDataFaults::noteSource(array, path_);
    std::string text;
    for (std::size_t children = 0; children < kMostChildren; ++children) {
        const std::string_view tag = nextTag();
        if (tag == "/array")
            return result;
        if (isContainer(tag)) {
            const GxPointer<GxObject> container = readContainer(tag);
            if (!container)
                return nullptr;
            array->addObject(container);
        } else if (readScalar(tag, text)) {
            array->addObject(GxPointer<GxObject>::adopt(new GxString(std::move(text))));
        } else {
            return nullptr;
        }
    }
    return nullptr;
}

bool GxPlainListReader::readScalar(std::string_view tag, std::string& text) {
    if (tag == "true/" || tag == "false/") {
        // Stored as text like other scalars, in the form that `gxToBool` understands.
        text = tag == "true/" ? "1" : "0";
        return true;
    }
    if (tag == "string")
        return readText(tag, text);
    // The type in the tag isn't kept: an integer and a string of "5" both end up as the text "5".
    return (tag == "integer" || tag == "real") && readText(tag, text) && isSensibleNumber(text);
}

/// Up to the closing tag of the element `name`.
bool GxPlainListReader::readText(std::string_view name, std::string& text) {
    const std::size_t end = rest_.find('<');
    // The order keeps the positions in range, as `compare` throws for one beyond the end: each
    // part is looked at only after the part before it matched. A nested tag, a comment or CDATA
    // inside the text fails here.
    if (end == rest_.npos || rest_.compare(end + 1, 1, "/") != 0 || rest_.compare(end + 2, name.size(), name) != 0 ||
        rest_.compare(end + 2 + name.size(), 1, ">") != 0)
        return false;
    const std::string_view raw = rest_.substr(0, end);
    // The 3 stands for "</" and ">": for "5</integer>" it removes 1 + 7 + 3 = 11 characters.
    rest_.remove_prefix(end + name.size() + 3);
    if (raw.find_first_not_of(kBlanks) == raw.npos)
        text.clear(); // The library drops a text of blanks, too.
    else if (raw.find('&') == raw.npos)
        text.assign(raw);
    else
        return decodeEntities(raw, text);
    return true;
}
