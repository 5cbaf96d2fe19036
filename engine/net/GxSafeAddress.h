#pragma once

#include <string_view>

/// Whether keys and passwords may be sent there: over HTTPS, or to a port of this machine.
inline bool gxIsSafeAddress(std::string_view url) {
    constexpr std::string_view kEncrypted = "https://";
    constexpr std::string_view kLocal = "http://127.0.0.1:";
    if (url.substr(0, kLocal.size()) == kLocal) {
        const std::size_t portEnd = url.find_first_not_of("0123456789", kLocal.size());
        return portEnd == url.npos || url[portEnd] == '/';
    }
    return url.substr(0, kEncrypted.size()) == kEncrypted && url.size() > kEncrypted.size();
}
