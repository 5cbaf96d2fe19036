/*
 * Gives a texture its picture source and keeps the device in step: the constructor and later swaps
 * go through `setSource`, which makes the device forget the texture before the new source and size
 * take effect.
 */
#include "graphics/GxTexture.h"

#include "graphics/GxDevice.h"
#include "graphics/GxImage.h"
#include "graphics/GxPictureSources.h"

GxTexture* GxTexture::createWithImage(const GxImage* image) {
    if (!image)
        return nullptr;
    GxBitmap bitmap = image->getBitmap();
    bitmap.premultiply();
    return gxAutorelease(new GxTexture(std::make_shared<GxBitmapSource>(std::move(bitmap))));
}

GxTexture::GxTexture(std::shared_ptr<GxPictureSource> source, std::string name) : name_(std::move(name)) {
    setSource(std::move(source));
}

GxTexture::~GxTexture() {
    GxDevice::get()->forget(this);
}

void GxTexture::setSource(std::shared_ptr<GxPictureSource> source) {
    GxDevice::get()->forget(this);
    source_ = std::move(source);
    // A picture of 200 by 100 pixels at density 2 measures 100 by 50 points.
    size_ = {source_->width / source_->density, source_->height / source_->density};
}
