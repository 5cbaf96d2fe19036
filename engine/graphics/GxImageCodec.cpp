/*
 * Turns PNG, JPEG and GIF bytes into RGBA pixels, and pixels back into PNG or JPEG. The first
 * bytes choose the decoder. A PNG has its chunks walked and summed first, which yields size,
 * density and patches; then `GxPlainPngRows` reads as many bands as it can, and libpng takes over
 * from the row where that stopped. JPEG goes through SDL_image, under a lock that decoding and
 * encoding share, and GIF through giflib. Failure comes back as an empty value or false.
 */
#include "graphics/GxImageCodec.h"

#include "base/GxText.h"
#include "graphics/GxPlainPngRows.h"

#include <SDL_image.h>
#include <gif_lib.h>
#include <png.h>
#include <zlib.h>

#include <memory>
#include <mutex>

using namespace std::string_view_literals;
using GxImageCodec::Shape;

namespace {

constexpr auto kPngSignature = "\x89PNG\r\n\x1a\n"sv;
constexpr auto kJpegSignature = "\xff\xd8"sv;
constexpr auto kGifSignature = "GIF8"sv;
// The zero that ends a tEXt keyword is part of the view, so a longer keyword with the same
// beginning doesn't match.
constexpr auto kDensityKeyword = "density\0"sv;
constexpr auto kPatchesKeyword = "patches\0"sv;
constexpr std::size_t kChunkFrameSize = 12; // Length, type and checksum.
constexpr std::size_t kHeaderChunkSize = kChunkFrameSize + 13;
constexpr float kMaxDensity = 16;
constexpr int kPixelsOfBand = 1 << 16;
constexpr int kJpegQuality = 90;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Stream = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;
std::mutex sdlImageMutex; // Its codecs are set up on first use, without a lock.

bool startsWith(std::string_view text, std::string_view start) {
    return text.substr(0, start.size()) == start;
}

/// Bytes beyond the end read as 0.
std::uint32_t bigEndian(std::string_view bytes, std::size_t offset, int size) {
    std::uint32_t value = 0;
    for (std::size_t at = offset; at < offset + size; ++at)
        value = value << 8 | (at < bytes.size() ? std::uint8_t(bytes[at]) : 0);
    return value;
}

std::uint32_t checksum(std::string_view bytes) {
    return crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
}

std::optional<Shape> allowedShape(std::uint32_t width, std::uint32_t height) {
    if (!GxBitmap::isAllowedSize(width, height))
        return std::nullopt;
    return Shape{int(width), int(height)};
}

// Walks the chunks: a length of 4 bytes, a type of 4, the data, and a checksum of 4 over type and
// data. A shape comes back only at IEND behind at least one IDAT, so a file that is cut short or
// fails a sum yields nothing.
std::optional<Shape> pngShape(std::string_view bytes) {
    std::optional<Shape> shape;
    bool hasPixels = false;
    for (bytes.remove_prefix(kPngSignature.size()); bytes.size() >= kChunkFrameSize;) {
        const std::size_t length = bigEndian(bytes, 0, 4);
        // The loop's condition keeps this difference from wrapping below zero.
        if (length > bytes.size() - kChunkFrameSize)
            break;
        if (checksum(bytes.substr(4, length + 4)) != bigEndian(bytes, length + 8, 4))
            break;
        const std::string_view type = bytes.substr(4, 4);
        const std::string_view data = bytes.substr(8, length);
        bytes.remove_prefix(kChunkFrameSize + length);

        if (!shape) {
            if (type != "IHDR" || !(shape = allowedShape(bigEndian(data, 0, 4), bigEndian(data, 4, 4))))
                break;
        } else if (type == "tEXt" && startsWith(data, kDensityKeyword)) {
            const double density = gxToDouble(std::string(data.substr(kDensityKeyword.size())).c_str());
            // A density of 2 is kept, while 0.5 or 32 falls back to 1.
            shape->density = density >= 1 && density <= kMaxDensity ? density : 1;
        } else if (type == "tEXt" && startsWith(data, kPatchesKeyword)) {
            shape->patches = data.substr(kPatchesKeyword.size());
        } else if (type == "IDAT") {
            hasPixels = true;
        } else if (type == "IEND" && hasPixels) {
            return shape;
        }
    }
    return std::nullopt;
}

// Hops from segment to segment up to the frame header, which holds the height before the width.
// The pixel data isn't looked at, so a shape is no proof that the picture can be decoded.
std::optional<Shape> jpegShape(std::string_view bytes) {
    constexpr unsigned kMarkerStart = 0xff;
    for (std::size_t at = kJpegSignature.size(); bigEndian(bytes, at, 1) == kMarkerStart;) {
        const unsigned marker = bigEndian(bytes, at + 1, 1);
        // The markers c0 to cf start a frame, apart from c4, c8 and cc, which stand for tables or
        // are reserved.
        const bool startsFrame = marker >> 4 == 0xc && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (startsFrame)
            return allowedShape(bigEndian(bytes, at + 7, 2), bigEndian(bytes, at + 5, 2));
        // A repeated ff is padding and is stepped over singly. Otherwise the length counts its own
        // two bytes but not the marker's: a length of 16 moves on by 18.
        at += marker == kMarkerStart ? 1 : 2 + bigEndian(bytes, at + 2, 2);
    }
    return std::nullopt;
}

/// Turns every kind of PNG into rows of RGBA. The library reports a fault by a jump, so no step may own anything.
class PngReader {
public:
    explicit PngReader(std::string_view bytes) : rest_(bytes) {}
    // libpng holds the address of `rest_`, and the destructor frees its structs, so a copy would
    // read from the wrong object and free twice.
    PngReader(const PngReader&) = delete;
    ~PngReader() { png_destroy_read_struct(&png_, &info_, nullptr); }

    bool readHeader() {
        // `readRows` sets its own return point, because a jump into a function that has returned
        // is undefined. Without `png_` there is no `info_` either, so one test covers both.
        if (!info_ || setjmp(png_jmpbuf(png_)))
            return false;
        png_set_read_fn(png_, &rest_, feed);
        png_set_crc_action(png_, PNG_CRC_QUIET_USE, PNG_CRC_QUIET_USE); // `pngShape` has checked the sums.
        png_set_option(png_, PNG_IGNORE_ADLER32, PNG_OPTION_ON);
        png_read_info(png_, info_);
        png_set_expand(png_);
        png_set_scale_16(png_);
        png_set_gray_to_rgb(png_);
        png_set_add_alpha(png_, 255, PNG_FILLER_AFTER);
        passes_ = png_set_interlace_handling(png_);
        // Has to follow the settings above: from here on rows come as four bytes a pixel, which is
        // what the band has room for.
        png_read_update_info(png_, info_);
        return true;
    }

    /// Such a picture can only be read as a whole.
    bool isInterlaced() const { return passes_ > 1; }

    bool readRows(GxBitmap& band) {
        if (setjmp(png_jmpbuf(png_)))
            return false;
        // An interlaced picture takes seven passes over the same rows, which add pixels to those
        // already there. With 40 rows, the 41st call is back at row 0.
        for (int row = 0; row < passes_ * band.height; ++row)
            png_read_row(png_, &band.at(0, row % band.height).r, nullptr);
        return true;
    }

private:
    static void feed(png_structp png, png_bytep buffer, std::size_t wanted) {
        auto& rest = *static_cast<std::string_view*>(png_get_io_ptr(png));
        if (rest.copy(reinterpret_cast<char*>(buffer), wanted) < wanted)
            png_error(png, "cut short");
        rest.remove_prefix(wanted);
    }

    std::string_view rest_;
    png_structp png_ = png_create_read_struct(
        PNG_LIBPNG_VER_STRING, nullptr, [](png_structp png, png_const_charp) { png_longjmp(png, 1); },
        [](png_structp, png_const_charp) {});
    png_infop info_ = png_create_info_struct(png_);
    int passes_ = 1;
};

/// Hands over a picture's rows from `first` on, as long as `fill` can read the next ones into `band`. Returns the row
/// behind them.
template <class Fill>
int handOverRows(const Shape& shape, GxBitmap& band, int rowsOfBand, int first, const GxImageCodec::BandSink& sink,
                 Fill fill) {
    band.width = shape.width;
    band.density = shape.density;
    int top = 0;
    // 150 rows in bands of 64 make 64, 64 and 22. The step uses the band's height after the sink
    // has run, so a sink may change the pixels but not the size.
    for (; top < shape.height; top += band.height) {
        band.height = std::min(rowsOfBand, shape.height - top);
        band.pixels.resize(std::size_t(band.width) * band.height);
        // `top` then stays at the first row that wasn't read, which tells the caller both that
        // reading failed and where.
        if (!fill())
            break;
        if (top >= first)
            sink(band, top, shape.height);
    }
    return top;
}

/// The library reads what the game's own pictures don't have.
bool readPng(std::string_view bytes, GxBitmap& band, int pixelsOfBand, const GxImageCodec::BandSink& sink) {
    const std::optional<Shape> shape = pngShape(bytes);
    if (!shape)
        return false;
    const int rowsOfBand = pixelsOfBand / shape->width;
    GxPlainPngRows plainRows(bytes);
    const int done = handOverRows(*shape, band, rowsOfBand, 0, sink, [&] { return plainRows.read(band); });
    if (done == shape->height)
        return true;

    // Starts again from the first byte, but with the same band height, so the bands before `done`
    // are decoded and dropped, and the sink goes on where it left off. An interlaced picture is
    // one band of full height.
    PngReader reader(bytes);
    return reader.readHeader() && handOverRows(*shape, band, reader.isInterlaced() ? shape->height : rowsOfBand, done,
                                               sink, [&] { return reader.readRows(band); }) == shape->height;
}

GxBitmap decodePng(std::string_view bytes) {
    GxBitmap whole;
    // With room for `kMaxPixels` in a band, a picture of up to that many pixels arrives as one,
    // and `whole` still holds it afterwards.
    const bool isRead = readPng(bytes, whole, GxBitmap::kMaxPixels, [](GxBitmap&, int, int) {});
    return isRead ? whole : GxBitmap();
}

GxBitmap decodeJpeg(std::string_view bytes) {
    if (!jpegShape(bytes))
        return {};
    const std::lock_guard lock(sdlImageMutex);
    const Stream stream(SDL_RWFromConstMem(bytes.data(), bytes.size()), SDL_RWclose);
    const Surface loaded(IMG_LoadJPG_RW(stream.get()), SDL_FreeSurface);
    if (!loaded)
        return {};
    const Surface rgba(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!rgba)
        return {};
    GxBitmap bitmap(rgba->w, rgba->h);
    for (int y = 0; y < bitmap.height; ++y)
        SDL_memcpy(&bitmap.at(0, y), static_cast<char*>(rgba->pixels) + y * rgba->pitch, bitmap.width * 4);
    return bitmap;
}

int feedGif(GifFileType* gif, GifByteType* buffer, int wanted) {
    auto& rest = *static_cast<std::string_view*>(gif->UserData);
    const std::size_t count = rest.copy(reinterpret_cast<char*>(buffer), wanted);
    rest.remove_prefix(count);
    return count;
}

/// Reads up to the pixels of the first picture, and notes on the way which colour is transparent.
bool seekGifPicture(GifFileType* gif, GraphicsControlBlock& control) {
    GifRecordType record = UNDEFINED_RECORD_TYPE;
    while (DGifGetRecordType(gif, &record) && record == EXTENSION_RECORD_TYPE) {
        int kind = 0;
        GifByteType* block = nullptr;
        if (!DGifGetExtension(gif, &kind, &block))
            return false;
        if (block && kind == GRAPHICS_EXT_FUNC_CODE)
            DGifExtensionToGCB(block[0], block + 1, &control);
        // The remaining blocks have to be read, or the next record type would be taken from the
        // middle of them.
        while (block)
            if (!DGifGetExtensionNext(gif, &block))
                return false;
    }
    return record == IMAGE_DESC_RECORD_TYPE && DGifGetImageDesc(gif);
}

/// The rows in the order of the file.
std::vector<int> gifRows(const GifImageDesc& picture) {
    using Passes = std::vector<std::pair<int, int>>; // The first row and the step.
    std::vector<int> rows;
    // Ten interlaced rows come as 0, 8, 4, 2, 6, 1, 3, 5, 7, 9.
    for (const auto& [first, step] : picture.Interlace ? Passes{{0, 8}, {4, 8}, {2, 4}, {1, 2}} : Passes{{0, 1}})
        for (int row = first; row < picture.Height; row += step)
            rows.push_back(row);
    return rows;
}

/// The first picture. Not through SDL_image, whose decoder reaches outside its tables on a damaged file.
GxBitmap decodeGif(std::string_view bytes) {
    const auto close = [](GifFileType* gif) { DGifCloseFile(gif, nullptr); };
    const std::unique_ptr<GifFileType, decltype(close)> gif(DGifOpen(&bytes, feedGif, nullptr), close);
    GraphicsControlBlock control{};
    // A zero here would make colour 0 transparent in a file without a control block.
    control.TransparentColor = NO_TRANSPARENT_COLOR;
    if (!gif || !seekGifPicture(gif.get(), control))
        return {};
    const ColorMapObject* palette = gif->Image.ColorMap ? gif->Image.ColorMap : gif->SColorMap;
    GxBitmap bitmap(gif->Image.Width, gif->Image.Height);
    if (!palette || bitmap.isEmpty())
        return {};

    std::vector<GifPixelType> indexes(bitmap.width);
    for (const int y : gifRows(gif->Image)) {
        if (!DGifGetLine(gif.get(), indexes.data(), bitmap.width))
            return {};
        for (int x = 0; x < bitmap.width; ++x) {
            // Leaves the pixel as the new bitmap had it. An index beyond the palette must not be
            // looked up.
            if (indexes[x] == control.TransparentColor || indexes[x] >= palette->ColorCount)
                continue;
            const GifColorType color = palette->Colors[indexes[x]];
            bitmap.at(x, y) = {color.Red, color.Green, color.Blue, 255};
        }
    }
    return bitmap;
}

// The length leaves out the type, while the checksum covers it: `tEXt`, `density`, a zero and `2`
// are 13 bytes, so the length is 9 and the whole chunk takes 21 bytes.
std::string pngChunk(const std::string& typeAndData) {
    auto number = [](std::uint32_t value) {
        return std::string{char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
    };
    return number(typeAndData.size() - 4) + typeAndData + number(checksum(typeAndData));
}

} // namespace

std::optional<Shape> GxImageCodec::inspect(std::string_view bytes) {
    if (startsWith(bytes, kPngSignature))
        return pngShape(bytes);
    const GxBitmap bitmap = decode(bytes);
    return allowedShape(bitmap.width, bitmap.height);
}

GxBitmap GxImageCodec::decode(std::string_view bytes) {
    if (startsWith(bytes, kPngSignature))
        return decodePng(bytes);
    if (startsWith(bytes, kJpegSignature))
        return decodeJpeg(bytes);
    return startsWith(bytes, kGifSignature) ? decodeGif(bytes) : GxBitmap();
}

bool GxImageCodec::decodeInBands(std::string_view bytes, const BandSink& sink) {
    if (startsWith(bytes, kPngSignature)) {
        GxBitmap band;
        return readPng(bytes, band, kPixelsOfBand, sink);
    }
    GxBitmap whole = decode(bytes);
    if (whole.isEmpty())
        return false;
    sink(whole, 0, whole.height);
    return true;
}

std::string GxImageCodec::encodePng(const GxBitmap& bitmap) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = bitmap.width;
    png.height = bitmap.height;
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST; // Without filters, so it is also read quickly.
    char* start = nullptr;
    std::size_t size = 0;
    std::FILE* file = open_memstream(&start, &size); // It grows with the PNG, which is far smaller than its pixels.
    const bool isWritten = file && png_image_write_to_stdio(&png, file, false, bitmap.pixels.data(), 0, nullptr);
    // Closing comes before `start` and `size` are used, because they are brought up to date by a
    // flush or a close.
    if (file)
        std::fclose(file);
    const std::unique_ptr<char, decltype(&std::free)> memory(start, std::free);
    if (!isWritten)
        return {};
    std::string bytes(start, size);
    // Goes in at 8 + 25 = 33, right behind the header chunk, because `pngShape` takes a density
    // only after IHDR. A density of 1 needs no chunk, being what `Shape` starts with.
    if (bitmap.density != 1)
        bytes.insert(kPngSignature.size() + kHeaderChunkSize,
                     pngChunk("tEXt" + std::string(kDensityKeyword) + gxFormat("%g", bitmap.density)));
    return bytes;
}

std::string GxImageCodec::encodeJpeg(const GxBitmap& bitmap) {
    constexpr std::size_t kRoomForTables = 4096;
    const std::lock_guard lock(sdlImageMutex);
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<GxColor4B*>(bitmap.pixels.data()), bitmap.width,
                                                             bitmap.height, 32, bitmap.width * 4,
                                                             SDL_PIXELFORMAT_RGBA32),
                          SDL_FreeSurface);
    // The stream can't grow, so its room is set beforehand: 4 bytes a pixel, plus 4096 because
    // even a tiny JPEG carries its tables.
    std::string bytes(bitmap.pixels.size() * 4 + kRoomForTables, '\0');
    const Stream stream(SDL_RWFromMem(bytes.data(), bytes.size()), SDL_RWclose);
    if (!surface || !stream || IMG_SaveJPG_RW(surface.get(), stream.get(), false, kJpegQuality) != 0)
        return {};
    // The position is the length of the JPEG, which is why the save was told not to close the
    // stream.
    bytes.resize(SDL_RWtell(stream.get()));
    return bytes;
}
