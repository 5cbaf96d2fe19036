#pragma once

#include "base/GxPointer.h"

#include <type_traits>

/// The engine object behind a pointer to it or to one of its interfaces; null when there is none.
template <class T>
const GxObject* gxObjectOf(const T* pointer) {
    if constexpr (std::is_base_of_v<GxObject, T>)
        return pointer;
    else if constexpr (std::is_polymorphic_v<T>)
        return dynamic_cast<const GxObject*>(pointer);
    else
        return nullptr;
}

/// Points at an object without owning it, and reads as null once the object is dead.
/// That holds for engine objects and the interfaces they implement; for other types it is a plain pointer.
template <class T>
class GxWeakRef {
public:
    GxWeakRef() = default;
    GxWeakRef(std::nullptr_t) {}
    GxWeakRef(T* object) : object_(object) {
        if (const GxObject* owner = gxObjectOf(object)) {
            lifeline_ = owner->getLifeline();
            lifeline_->hold();
        }
    }
    GxWeakRef(const GxWeakRef& other) : object_(other.object_), lifeline_(other.lifeline_) {
        if (lifeline_)
            lifeline_->hold();
    }
    ~GxWeakRef() {
        if (lifeline_)
            lifeline_->letGo();
    }

    GxWeakRef& operator=(const GxWeakRef& other) { return take(GxWeakRef(other)); }
    GxWeakRef& operator=(T* object) { return take(GxWeakRef(object)); }
    GxWeakRef& operator=(std::nullptr_t) { return take(GxWeakRef()); }

    bool isNull() const { return !data(); }
    T* data() const { return !lifeline_ || lifeline_->alive ? object_ : nullptr; }
    operator T*() const { return data(); }
    T* operator->() const {
        GX_ASSERT(data(), "GxWeakRef: dereferencing null pointer using -> mutable operator");
        return data();
    }

private:
    GxWeakRef& take(GxWeakRef&& other) {
        std::swap(object_, other.object_);
        std::swap(lifeline_, other.lifeline_);
        return *this;
    }

    T* object_ = nullptr;
    GxLifeline* lifeline_ = nullptr;
};

template <class T>
T* GxCopy(const GxWeakRef<T>& reference) {
    return GxCopy(reference.data());
}
