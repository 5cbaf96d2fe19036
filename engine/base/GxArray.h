#pragma once

#include "base/GxPointer.h"

#include <functional>
#include <initializer_list>
#include <vector>

/// An ordered list that holds a reference of each element and compares by identity. It never holds null.
/// Walk it with `GxForeach`, which survives changes; `begin` and `end` are for loops that change nothing.
class GxArray final : public GxObject {
public:
    static constexpr std::size_t kNotFound = static_cast<std::size_t>(-1);

    static GxArray* create(std::initializer_list<GxObject*> objects = {});
    /// A new array with the same elements; an empty one for null.
    static GxArray* createWithArray(const GxArray* other);
    ~GxArray() override;

    std::size_t count() const { return objects_.size(); }
    bool isEmpty() const { return objects_.empty(); }
    /// Null when the index is out of range.
    GxObject* objectAtIndex(std::size_t index) const { return index < count() ? objects_[index] : nullptr; }
    /// Null also when the element is of another type.
    template <class T>
    T* at(std::size_t index) const {
        return dynamic_cast<T*>(objectAtIndex(index));
    }
    GxObject* lastObject() const { return objectAtIndex(count() - 1); }
    GxObject* randomObject() const;
    std::size_t indexOfObject(const GxObject* object) const;
    bool containsObject(const GxObject* object) const { return indexOfObject(object) != kNotFound; }
    GxObject* const* begin() const { return objects_.data(); }
    GxObject* const* end() const { return objects_.data() + count(); }

    void addObject(GxObject* object);
    void addObjectsFromArray(const GxArray* other);
    /// An index past the end appends.
    void insertObject(GxObject* object, std::size_t index);
    /// Removes the first occurrence.
    void removeObject(const GxObject* object);
    void removeObjectAtIndex(std::size_t index);
    void removeLastObject() { removeObjectAtIndex(count() - 1); }
    void removeAllObjects();
    /// Stable, and safe with a comparison that contradicts itself.
    void sort(const std::function<bool(GxObject*, GxObject*)>& goesBefore);

    GxArray* copy() const override;

private:
    std::vector<GxObject*> objects_;
};
