/*
 * Inflates the pixel rows of a PNG straight from the caller's bytes. The constructor checks the
 * shape and reads the zlib header; each `read` then goes on where the last one stopped, so bands
 * have to be asked for from top to bottom. `inflate` fills a small buffer with rows and calls for
 * the next chunk whenever its input runs out.
 */
#include "graphics/GxPlainPngRows.h"

#include <isa-l/igzip_lib.h>

#include <algorithm>
#include <cstring>
#include <endian.h>

using namespace std::string_view_literals;

namespace {

constexpr std::size_t kShapeStart = 24; // Behind the signature, the first chunk's head, width and height.
constexpr auto kPlainShape = "\x08\x06\0\0\0"sv;
constexpr std::size_t kFirstChunk = 8;
constexpr std::size_t kBytesAtOnce = 1 << 16; // They stay in the processor's cache.

} // namespace

GxPlainPngRows::GxPlainPngRows(std::string_view png) {
    if (png.size() < kShapeStart || png.substr(kShapeStart, kPlainShape.size()) != kPlainShape)
        return;
    chunks_ = png.substr(kFirstChunk);
    inflater_.reset(new inflate_state); // Large, and `isal_inflate_init` sets what matters.
    isal_inflate_init(inflater_.get());
    // Without the sum at the stream's end, as the chunks have theirs.
    isal_zlib_header header{};
    // The header is read from the first chunk's data, so that has to be fed before. After a
    // failure the null inflater makes each `read` return false.
    if (!feedNextChunk() || isal_read_zlib_header(inflater_.get(), &header) != ISAL_DECOMP_OK)
        inflater_.reset();
}

GxPlainPngRows::~GxPlainPngRows() = default;

bool GxPlainPngRows::read(GxBitmap& band) {
    if (!inflater_)
        return false;
    // A filter byte precedes the pixels of each row. At 100 pixels of four bytes a row has 401
    // bytes, and 163 rows are inflated at once; a row above 64 KiB still goes alone.
    const std::size_t pixelsSize = band.width * sizeof(GxColor4B), rowSize = 1 + pixelsSize;
    const int rowsAtOnce = std::max<int>(1, kBytesAtOnce / rowSize);
    for (int top = 0; top < band.height; top += rowsAtOnce) {
        const int count = std::min(rowsAtOnce, band.height - top);
        if (!inflate(count * rowSize))
            return false;
        for (int row = 0; row < count; ++row) {
            const std::uint8_t* filterAndPixels = &rows_[row * rowSize];
            // Filter 0 means unfiltered, so the pixels can be copied as they are.
            if (*filterAndPixels != 0)
                return false;
            std::memcpy(&band.at(0, top + row), filterAndPixels + 1, pixelsSize);
        }
    }
    return true;
}

bool GxPlainPngRows::inflate(std::size_t size) {
    rows_.resize(std::max(rows_.size(), size));
    inflater_->next_out = rows_.data();
    inflater_->avail_out = size;
    do {
        if (inflater_->avail_in == 0 && !feedNextChunk())
            return false;
        if (isal_inflate(inflater_.get()) != ISAL_DECOMP_OK)
            return false;
    } while (inflater_->avail_out > 0 && inflater_->block_state != ISAL_BLOCK_FINISH);
    return inflater_->avail_out == 0;
}

/// Of those with pixels.
bool GxPlainPngRows::feedNextChunk() {
    constexpr std::size_t kHeadSize = 8, kChecksumSize = 4;
    while (chunks_.size() >= kHeadSize) {
        std::uint32_t size = 0;
        std::memcpy(&size, chunks_.data(), sizeof size);
        // PNG stores lengths with the highest byte first.
        size = be32toh(size);
        const std::string_view type = chunks_.substr(4, 4), data = chunks_.substr(kHeadSize, size);
        // Moves past head, data and checksum before the type is looked at, so skipped chunks are
        // passed too. A length that reaches beyond the end uses up what is left.
        chunks_.remove_prefix(std::min(chunks_.size(), kHeadSize + size + kChecksumSize));
        if (type != "IDAT" || data.empty())
            continue;
        inflater_->next_in = reinterpret_cast<std::uint8_t*>(const_cast<char*>(data.data()));
        inflater_->avail_in = data.size();
        return true;
    }
    return false;
}
