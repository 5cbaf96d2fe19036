#pragma once

#include <atomic>
#include <cstddef>
#include <utility>

/// Outlives its object for as long as weak references point at it.
struct GxLifeline {
    std::atomic<int> holders{1};
    std::atomic<bool> alive{true};

    void hold() { holders.fetch_add(1, std::memory_order_relaxed); }
    void letGo();
};

/// Base of everything that is reference counted. A new object has one reference.
class GxObject {
public:
    GxObject();
    GxObject(const GxObject&) = delete;
    GxObject& operator=(const GxObject&) = delete;
    virtual ~GxObject();

    void retain() const { references_.fetch_add(1, std::memory_order_relaxed); }
    void release() const;
    /// Releases at the end of the current frame. Main thread only.
    void autorelease() const;
    int getReferenceCount() const { return references_.load(std::memory_order_relaxed); }

    /// A deep copy with one reference for the caller; a class without a copy of its own is shared instead.
    /// Usually called through `GxCopy`.
    virtual GxObject* copy() const;

    GxLifeline* getLifeline() const;
    /// How many objects exist, for finding leaks.
    static std::size_t getLiveCount();

private:
    void cutLifeline() const;

    mutable std::atomic<int> references_{1};
    mutable std::atomic<GxLifeline*> lifeline_{nullptr};
};

/// The releases that are due at the end of the frame. Main thread only.
class GxAutoreleasePool {
public:
    static void add(const GxObject* object);
    /// Takes one entry of the object back without releasing it; false when there is none.
    static bool remove(const GxObject* object);
    static void drain();
};

/// Autoreleases a new object: `return gxAutorelease(new GxString(text));`
template <class T>
T* gxAutorelease(T* object) {
    if (object)
        object->autorelease();
    return object;
}

/// The body of a `create` function: constructs, calls `init` with the arguments, autoreleases. Null when `init` fails.
template <class T, class... Arguments>
T* gxCreate(Arguments&&... arguments) {
    T* object = new T();
    if (object->init(std::forward<Arguments>(arguments)...))
        return gxAutorelease(object);
    object->release();
    return nullptr;
}
