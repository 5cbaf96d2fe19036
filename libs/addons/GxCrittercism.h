#pragma once

#include <string>

class GxString;

/// What the crash reporter should know when the game crashes.
class GxCrittercism {
public:
    GxCrittercism() = delete;

    /// This platform needs only the identifier.
    static void init(const std::string& appId, const std::string& key, const std::string& secret);
    static void leaveBreadcrumb(const std::string& breadcrumb);
    static void setUsername(const std::string& username);
    static void setUsername(const GxString* username);
};
