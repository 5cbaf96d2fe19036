#pragma once

#include "ext/RHDict.h"

/// Typed access to a shared array inside a record. An index out of range, a missing array and an element of the wrong
/// kind all give the default.
class RHArray {
public:
    RHArray() = default;
    RHArray(GxArray* array);
    RHArray(const GxPointer<GxArray>& array) : array_(array) {}
    virtual ~RHArray() = default;

    virtual void resetArray(GxArray* array);
    GxArray* data() const { return array_; }
    operator GxArray*() const { return array_; }
    bool isNull() const { return array_.isNull(); }
    int count() const { return array_ ? static_cast<int>(array_.data()->count()) : 0; }
    int size() const { return count(); }

    GxObject* getObjectAt(int index) const;
    GxDictionary* getDictionaryAt(int index) const;
    RHDict getDictionaryExAt(int index) const { return getDictionaryAt(index); }
    GxArray* getArrayAt(int index) const;
    /// Never null.
    GxString* getStringAt(int index) const;
    GxString* getLocalizedStringAt(int index) const;
    int getIntAt(int index, int fallback = 0) const;

    // Objects are compared by identity.
    bool containsObject(const GxObject* object) const;
    void addObject(GxObject* object) const;
    void removeObject(const GxObject* object) const;
    void removeAllObjects() const;

    /// For the log; the arguments indent the brackets and the elements.
    std::string prettyPrint(int outer = 0, int inner = 2) const;

private:
    GxPointer<GxArray> array_;
};
