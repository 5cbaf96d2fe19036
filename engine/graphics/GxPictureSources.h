#pragma once

#include "graphics/GxBitmap.h"
#include "graphics/GxTexture.h"

#include <future>

/// A picture file. Its bytes are kept, so the texture doesn't change when the file is replaced or deleted.
class GxFileSource final : public GxPictureSource {
public:
    /// Null when the file is missing or broken, which is logged once.
    static std::shared_ptr<GxFileSource> read(const std::string& name);

    bool hasSameBytes(const GxFileSource& other) const { return bytes_ == other.bytes_; }
    void decodeInBackground();
    GxBitmap makePixels() override;

private:
    GxBitmap decode() const;

    std::string name_;
    std::string bytes_;
    std::future<GxBitmap> decoded_; // Last, since its thread reads the others until it is joined.
};

/// Pixels in memory.
class GxBitmapSource final : public GxPictureSource {
public:
    explicit GxBitmapSource(GxBitmap premultiplied);

    GxBitmap makePixels() override { return bitmap_; }

private:
    GxBitmap bitmap_;
};

/// An off-screen picture, which lives in GL. It starts transparent, or with what was rescued from the last context.
class GxCanvasSource final : public GxPictureSource {
public:
    GxCanvasSource(int pixelsWide, int pixelsHigh, float pixelsPerPoint, GxBitmap rescued = {});

    GxBitmap makePixels() override;

private:
    GxBitmap rescued_;
};
