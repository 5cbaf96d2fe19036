#pragma once

#include "graphics/GxTexture.h"

/// A picture: a rectangle of a texture, in points from its top left.
class GxSpriteFrame final : public GxObject {
public:
    /// The frame of a loaded sheet, else the whole file. Null when there is neither.
    static GxSpriteFrame* create(const std::string& name);
    /// Null without the file or the texture.
    static GxSpriteFrame* create(const std::string& file, const GxRect& rect);
    static GxSpriteFrame* createWithTexture(GxTexture* texture, const GxRect& rect);
    GxSpriteFrame(GxTexture* texture, const GxRect& rect, std::string name);

    GxTexture* getTexture() const { return texture_; }
    const GxRect& getRect() const { return rect_; }
    const std::string& getName() const { return name_; }

private:
    GxPointer<GxTexture> texture_;
    GxRect rect_;
    std::string name_;
};
