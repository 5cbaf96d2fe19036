#pragma once

#include "base/GxDictionary.h"

/// Small texts by key that outlive the process. Main thread only.
class GxUserSettings {
public:
    static GxUserSettings* get();

    std::string getStringForKey(std::string_view key, const std::string& fallback = {});
    void setStringForKey(std::string_view key, std::string text);
    /// Writes the settings if they have changed.
    void flush();

private:
    GxDictionary& values();

    GxPointer<GxDictionary> values_;
    bool changed_ = false;
};
