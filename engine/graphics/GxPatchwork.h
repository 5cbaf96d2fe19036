#pragma once

#include "graphics/GxQuad.h"

#include <optional>
#include <string>
#include <vector>

/// A picture of which only the parts with ink are stored, packed closely and each at a density of its own. Sprites see
/// the whole picture; the renderer cuts their quads to the patches.
class GxPatchwork {
public:
    /// From the picture's width and height in points, then two rectangles a patch: where it belongs, in points, and
    /// where it is stored, in pixels. Nothing for a text that says anything else.
    static std::optional<GxPatchwork> parse(const std::string& numbers, GxSize storedPixels);

    GxSize getSize() const { return size_; }
    /// Appends what the quad shows of each patch, with the texture coordinates of the stored pixels.
    void cut(const GxQuad& quad, std::vector<GxQuad>& pieces) const;

private:
    /// Both are texture coordinates.
    struct Patch {
        GxRect place, stored;
    };

    GxSize size_;
    std::vector<Patch> patches_;
};
