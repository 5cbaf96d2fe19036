#pragma once

#include "graphics/GxTexture.h"

#include <functional>
#include <unordered_map>

/// Shares textures by the full path of their file. Every operation takes a resource name or a full path.
class GxTextureCache {
public:
    static GxTextureCache* get();

    /// Null when the picture is missing or broken, which is logged once.
    GxTexture* addImage(const std::string& name);
    /// Decodes in the background and calls back on a later frame, with null on failure.
    void addImageAsync(const std::string& name, std::function<void(GxTexture*)> done = {});
    /// Lets a live texture stand for a file.
    void addTexture(GxTexture* texture, const std::string& name);
    /// Null unless it is in the cache.
    GxTexture* textureForKey(const std::string& name) const;

    // Sprites keep a removed texture; the next `addImage` reads the file again.
    void removeTextureForKey(const std::string& name);
    void removeAllTextures();

    /// Reads every cached file again; a texture whose file is gone stays as it is.
    void reloadAllTextures();

private:
    std::unordered_map<std::string, GxPointer<GxTexture>> textures_;
};
