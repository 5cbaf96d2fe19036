/*
 * Appends a CRC-32 in an XML comment and checks it by computing it again.
 */
#include "storage/SaveSeal.h"

#include "base/GxText.h"

#include <zlib.h>

namespace {

constexpr std::string_view kStart = "<!--sum ";

std::string sealFor(std::string_view xml) {
    const auto sum = crc32_z(0, reinterpret_cast<const Bytef*>(xml.data()), xml.size());
    return std::string(kStart) + gxFormat("%08lx-->", sum);
}

} // namespace

std::string SaveSeal::seal(std::string xml) {
    return xml += sealFor(xml);
}

SaveSeal::State SaveSeal::stateOf(std::string_view file) {
    // The last mark counts, as the text before it may contain the same characters.
    const std::size_t start = file.rfind(kStart);
    if (start == file.npos)
        return kNone;
    // Bytes behind the seal break it too.
    return file.substr(start) == sealFor(file.substr(0, start)) ? kWhole : kBroken;
}
