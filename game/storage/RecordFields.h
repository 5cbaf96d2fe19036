#pragma once

#include "ext/RHDict.h"

#include <cmath>

// A record names each of its fields once, in `forEachField`; these two visitors save and load them by their types.

struct FieldSaver {
    RHDict dictionary;

    void operator()(const char* key, int field) const { dictionary.setInt(key, field); }
    void operator()(const char* key, double field) const { dictionary.setDouble(key, field); }
    void operator()(const char* key, bool field) const { dictionary.setBool(key, field); }
    void operator()(const char* key, const std::string& field) const { dictionary.setString(key, field); }
    void operator()(const char* key, const GxPointer<GxArray>& field) const { dictionary.setArray(key, field); }
    void operator()(const char* key, const GxPointer<GxDictionary>& field) const {
        dictionary.setDictionary(key, field);
    }
};

/// A missing key gives 0, false, an empty text or a new empty container.
struct FieldLoader {
    RHDict dictionary;

    void operator()(const char* key, int& field) const { field = dictionary.getInt(key); }
    void operator()(const char* key, double& field) const { field = finiteOrZero(dictionary.getDouble(key)); }
    void operator()(const char* key, float& field) const {
        field = finiteOrZero(static_cast<float>(dictionary.getDouble(key)));
    }
    void operator()(const char* key, bool& field) const { field = dictionary.getBool(key); }
    void operator()(const char* key, std::string& field) const { field = dictionary.getString(key); }
    void operator()(const char* key, GxPointer<GxArray>& field) const { field = dictionary.getArray(key); }
    void operator()(const char* key, GxPointer<GxDictionary>& field) const { field = dictionary.getDictionary(key); }

    /// "nan" and "inf" would outlast every sum and every save, and as coins they would pay any price.
    template <class Real>
    static Real finiteOrZero(Real value) {
        return std::isfinite(value) ? value : 0;
    }
};
