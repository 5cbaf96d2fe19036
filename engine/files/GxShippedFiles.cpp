/*
 * Compares the files named in the shipped list with their CRC-32 sums and logs those that are
 * missing or differ.
 */
#include "files/GxShippedFiles.h"

#include "base/GxLog.h"
#include "files/GxFileUtils.h"

#include <sstream>
#include <zlib.h>

namespace {

constexpr const char* kList = "shipped-files.txt";

unsigned long sumOf(const std::string& bytes) {
    return crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
}

} // namespace

void GxShippedFiles::check() {
    const std::string root = GxFileUtils::get()->getResourceRoot();
    const std::optional<std::string> list = GxFileUtils::get()->readFile(root + kList);
    if (!list)
        return gxLogOnce("'%s' is missing", kList);
    std::istringstream lines(*list);
    unsigned long sum = 0;
    // A line holds the sum in hexadecimal, one separator and the name, which may contain blanks:
    // "1a2b my file.png" gives 0x1a2b and "my file.png". A line without a sum ends the loop.
    for (std::string name; lines >> std::hex >> sum && std::getline(lines.ignore(), name);) {
        const std::optional<std::string> bytes = GxFileUtils::get()->readFile(root + name);
        if (!bytes)
            gxLogOnce("'%s' is missing", name.c_str());
        else if (sumOf(*bytes) != sum)
            gxLogOnce("'%s' is damaged: it isn't the file that was shipped", name.c_str());
    }
}
