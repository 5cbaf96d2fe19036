#pragma once

#include "base/GxObject.h"

#include <string>

/// A text as an engine object. Every scalar of game data and save files is one.
class GxString final : public GxObject {
public:
    static GxString* create(std::string text);
    explicit GxString(std::string text = {}) : text_(std::move(text)) {}

    const std::string& getText() const { return text_; }
    const char* getCString() const { return text_.c_str(); }
    void setText(std::string text) { text_ = std::move(text); }

    int intValue() const;
    float floatValue() const;
    double doubleValue() const;
    bool boolValue() const;

    GxString* copy() const override;

private:
    std::string text_;
};
