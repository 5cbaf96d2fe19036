#pragma once

#include "graphics/GxBitmap.h"

#include <optional>
#include <string_view>

/// Picture files in memory: PNG, JPEG and GIF, told by content. Alpha is straight. Any thread may use it.
namespace GxImageCodec {

struct Shape {
    int width = 0;
    int height = 0;
    float density = 1;
    std::string patches{}; // For `GxPatchwork`; empty for a picture that is stored as it looks.
};

/// Nothing for a file that is broken or too large. A PNG is checked by its checksums, without being decoded.
std::optional<Shape> inspect(std::string_view bytes);
/// Empty on failure.
GxBitmap decode(std::string_view bytes);
std::string encodePng(const GxBitmap& bitmap);
std::string encodeJpeg(const GxBitmap& bitmap);

} // namespace GxImageCodec
