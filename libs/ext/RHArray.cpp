/*
 * Reads elements by type through elementAt, which casts them and reports those of the wrong kind;
 * the getters then turn its null into their own defaults. The changing methods work on the shared
 * array itself, so every holder of that array sees the result, and they can be const.
 */
#include "ext/RHArray.h"

#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "files/GxDataFaults.h"

namespace {

template <class T>
T* elementAt(const RHArray& array, int index, const char* kind) {
    GxObject* object = array.getObjectAt(index);
    auto* element = dynamic_cast<T*>(object);
    // An element that isn't there is no data fault, so only one of the wrong kind is reported.
    if (object && !element)
        GxDataFaults::report(array.data(), "element " + std::to_string(index), kind);
    return element;
}

} // namespace

RHArray::RHArray(GxArray* array) : array_(gxIfPlausible(array, "RHArray")) {}

void RHArray::resetArray(GxArray* array) {
    array_ = gxIfPlausible(array, "RHArray");
}

GxObject* RHArray::getObjectAt(int index) const {
    // Negative indexes stop here; one past the end is left to objectAtIndex.
    return array_ && index >= 0 ? array_->objectAtIndex(index) : nullptr;
}

GxDictionary* RHArray::getDictionaryAt(int index) const {
    return elementAt<GxDictionary>(*this, index, "dictionary");
}

GxArray* RHArray::getArrayAt(int index) const {
    return elementAt<GxArray>(*this, index, "list");
}

GxString* RHArray::getStringAt(int index) const {
    auto* text = elementAt<GxString>(*this, index, "text or number");
    // The substitute isn't put into the array, so changing it leaves the record as it was.
    return text ? text : GxString::create({});
}

GxString* RHArray::getLocalizedStringAt(int index) const {
    const auto* reference = elementAt<GxString>(*this, index, "text or number");
    // A new string each time; the element keeps its reference.
    return GxString::create(reference ? GxLocalize(reference->getText()) : std::string());
}

int RHArray::getIntAt(int index, int fallback) const {
    const auto* text = elementAt<GxString>(*this, index, "text or number");
    // The fallback covers a missing or wrong element only. An empty text is still parsed, whereas
    // RHDict::getInt gives its fallback for one.
    return text ? text->intValue() : fallback;
}

bool RHArray::containsObject(const GxObject* object) const {
    // A missing array simply contains nothing, without a report.
    return array_ && array_->containsObject(object);
}

// Below, the arrow operator reports a missing array.

void RHArray::addObject(GxObject* object) const {
    if (GxArray* array = array_.operator->())
        array->addObject(object);
}

void RHArray::removeObject(const GxObject* object) const {
    if (GxArray* array = array_.operator->())
        array->removeObject(object);
}

void RHArray::removeAllObjects() const {
    if (GxArray* array = array_.operator->())
        array->removeAllObjects();
}
