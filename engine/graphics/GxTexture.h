#pragma once

#include "base/GxGeometry.h"
#include "base/GxPointer.h"

#include <memory>

class GxImage;
struct GxBitmap;

/// Knows a picture's size, and makes its pixels when they are needed: at the first drawing and after a lost context.
class GxPictureSource {
public:
    virtual ~GxPictureSource() = default;

    /// Premultiplied; empty on failure.
    virtual GxBitmap makePixels() = 0;

    int width = 0; // In pixels.
    int height = 0;
    float density = 1;
    bool isFile = false;
};

/// A premultiplied picture for drawing. It needs no GL context until it is really drawn.
class GxTexture final : public GxObject {
public:
    /// Null for null. Files come through `GxTextureCache`, texts through `GxTextRasterizer`.
    static GxTexture* createWithImage(const GxImage* image);
    explicit GxTexture(std::shared_ptr<GxPictureSource> source, std::string name = {});
    ~GxTexture() override;

    /// In points.
    GxSize getContentSize() const { return size_; }
    int getPixelsWide() const { return source_->width; }
    int getPixelsHigh() const { return source_->height; }
    float getDensity() const { return source_->density; }
    /// The file name without folders; empty for texts and off-screen pictures.
    const std::string& getName() const { return name_; }
    /// From a point counted from the top left to texture coordinates.
    GxPoint toTexCoords(GxPoint point) const { return {point.x / size_.width, point.y / size_.height}; }
    GxRect toTexCoords(const GxRect& rect) const {
        return {toTexCoords(rect.origin), {rect.size.width / size_.width, rect.size.height / size_.height}};
    }

    /// Nearest-neighbour sampling. Only picture files of density 1 follow it; all else is drawn smoothly.
    void setAliasTexParameters() { aliased_ = true; }

    GxPictureSource* getSource() const { return source_.get(); }
    /// Everything that shows this texture shows the new picture.
    void setSource(std::shared_ptr<GxPictureSource> source);

private:
    friend class GxDevice;

    std::shared_ptr<GxPictureSource> source_;
    std::string name_;
    GxSize size_;
    unsigned glName_ = 0;
    bool aliased_ = false;
    bool sampledNearest_ = false;
    bool drawnInto_ = false;
};
