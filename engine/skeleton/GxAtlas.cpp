/*
 * Turns the atlas text into page names and regions in one pass over its lines, then lets the
 * reader of skins look regions up by name. What a line means depends on what came before it, so
 * the parser carries its place from line to line. A region keeps the index of its page, not the
 * page itself.
 */
#include "skeleton/GxAtlas.h"

#include "base/GxText.h"

#include <algorithm>

namespace {

// Stripping "\r" makes files with Windows line ends parse alike. Text of nothing but blanks comes
// out empty, so `parse` takes such a line as the end of a page.
std::string trimmed(std::string_view text) {
    constexpr const char* kBlanks = " \t\r";
    const std::size_t first = text.find_first_not_of(kBlanks);
    return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of(kBlanks) - first + 1));
}

// "12,34" gives {12, 34}; without a comma the second number is 0.
GxPoint toPair(const std::string& text) {
    const std::size_t comma = text.find(',');
    return {gxToInt(text.c_str()), comma == text.npos ? 0 : gxToInt(text.c_str() + comma + 1)};
}

// Keys not listed here are ignored.
void setField(GxAtlas::Region& region, const std::string& key, const std::string& value) {
    const GxPoint pair = toPair(value);
    if (key == "rotate")
        region.rotated = value == "true" || value == "90";
    else if (key == "xy")
        region.position = pair;
    else if (key == "size")
        region.size = {pair.x, pair.y};
    else if (key == "orig")
        region.originalSize = {pair.x, pair.y};
    else if (key == "offset")
        region.offset = pair;
}

} // namespace

// A page is its file name after a blank line, its own fields, then its regions: each a name and fields.
GxAtlas GxAtlas::parse(std::string_view text) {
    GxAtlas atlas;
    enum { BetweenPages, InPage, InRegion } place = BetweenPages;
    for (std::size_t start = 0, end; start < text.size(); start = end + 1) {
        // A last line without a newline ends at the text's size; `start` then lies past it and the
        // loop stops.
        end = std::min(text.find('\n', start), text.size());
        const std::string line = trimmed(text.substr(start, end - start));
        const std::size_t colon = line.find(':');
        if (line.empty()) {
            place = BetweenPages;
        } else if (place == BetweenPages) {
            atlas.pages.push_back(line);
            // A page's own fields match no branch below and are skipped, until a line without a
            // colon names the first region.
            place = InPage;
        } else if (colon == line.npos) {
            Region& region = atlas.regions.emplace_back();
            region.name = line;
            // At least one page exists here, because only a page line leads out of `BetweenPages`.
            region.page = atlas.pages.size() - 1;
            place = InRegion;
        } else if (place == InRegion) {
            setField(atlas.regions.back(), trimmed(line.substr(0, colon)), trimmed(line.substr(colon + 1)));
        }
    }
    // `readAttachment` divides by the original size, so a region without a usable one takes its
    // trimmed size.
    for (Region& region : atlas.regions)
        if (region.originalSize.width <= 0 || region.originalSize.height <= 0)
            region.originalSize = region.size;
    return atlas;
}

// The first of several regions with the same name wins. The pointer goes into `regions` and holds
// until that vector changes.
const GxAtlas::Region* GxAtlas::findRegion(const std::string& name) const {
    const auto found = std::find_if(regions.begin(), regions.end(), [&](const Region& r) { return r.name == name; });
    return found == regions.end() ? nullptr : &*found;
}
