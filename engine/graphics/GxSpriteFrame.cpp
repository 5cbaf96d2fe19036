/*
 * Finds a picture by name, first among the frames of loaded sheets and then as an image file, so a
 * frame hides a file of the same name. Frames made here from a whole file or a texture take the
 * texture's name and are autoreleased.
 */
#include "graphics/GxSpriteFrame.h"

#include "graphics/GxSpriteFrameCache.h"
#include "graphics/GxTextureCache.h"

GxSpriteFrame* GxSpriteFrame::create(const std::string& name) {
    if (GxSpriteFrame* frame = GxSpriteFrameCache::get()->spriteFrameByName(name))
        return frame;
    GxTexture* texture = GxTextureCache::get()->addImage(name);
    return texture ? createWithTexture(texture, {{}, texture->getContentSize()}) : nullptr;
}

GxSpriteFrame* GxSpriteFrame::create(const std::string& file, const GxRect& rect) {
    return createWithTexture(GxTextureCache::get()->addImage(file), rect);
}

GxSpriteFrame* GxSpriteFrame::createWithTexture(GxTexture* texture, const GxRect& rect) {
    return texture ? gxAutorelease(new GxSpriteFrame(texture, rect, texture->getName())) : nullptr;
}

GxSpriteFrame::GxSpriteFrame(GxTexture* texture, const GxRect& rect, std::string name)
    : texture_(texture), rect_(rect), name_(std::move(name)) {}
