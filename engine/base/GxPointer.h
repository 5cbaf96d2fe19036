#pragma once

#include "base/GxLog.h"
#include "base/GxObject.h"

/// Holds one reference of an engine object.
/// A class with a pointer to a forward-declared type declares its constructor and destructor in its source file.
template <class T>
class GxPointer {
public:
    GxPointer() = default;
    GxPointer(std::nullptr_t) {}
    GxPointer(T* object) : object_(object) {
        if (object_)
            object_->retain();
    }
    GxPointer(const GxPointer& other) : GxPointer(other.object_) {}
    GxPointer(GxPointer&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    ~GxPointer() {
        if (object_)
            object_->release();
    }

    /// Takes over the reference of a new object. The pool isn't involved, so any thread may do this.
    static GxPointer adopt(T* object) {
        GxPointer pointer;
        pointer.object_ = object;
        return pointer;
    }

    GxPointer& operator=(T* object) {
        if (object == object_)
            return *this;
        // The old object may be the new one's only owner, and its destructor may look at this pointer.
        if (object)
            object->retain();
        if (T* old = std::exchange(object_, object))
            old->release();
        return *this;
    }
    GxPointer& operator=(const GxPointer& other) { return *this = other.object_; }
    GxPointer& operator=(GxPointer&& other) noexcept {
        GxPointer taken(std::move(other));
        std::swap(object_, taken.object_);
        return *this;
    }
    void reset(GxObject* object) { *this = static_cast<T*>(object); }

    /// Does the pending autorelease now, so that the object dies as soon as this pointer lets go.
    void deautorelease() {
        if (object_ && GxAutoreleasePool::remove(object_))
            object_->release();
    }

    bool isNull() const { return !object_; }
    T* data() const { return object_; }
    operator T*() const { return object_; }
    T* operator->() {
        GX_ASSERT(object_, "GxPointer: dereferencing null pointer using -> mutable operator");
        return object_;
    }
    T* operator->() const {
        GX_ASSERT(object_, "GxPointer: dereferencing null pointer using -> const operator");
        return object_;
    }

private:
    T* object_ = nullptr;
};

/// An autoreleased deep copy; null for null.
template <class T>
T* GxCopy(const T* object) {
    return object ? gxAutorelease(static_cast<T*>(object->copy())) : nullptr;
}

template <class T>
T* GxCopy(const GxPointer<T>& pointer) {
    return GxCopy(pointer.data());
}
