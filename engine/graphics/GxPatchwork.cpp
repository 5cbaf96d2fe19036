/*
 * Draws a picture that is stored as separate patches of a texture. Parsing reads the picture's
 * size and, for each patch, its place in the picture and its place in the texture, both kept as
 * shares from 0 to 1. Cutting splits a quad addressed to the whole picture into one piece for each
 * patch it overlaps; areas without a patch yield nothing.
 */
#include "graphics/GxPatchwork.h"

#include <algorithm>
#include <locale>
#include <sstream>

namespace {

// Turns pixels into shares: "10 0 50 100" in a whole of 100 by 200 becomes 0.1, 0, 0.5, 0.5. Empty
// rectangles are refused, which also keeps cut from dividing by a width or height of 0.
bool readRect(std::istream& numbers, GxSize whole, GxRect& rect) {
    float x, y, width, height;
    if (!(numbers >> x >> y >> width >> height))
        return false;
    rect = {x / whole.width, y / whole.height, width / whole.width, height / whole.height};
    return !rect.isEmpty();
}

/// The shares of the way from `from` to `to` between which it runs from `low` to `high`.
std::pair<float, float> sharesWithin(float from, float to, float low, float high) {
    // Without any extent there is nothing to divide by, so the whole way counts.
    if (from == to)
        return {0, 1};
    const float one = std::clamp((low - from) / (to - from), 0.0f, 1.0f);
    const float other = std::clamp((high - from) / (to - from), 0.0f, 1.0f);
    // Sorted, because a mirrored quad runs backwards: from 1 to 0, the range 0.25 to 0.5 gives the
    // shares 0.75 and 0.5.
    return {std::min(one, other), std::max(one, other)};
}

/// Exact at both ends, so that neighbouring quads still meet.
GxPoint between(GxPoint from, GxPoint to, float share) {
    return from * (1 - share) + to * share;
}

// Finds a point inside the quad by blending along the bottom and top edges and then between them.
// The colour is the bottom left corner's, so the quad is taken to have one colour.
GxVertex vertexAt(const GxQuad& quad, float across, float up) {
    const auto blend = [&](GxPoint GxVertex::*part) {
        return between(between(quad.bottomLeft.*part, quad.bottomRight.*part, across),
                       between(quad.topLeft.*part, quad.topRight.*part, across), up);
    };
    return {blend(&GxVertex::position), blend(&GxVertex::texCoords), quad.bottomLeft.color};
}

} // namespace

std::optional<GxPatchwork> GxPatchwork::parse(const std::string& text, GxSize storedPixels) {
    std::istringstream numbers(text);
    // Keeps the point as the decimal sign whatever the program's global locale is.
    numbers.imbue(std::locale::classic());
    GxPatchwork result;
    if (!(numbers >> result.size_.width >> result.size_.height) || result.size_.width < 1 || result.size_.height < 1)
        return std::nullopt;
    // Skipping white space first lets trailing blanks end the list. Anything else has to begin a
    // complete patch of eight numbers, or the whole text is refused.
    while (!(numbers >> std::ws).eof()) {
        Patch& patch = result.patches_.emplace_back();
        if (!readRect(numbers, result.size_, patch.place) || !readRect(numbers, storedPixels, patch.stored))
            return std::nullopt;
    }
    return result;
}

void GxPatchwork::cut(const GxQuad& quad, std::vector<GxQuad>& pieces) const {
    // Two opposite corners stand for the whole range, so the quad's texture coordinates must run
    // parallel to the axes. They may run backwards.
    const GxPoint from = quad.bottomLeft.texCoords, to = quad.topRight.texCoords;
    const auto [minX, maxX] = std::minmax(from.x, to.x);
    const auto [minY, maxY] = std::minmax(from.y, to.y);
    for (const auto& [place, stored] : patches_) {
        // Patches that merely touch the range are skipped too, as they would give pieces without
        // area.
        if (place.minY() >= maxY || place.maxY() <= minY || place.minX() >= maxX || place.maxX() <= minX)
            continue;
        const auto [left, right] = sharesWithin(from.x, to.x, place.minX(), place.maxX());
        const auto [bottom, top] = sharesWithin(from.y, to.y, place.minY(), place.maxY());
        GxQuad piece{vertexAt(quad, left, bottom), vertexAt(quad, right, bottom), vertexAt(quad, left, top),
                     vertexAt(quad, right, top)};
        // Carries each corner from the picture to the texture. With a place from 0.5 of width
        // 0.25, stored from 0.1 with width 0.2, the coordinate 0.625 lies halfway and becomes 0.2.
        for (GxVertex* vertex : {&piece.bottomLeft, &piece.bottomRight, &piece.topLeft, &piece.topRight}) {
            const GxPoint inPatch = vertex->texCoords - place.origin;
            vertex->texCoords = stored.origin + GxPoint(inPatch.x / place.size.width * stored.size.width,
                                                        inPatch.y / place.size.height * stored.size.height);
        }
        pieces.push_back(piece);
    }
}
