#pragma once

#include "graphics/GxBitmap.h"

#include <functional>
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
/// Gets some of a picture's rows, which it may change; `top` counts the rows above them.
using BandSink = std::function<void(GxBitmap& band, int top, int wholeHeight)>;
/// From the top down, so that a large picture is never in memory as a whole. False on failure, also half-way.
bool decodeInBands(std::string_view bytes, const BandSink& sink);
std::string encodePng(const GxBitmap& bitmap);
std::string encodeJpeg(const GxBitmap& bitmap);

} // namespace GxImageCodec
