#pragma once

#include "base/GxObject.h"
#include "graphics/GxBitmap.h"

#include <string_view>

/// A decoded picture with straight alpha, for reading pixels and writing files.
class GxImage final : public GxObject {
public:
    /// PNG, JPEG or GIF, told by content. Null when it is missing, broken or too large.
    static GxImage* createWithFile(const std::string& name);
    static GxImage* createWithData(std::string_view bytes);
    static GxImage* create(GxBitmap bitmap);
    bool init(GxBitmap bitmap);

    // The game counts in points, whatever the density.
    int getWidth() const;
    int getHeight() const;
    /// The pixel in the middle of a point; row 0 is the top one. Transparent outside the picture.
    GxColor4B getPixel(int x, int y) const;

    const GxBitmap& getBitmap() const { return bitmap_; }
    /// JPEG for a path that ends in ".jpg" or ".jpeg", else PNG. Without alpha the picture is laid on white.
    bool saveToFile(const std::string& path, bool withAlpha = true) const;

private:
    GxBitmap bitmap_;
};
