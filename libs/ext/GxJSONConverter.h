#pragma once

#include "base/GxObject.h"

#include <string_view>

class GxDictionary;
class GxString;

// The JSON values that aren't texts. They can be written; reading gives texts only.

class GxNumber final : public GxObject {
public:
    static GxNumber* create(double value) { return gxAutorelease(new GxNumber(value)); }
    explicit GxNumber(double value) : value_(value) {}

    double getDoubleValue() const { return value_; }

private:
    double value_;
};

class GxBool final : public GxObject {
public:
    static GxBool* create(bool value) { return gxAutorelease(new GxBool(value)); }
    explicit GxBool(bool value) : value_(value) {}

    bool getValue() const { return value_; }

private:
    bool value_;
};

class GxNull final : public GxObject {
public:
    static GxNull* create() { return gxAutorelease(new GxNull()); }
};

/// Dictionaries to JSON and back. The results are autoreleased and never null.
class GxJSONConverter {
public:
    GxJSONConverter() = delete;

    static GxString* getJSON(const GxDictionary* dictionary);
    static GxString* getFormattedJSON(const GxDictionary* dictionary);
    /// Numbers become "%f" texts, true "1", false and null "0". Anything but a JSON object gives an empty dictionary.
    static GxDictionary* getDictionary(std::string_view json);
};
