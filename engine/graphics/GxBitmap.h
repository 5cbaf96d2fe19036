#pragma once

#include "base/GxGeometry.h"
#include "graphics/GxPixelMemory.h"

#include <vector>

/// Rows of pixels, the top one first. Empty stands for "no picture".
struct GxBitmap {
    /// Nothing larger is decoded, rasterised or drawn into.
    static constexpr int kMaxSide = 8192;
    static constexpr int kMaxPixels = 8192 * 4096;

    int width = 0;
    int height = 0;
    float density = 1; // Pixels a point.
    std::vector<GxColor4B, GxPixelMemory::Allocator<GxColor4B>> pixels;

    GxBitmap() = default;
    /// Transparent; empty for a size that isn't allowed.
    GxBitmap(int width, int height, float density = 1);
    static bool isAllowedSize(double width, double height);

    bool isEmpty() const { return pixels.empty(); }
    GxColor4B& at(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    GxColor4B at(int x, int y) const { return pixels[std::size_t(y) * width + x]; }

    void premultiply();
    void unpremultiply();
    void flipVertically();
    void swapRedAndBlue();
};
