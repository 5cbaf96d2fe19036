/*
 * Checks names and paths, and rewrites text for places where some characters would be misread. A
 * path is checked part by part with the rule for names.
 */
#include "base/GxSafeName.h"

#include "base/GxText.h"

#include <glib.h>

#include <algorithm>

bool gxIsPlainName(std::string_view name) {
    // Takes unsigned bytes, since signed ones above 0x7F would be negative and count as control
    // characters.
    const auto isForbidden = [](unsigned char byte) {
        return byte < ' ' || byte == 0x7F || byte == '/' || byte == '\\';
    };
    return !name.empty() && name != "." && name.find("..") == name.npos &&
           std::none_of(name.begin(), name.end(), isForbidden) && g_utf8_validate(name.data(), name.size(), nullptr);
}

bool gxIsPlainPath(std::string_view path) {
    // A slash at the start or end, or two in a row, leaves an empty part, which is refused.
    for (std::size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1))
        if (!gxIsPlainName(path.substr(0, slash)))
            return false;
    return gxIsPlainName(path);
}

// With "/" in keep, "a b/c" becomes "a%20b/c".
std::string gxPercentEncode(std::string_view text, std::string_view keep) {
    constexpr std::string_view kUnreserved = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string encoded;
    for (const char byte : text) {
        if (kUnreserved.find(byte) != kUnreserved.npos || keep.find(byte) != keep.npos)
            encoded += byte;
        else
            encoded += gxFormat("%%%02X", static_cast<unsigned char>(byte));
    }
    return encoded;
}

std::string gxToOneLine(std::string text) {
    for (std::size_t at = 0; at < text.size(); ++at) {
        const std::string_view rest = std::string_view(text).substr(at);
        // UTF-8 sorts like its code points, so comparing strings finds U+2028 to U+202E and U+2066
        // to U+2069.
        const bool isMark = (rest >= "\u2028" && rest < "\u202F") || (rest >= "\u2066" && rest < "\u206A");
        if (isMark)
            text.replace(at, std::string_view("\u2028").size(), " ");
        else if (static_cast<unsigned char>(text[at]) < ' ' || text[at] == '\x7F')
            text[at] = ' ';
    }
    return text;
}
