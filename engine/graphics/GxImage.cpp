/*
 * Wraps a decoded bitmap that is read in points and written out in pixels. Creation from a file
 * goes through its bytes, the codec and `init`, which refuses an empty bitmap, the codec's sign of
 * failure. Saving picks the format from the path, and works on a copy where alpha has to go.
 */
#include "graphics/GxImage.h"

#include "base/GxLog.h"
#include "files/GxFileUtils.h"
#include "graphics/GxImageCodec.h"

#include <strings.h>

namespace {

bool namesJpeg(const std::string& path) {
    const std::size_t dot = path.rfind('.');
    if (dot == std::string::npos)
        return false;
    return strcasecmp(&path[dot], ".jpg") == 0 || strcasecmp(&path[dot], ".jpeg") == 0;
}

GxBitmap laidOnWhite(GxBitmap bitmap) {
    bitmap.premultiply();
    // A premultiplied part is at most its alpha, so the sum can't pass 255: a red of 200 at alpha
    // 128 becomes about 100, then 100 + 127 = 227.
    for (GxColor4B& pixel : bitmap.pixels) {
        for (std::uint8_t* part : {&pixel.r, &pixel.g, &pixel.b})
            *part += 255 - pixel.a;
        pixel.a = 255;
    }
    return bitmap;
}

} // namespace

GxImage* GxImage::createWithFile(const std::string& name) {
    const std::optional<std::string> bytes = GxFileUtils::get()->readFile(name);
    GxImage* image = bytes ? createWithData(*bytes) : nullptr;
    if (!image)
        gxLogOnce("The picture %s is %s", name.c_str(), bytes ? "broken or too large" : "missing");
    return image;
}

GxImage* GxImage::createWithData(std::string_view bytes) {
    return create(GxImageCodec::decode(bytes));
}

GxImage* GxImage::create(GxBitmap bitmap) {
    return gxCreate<GxImage>(std::move(bitmap));
}

bool GxImage::init(GxBitmap bitmap) {
    bitmap_ = std::move(bitmap);
    return !bitmap_.isEmpty();
}

int GxImage::getWidth() const {
    return bitmap_.width / bitmap_.density;
}

int GxImage::getHeight() const {
    return bitmap_.height / bitmap_.density;
}

GxColor4B GxImage::getPixel(int x, int y) const {
    if (x < 0 || y < 0 || x >= getWidth() || y >= getHeight())
        return {};
    // At density 2 the point x = 3 covers columns 6 and 7, and 3.5 * 2 = 7 picks the second.
    return bitmap_.at((x + 0.5f) * bitmap_.density, (y + 0.5f) * bitmap_.density);
}

bool GxImage::saveToFile(const std::string& path, bool withAlpha) const {
    std::string bytes;
    if (namesJpeg(path))
        bytes = GxImageCodec::encodeJpeg(laidOnWhite(bitmap_));
    else
        bytes = withAlpha ? GxImageCodec::encodePng(bitmap_) : GxImageCodec::encodePng(laidOnWhite(bitmap_));
    if (!bytes.empty() && GxFileUtils::writeFile(path, bytes))
        return true;
    gxLogError("The picture %s could not be written", path.c_str());
    return false;
}
