#pragma once

#include "graphics/GxBitmap.h"

#include <memory>
#include <string_view>

struct inflate_state;

/// The rows of a PNG like those that the game's build writes, RGBA without filters, several times as fast as libpng.
class GxPlainPngRows {
public:
    /// Of a PNG whose chunks are known to be sound. The bytes must outlive this.
    explicit GxPlainPngRows(std::string_view png);
    GxPlainPngRows(const GxPlainPngRows&) = delete;
    ~GxPlainPngRows();

    /// Fills the whole band with the next rows. False when the PNG, or one of these rows, is of another kind.
    bool read(GxBitmap& band);

private:
    bool feedNextChunk();
    bool inflate(std::size_t size);

    std::string_view chunks_;
    std::unique_ptr<inflate_state> inflater_; // Null for another kind of PNG.
    std::vector<std::uint8_t, GxPixelMemory::Allocator<std::uint8_t>> rows_;
};
