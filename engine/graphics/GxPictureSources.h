#pragma once

#include "graphics/GxBitmap.h"
#include "graphics/GxImageCodec.h"
#include "graphics/GxPatchwork.h"
#include "graphics/GxTexture.h"

#include <future>

/// A picture file. The texture doesn't change when the file is replaced or deleted.
class GxFileSource final : public GxPictureSource {
public:
    /// Null when the file is missing or broken, which is logged once.
    static std::shared_ptr<GxFileSource> read(const std::string& name);

    bool hasSameBytes(const GxFileSource& other) const { return digest_ == other.digest_; }
    /// Null for a picture that is stored as it looks.
    const GxPatchwork* getPatchwork() const { return patchwork_ ? &*patchwork_ : nullptr; }
    void decodeInBackground();
    GxBitmap makePixels() override;
    /// The same pixels, a few rows at a time.
    void makeBands(const GxImageCodec::BandSink& sink);

private:
    GxBitmap decode() const;
    /// Good until this thread reads the next picture.
    std::string_view readBytes() const;

    std::string name_;
    std::size_t digest_ = 0; // Of the bytes.
    std::string keptBytes_;  // Nothing of a resource, which stays as it was shipped and can be read again.
    std::optional<GxPatchwork> patchwork_;
    std::future<GxBitmap> decoded_; // Last, since its thread reads the others until it is joined.
};

/// A picture that is drawn from outlines, as a text is, and so can be as sharp as it is shown.
class GxScalableSource : public GxPictureSource {
public:
    /// The same picture with that many times the pixels a point; null when it gets no sharper.
    virtual std::shared_ptr<GxScalableSource> sharpened(int factor) const = 0;

    /// How many times the pixels a point it has of what it was measured with.
    int zoom = 1;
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
