/*
 * Turns the texts of a shared dictionary into typed values and back. The scalar getters look their
 * text up with findText, parse it, and report values that make no sense; the scalar setters format
 * theirs and end in setString. Containers come from containerOrEmpty and are stored through
 * setObject. Since the dictionary is shared, a change made through one record shows in all its
 * copies.
 */
#include "ext/RHDict.h"

#include "base/GxText.h"
#include "ext/GxUtils.h"
#include "ext/RHArray.h"
#include "files/GxDataFaults.h"
#include "scene/GxNode.h"

#include <climits>
#include <typeinfo>

namespace {

using GxDataFaults::isSensible;

// A caller that fills the new container has to store it with setArray or setDictionary, or the
// contents are lost to the record. Only an object of the wrong kind is reported, not a missing
// one.
template <class Container>
Container* containerOrEmpty(const RHDict& record, std::string_view key, const char* kind) {
    GxObject* object = record.getObject(key);
    if (auto* container = dynamic_cast<Container*>(object))
        return container;
    if (object)
        GxDataFaults::report(record.data(), key, kind);
    return Container::create();
}

} // namespace

RHDict::RHDict(GxDictionary* dictionary) : dictionary_(gxIfPlausible(dictionary, "RHDict")) {}

void RHDict::resetDict(GxDictionary* dictionary) {
    dictionary_ = gxIfPlausible(dictionary, "RHDict");
}

GxDictionary* RHDict::copy() const {
    GX_ASSERT(dictionary_, "RHDict: copying without a dictionary");
    // Where the assert lets the program go on, the caller still gets a dictionary, an empty one.
    return dictionary_ ? GxCopy(dictionary_) : create();
}

int RHDict::getInt(std::string_view key, int fallback) const {
    const GxString* text = findText(key);
    if (!text)
        return fallback;
    const int number = gxToInt(text->getCString());
    // What is too large reads as the largest number, "nan" and "1e30" as one digit. Only then is the slower second
    // reading worth its time.
    const bool isAtLimit = number == INT_MAX || number == INT_MIN;
    // "1e30" reads as 1 and has four characters, so it is read again and reported. "7" is too
    // short to hide anything, and "42" is outside the range of one digit.
    const bool mayHideMore = number > -10 && number < 10 && text->getText().size() > 2;
    // "2147483647" is at the limit but equals its second reading, so it passes; "3000000000"
    // differs from it and is reported. Unlike in getDouble, a report doesn't change the result.
    if ((isAtLimit && text->doubleValue() != number) || (mayHideMore && !isSensible(text->doubleValue())))
        GxDataFaults::report(data(), key, "sensible number");
    return number;
}

long long RHDict::getLongLongInt(std::string_view key) const {
    const GxString* text = findText(key);
    return text ? gxToLongLong(text->getCString()) : 0;
}

double RHDict::getDouble(std::string_view key, double fallback) const {
    const GxString* text = findText(key);
    const double number = text ? text->doubleValue() : fallback;
    // A fallback is returned unchecked; only a number that was read from the record is judged.
    if (!text || isSensible(number))
        return number;
    GxDataFaults::report(data(), key, "sensible number");
    return fallback;
}

bool RHDict::getBool(std::string_view key, bool fallback) const {
    const GxString* text = findText(key);
    return text ? gxToBool(text->getText()) : fallback;
}

std::string RHDict::getString(std::string_view key) const {
    const GxString* text = findText(key);
    return text ? text->getText() : std::string();
}

GxString* RHDict::getGxString(std::string_view key) const {
    // Doesn't use findText, so an empty text that is stored comes back as the stored object, not
    // as a new string.
    GxString* text = getObject<GxString>(key);
    return text ? text : GxString::create({});
}

GxString* RHDict::getGxString(std::string_view key, GxString* fallback) const {
    // Through findText, so an empty text gives the fallback too, which may be null.
    GxString* text = findText(key);
    return text ? text : fallback;
}

GxPoint RHDict::getPoint(std::string_view key, GxPoint fallback) const {
    const GxString* text = findText(key);
    const GxPoint point = text ? gxPointFromText(text->getText()) : fallback;
    // One bad coordinate rejects the whole point; the other isn't combined with the fallback.
    if (!text || (isSensible(point.x) && isSensible(point.y)))
        return point;
    GxDataFaults::report(data(), key, "sensible point");
    return fallback;
}

void RHDict::setInt(std::string_view key, int value) const {
    setString(key, std::to_string(value));
}

void RHDict::setDouble(std::string_view key, double value) const {
    // Six decimals are kept: 0.1234567 is stored as "0.123457".
    setString(key, gxFormat("%f", value));
}

void RHDict::setBool(std::string_view key, bool value) const {
    setString(key, value ? "1" : "0");
}

void RHDict::setString(std::string_view key, std::string value) const {
    // The other scalar setters end here, so this one test covers a missing dictionary for all of
    // them.
    if (dictionary_)
        dictionary_->setText(key, std::move(value));
}

void RHDict::setPoint(std::string_view key, GxPoint value) const {
    // The point (1.5, 2) is stored as "{1.500000,2.000000}".
    setString(key, gxFormat("{%f,%f}", value.x, value.y));
}

GxArray* RHDict::getArray(std::string_view key) const {
    return containerOrEmpty<GxArray>(*this, key, "list");
}

GxDictionary* RHDict::getDictionary(std::string_view key) const {
    return containerOrEmpty<GxDictionary>(*this, key, "dictionary");
}

RHArray RHDict::getArrayEx(std::string_view key) const {
    // The array converts to an RHArray that shares it, so additions reach the record if the array
    // is stored there.
    return getArray(key);
}

void RHDict::setArray(std::string_view key, GxArray* array) const {
    setObject(key, array);
}

void RHDict::setDictionary(std::string_view key, GxDictionary* dictionary) const {
    setObject(key, dictionary);
}

void RHDict::setNode(std::string_view key, GxNode* node) const {
    setObject(key, node);
}

int RHDict::count() const {
    return dictionary_ ? static_cast<int>(dictionary_->count()) : 0;
}

std::vector<std::string> RHDict::getAllKeys() const {
    return dictionary_ ? dictionary_->allKeys() : std::vector<std::string>();
}

// Below, the arrow operator reports a missing dictionary.

void RHDict::copyKeysFromDict(const std::vector<std::string>& keys, const RHDict& source) const {
    for (const std::string& key : keys) {
        GxObject* object = source.getObject(key);
        // Calling the operator by name reports a missing dictionary and still allows the null
        // test. Keys that the source lacks are skipped and keep their old value here.
        if (object && dictionary_.operator->())
            dictionary_->setObject(key, object);
    }
}

void RHDict::copyAll(const RHDict& source) const {
    // The keys are a list of their own, so the loop doesn't walk the source dictionary while
    // objects are being set.
    copyKeysFromDict(source.getAllKeys(), source);
}

void RHDict::removeKeys(const std::vector<std::string>& keys) const {
    for (const std::string& key : keys) {
        // Asked anew for each key, so an empty list of keys reports nothing.
        if (dictionary_.operator->())
            dictionary_->removeObjectForKey(key);
    }
}

GxString* RHDict::findText(std::string_view key) const {
    // Every scalar read comes through here, and comparing types is much quicker than a dynamic_cast.
    GxObject* object = dictionary_ ? dictionary_.data()->objectForKey(key) : nullptr;
    // Has to come before the typeid, which throws std::bad_typeid for a dereferenced null pointer.
    if (!object)
        return nullptr;
    // Matches the exact type only: an object of a subclass of GxString would be reported and count
    // as missing.
    if (typeid(*object) != typeid(GxString)) {
        GxDataFaults::report(data(), key, "text or number");
        return nullptr;
    }
    auto* text = static_cast<GxString*>(object);
    // Null for an empty text is what makes the getters treat it like a missing one.
    return text->getText().empty() ? nullptr : text;
}

void RHDict::setObject(std::string_view key, GxObject* object) const {
    // Null is ignored, so setting null can't remove an entry; removeKeys does that.
    if (dictionary_ && object)
        dictionary_->setObject(key, object);
}
