/*
 * Implements a list that keeps a reference of each element: insertObject retains, and the removing
 * methods release. Adding goes through insertObject, and removing a given object through
 * removeObjectAtIndex, so the counting sits in few places. copy fills its result directly, with
 * objects it already owns.
 */
#include "base/GxArray.h"

#include "base/GxRandom.h"

#include <algorithm>
#include <list>

namespace {

// Lets the first four elements share one allocation.
constexpr std::size_t kFirstCapacity = 4;

} // namespace

GxArray* GxArray::create(std::initializer_list<GxObject*> objects) {
    GxArray* array = gxAutorelease(new GxArray);
    for (GxObject* object : objects)
        array->addObject(object);
    return array;
}

GxArray* GxArray::createWithArray(const GxArray* other) {
    GxArray* array = create();
    array->addObjectsFromArray(other);
    return array;
}

GxArray::~GxArray() {
    removeAllObjects();
}

GxObject* GxArray::randomObject() const {
    // An empty array gives null, as no index is in range.
    return objectAtIndex(gxRandomBelow(count()));
}

std::size_t GxArray::indexOfObject(const GxObject* object) const {
    const auto found = std::find(begin(), end(), object);
    return found == end() ? kNotFound : found - begin();
}

void GxArray::addObject(GxObject* object) {
    insertObject(object, count());
}

// The size is read once, so adding [a, b] to itself gives [a, b, a, b] and ends. Null adds
// nothing.
void GxArray::addObjectsFromArray(const GxArray* other) {
    // By index, since the other one may be this one.
    for (std::size_t index = 0, size = other ? other->count() : 0; index < size; ++index)
        addObject(other->objects_[index]);
}

void GxArray::insertObject(GxObject* object, std::size_t index) {
    GX_ASSERT(object, "GxArray: null can't be an element");
    if (!object)
        return;
    object->retain();
    if (objects_.empty())
        objects_.reserve(kFirstCapacity);
    // An index of 9 in an array of 3 becomes 3, the end.
    objects_.insert(objects_.begin() + std::min(index, count()), object);
}

void GxArray::removeObject(const GxObject* object) {
    // For an object that isn't here the index is kNotFound, which is out of range, so nothing is
    // removed.
    removeObjectAtIndex(indexOfObject(object));
}

void GxArray::removeObjectAtIndex(std::size_t index) {
    GxObject* object = objectAtIndex(index);
    if (!object)
        return;
    // Erased before the release, since the element's destructor may look at this array or change
    // it.
    objects_.erase(objects_.begin() + index);
    object->release();
}

// An element that a destructor adds meanwhile stays in the array.
void GxArray::removeAllObjects() {
    // Destructors of the elements find the array empty already.
    for (GxObject* object : std::exchange(objects_, {}))
        object->release();
}

void GxArray::sort(const std::function<bool(GxObject*, GxObject*)>& goesBefore) {
    // A list is sorted by merging alone. The sorts for arrays run out of bounds when the comparison isn't an order.
    std::list<GxObject*> sorted(begin(), end());
    // The comparison must not change the array, since the sorted list is written over it
    // afterwards. The same elements only move, so no reference is taken or given back.
    sorted.sort(goesBefore);
    objects_.assign(sorted.begin(), sorted.end());
}

// Copies the elements too, unlike createWithArray. Each copy comes with a reference that the new
// array takes over, so nothing is retained.
GxArray* GxArray::copy() const {
    auto* result = new GxArray;
    result->objects_.reserve(count());
    for (const GxObject* object : objects_)
        result->objects_.push_back(object->copy());
    return result;
}
