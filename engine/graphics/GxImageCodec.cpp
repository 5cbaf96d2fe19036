#include "graphics/GxImageCodec.h"

#include "base/GxText.h"

#include <SDL_image.h>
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
constexpr std::size_t kChunkFrameSize = 12; // Length, type and checksum.
constexpr std::size_t kHeaderChunkSize = kChunkFrameSize + 13;
constexpr float kMaxDensity = 16;
constexpr int kJpegQuality = 90;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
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

/// The size of the first picture, which needn't agree with that in the file's header.
std::optional<Shape> gifShape(std::string_view bytes) {
    constexpr std::size_t kHeaderSize = 13;
    auto byteAt = [bytes](std::size_t at) { return bigEndian(bytes, at, 1); };
    auto wordAt = [&](std::size_t at) { return byteAt(at) | byteAt(at + 1) << 8; };

    const unsigned flags = byteAt(10);
    const std::size_t paletteSize = flags & 0x80 ? 6 << (flags & 7) : 0;
    std::size_t at = kHeaderSize + paletteSize;
    while (byteAt(at) == '!') { // An extension: a label, then blocks up to an empty one.
        for (at += 2; byteAt(at) != 0;)
            at += 1 + byteAt(at);
        ++at;
    }
    return byteAt(at) == ',' ? allowedShape(wordAt(at + 5), wordAt(at + 7)) : std::nullopt;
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

GxBitmap decodeWithSdl(std::string_view bytes) {
    const std::lock_guard lock(sdlImageMutex);
    const Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), bytes.size()), true), SDL_FreeSurface);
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
    const bool isJpeg = startsWith(bytes, kJpegSignature) && jpegShape(bytes);
    const bool isGif = startsWith(bytes, kGifSignature) && gifShape(bytes);
    return isJpeg || isGif ? decodeWithSdl(bytes) : GxBitmap();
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
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> stream(SDL_RWFromMem(bytes.data(), bytes.size()),
                                                                    SDL_RWclose);
    if (!surface || !stream || IMG_SaveJPG_RW(surface.get(), stream.get(), false, kJpegQuality) != 0)
        return {};
    bytes.resize(SDL_RWtell(stream.get()));
    return bytes;
}
