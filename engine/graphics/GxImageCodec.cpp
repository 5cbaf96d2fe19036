#include "graphics/GxImageCodec.h"

#include "base/GxText.h"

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
constexpr auto kDensityKeyword = "density\0"sv;
constexpr auto kPatchesKeyword = "patches\0"sv;
constexpr std::size_t kChunkFrameSize = 12; // Length, type and checksum.
constexpr std::size_t kHeaderChunkSize = kChunkFrameSize + 13;
constexpr float kMaxDensity = 16;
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

std::optional<Shape> pngShape(std::string_view bytes) {
    std::optional<Shape> shape;
    bool hasPixels = false;
    for (bytes.remove_prefix(kPngSignature.size()); bytes.size() >= kChunkFrameSize;) {
        const std::size_t length = bigEndian(bytes, 0, 4);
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

std::optional<Shape> jpegShape(std::string_view bytes) {
    constexpr unsigned kMarkerStart = 0xff;
    for (std::size_t at = kJpegSignature.size(); bigEndian(bytes, at, 1) == kMarkerStart;) {
        const unsigned marker = bigEndian(bytes, at + 1, 1);
        const bool startsFrame = marker >> 4 == 0xc && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (startsFrame)
            return allowedShape(bigEndian(bytes, at + 7, 2), bigEndian(bytes, at + 5, 2));
        at += marker == kMarkerStart ? 1 : 2 + bigEndian(bytes, at + 2, 2);
    }
    return std::nullopt;
}

GxBitmap decodePng(std::string_view bytes) {
    const std::optional<Shape> shape = pngShape(bytes);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!shape || !png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()))
        return {};
    png.format = PNG_FORMAT_RGBA;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    GxBitmap bitmap(png.width, png.height, shape->density);
    if (!png_image_finish_read(&png, nullptr, bitmap.pixels.data(), 0, nullptr))
        return {};
    return bitmap;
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
            if (indexes[x] == control.TransparentColor || indexes[x] >= palette->ColorCount)
                continue;
            const GifColorType color = palette->Colors[indexes[x]];
            bitmap.at(x, y) = {color.Red, color.Green, color.Blue, 255};
        }
    }
    return bitmap;
}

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

std::string GxImageCodec::encodePng(const GxBitmap& bitmap) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = bitmap.width;
    png.height = bitmap.height;
    png.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, false, bitmap.pixels.data(), 0, nullptr))
        return {};
    bytes.resize(size);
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
    std::string bytes(bitmap.pixels.size() * 4 + kRoomForTables, '\0');
    const Stream stream(SDL_RWFromMem(bytes.data(), bytes.size()), SDL_RWclose);
    if (!surface || !stream || IMG_SaveJPG_RW(surface.get(), stream.get(), false, kJpegQuality) != 0)
        return {};
    bytes.resize(SDL_RWtell(stream.get()));
    return bytes;
}
