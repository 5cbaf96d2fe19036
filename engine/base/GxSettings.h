#pragma once

#include <string>

/// Keys, host names and switches that don't belong in the code. Any thread may ask.
/// For the key `push_host` the first of these holds: `set`, the environment variable DINO_PUSH_HOST, the last
/// `setDefault` or loaded file, the caller's fallback.
class GxSettings {
public:
    static std::string get(const std::string& key, const std::string& fallback = {});
    static void set(const std::string& key, const std::string& value);
    static void setDefault(const std::string& key, const std::string& value);
    /// Reads lines of `key = value`; `#` begins a comment line. False when the file can't be read.
    static bool loadFile(const std::string& path);
};
