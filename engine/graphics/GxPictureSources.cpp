/*
 * Supplies the pixels behind textures from picture files, bitmaps in memory and off-screen
 * canvases. For a file, `read` inspects the shape, takes a digest and leaves the pixels for later:
 * they are decoded on a background thread or when `makePixels` or `makeBands` asks. Whichever way
 * they come, the pixels of a file leave here premultiplied.
 */
#include "graphics/GxPictureSources.h"

#include "files/GxFileUtils.h"

namespace {

/// Good until this thread's next call. The memory is kept, as it is for pixels.
std::optional<std::string_view> readPictureFile(const std::string& name) {
    // Each thread has a buffer of its own, so a background decode doesn't overwrite the bytes
    // another thread is looking at.
    thread_local std::string bytes;
    return GxFileUtils::get()->readFileInto(bytes, name) ? std::optional<std::string_view>(bytes) : std::nullopt;
}

} // namespace

std::shared_ptr<GxFileSource> GxFileSource::read(const std::string& name) {
    const std::optional<std::string_view> bytes = readPictureFile(name);
    const auto shape = bytes ? GxImageCodec::inspect(*bytes) : std::nullopt;
    if (!shape) {
        gxLogOnce("The picture %s is %s", name.c_str(), bytes ? "broken or too large" : "missing");
        return nullptr;
    }
    auto source = std::make_shared<GxFileSource>();
    source->width = shape->width;
    source->height = shape->height;
    source->density = shape->density;
    source->isFile = true;
    // A patchwork's file is smaller than its picture, so the source takes the size of the whole:
    // 200 points at density 2 make it 400 wide.
    if (auto patchwork = GxPatchwork::parse(shape->patches, {shape->width, shape->height})) {
        const GxSize size = patchwork->getSize();
        if (GxBitmap::isAllowedSize(size.width, size.height)) {
            source->width = size.width * shape->density;
            source->height = size.height * shape->density;
            source->patchwork_ = std::move(patchwork);
        }
    }
    source->name_ = name;
    source->digest_ = std::hash<std::string_view>()(*bytes);
    // `compare` gives 0 for a name that begins with the root, and then nothing is kept. Without a
    // root each file's bytes are kept.
    if (const std::string root = GxFileUtils::get()->getResourceRoot();
        root.empty() || name.compare(0, root.size(), root))
        source->keptBytes_ = *bytes;
    return source;
}

void GxFileSource::decodeInBackground() {
    decoded_ = std::async(std::launch::async, &GxFileSource::decode, this);
}

GxBitmap GxFileSource::makePixels() {
    // `get` empties the future, so a later call decodes anew.
    GxBitmap bitmap = decoded_.valid() ? decoded_.get() : decode();
    if (bitmap.isEmpty())
        gxLogOnce("The picture %s is broken or too large", name_.c_str());
    return bitmap;
}

void GxFileSource::makeBands(const GxImageCodec::BandSink& sink) {
    const auto premultiplied = [&](GxBitmap& band, int top, int wholeHeight) {
        band.premultiply();
        sink(band, top, wholeHeight);
    };
    if (decoded_.valid()) {
        // These pixels were premultiplied in `decode`, so they go straight to the sink, as one
        // band from row 0.
        if (GxBitmap whole = makePixels(); !whole.isEmpty())
            sink(whole, 0, whole.height);
    } else if (!GxImageCodec::decodeInBands(readBytes(), premultiplied)) {
        gxLogOnce("The picture %s is broken or too large", name_.c_str());
    }
}

GxBitmap GxFileSource::decode() const {
    GxBitmap bitmap = GxImageCodec::decode(readBytes());
    bitmap.premultiply();
    return bitmap;
}

std::string_view GxFileSource::readBytes() const {
    return keptBytes_.empty() ? readPictureFile(name_).value_or("") : keptBytes_;
}

GxBitmapSource::GxBitmapSource(GxBitmap premultiplied) : bitmap_(std::move(premultiplied)) {
    width = bitmap_.width;
    height = bitmap_.height;
    density = bitmap_.density;
}

GxCanvasSource::GxCanvasSource(int pixelsWide, int pixelsHigh, float pixelsPerPoint, GxBitmap rescued)
    : rescued_(std::move(rescued)) {
    width = pixelsWide;
    height = pixelsHigh;
    density = pixelsPerPoint;
}

GxBitmap GxCanvasSource::makePixels() {
    // Rescued pixels are handed out once; the next call starts from a blank bitmap.
    return rescued_.isEmpty() ? GxBitmap(width, height, density) : std::exchange(rescued_, {});
}
