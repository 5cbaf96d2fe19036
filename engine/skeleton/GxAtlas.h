#pragma once

#include "base/GxGeometry.h"

#include <string_view>
#include <vector>

/// The text file that says where a skeleton's pictures lie on its pages. Everything is in points.
struct GxAtlas {
    struct Region {
        std::string name;
        std::size_t page = 0;
        GxPoint position;     // From the top left of the page.
        GxSize size;          // Upright, and without the blank margins that were trimmed off.
        GxSize originalSize;  // With them.
        GxPoint offset;       // The left and the bottom margin.
        bool rotated = false; // It lies on the page turned a quarter counter-clockwise.
    };

    static GxAtlas parse(std::string_view text);
    const Region* findRegion(const std::string& name) const;

    std::vector<std::string> pages; // File names, beside the atlas.
    std::vector<Region> regions;
};
