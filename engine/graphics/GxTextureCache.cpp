/*
 * Turns names into keys with `keyOf` and keeps one shared texture for each key in a map. A load
 * looks in the map first and reads the file only on a miss. The asynchronous way uses the same
 * load, then leaves decoding to the background and the answer to the scheduler. Reloading swaps
 * the sources inside the textures, so those who hold them needn't ask again.
 */
#include "graphics/GxTextureCache.h"

#include "files/GxFileUtils.h"
#include "graphics/GxPictureSources.h"
#include "graphics/GxRenderer.h"
#include "scene/GxScheduler.h"

namespace {

/// A name without a file is its own key, since a live texture may stand for it.
std::string keyOf(const std::string& name) {
    std::string path = GxFileUtils::get()->fullPathForFilename(name);
    return path.empty() ? name : path;
}

// Keeps the texture and the callback together until the scheduler delivers, even if the cache
// drops the texture in between.
class PendingAnswer final : public GxObject {
public:
    PendingAnswer(GxTexture* texture, std::function<void(GxTexture*)> done)
        : texture_(texture), done_(std::move(done)) {}

    void deliver() { done_(texture_); }

private:
    GxPointer<GxTexture> texture_;
    std::function<void(GxTexture*)> done_;
};

} // namespace

GxTextureCache* GxTextureCache::get() {
    static auto* cache = new GxTextureCache;
    return cache;
}

GxTexture* GxTextureCache::addImage(const std::string& name) {
    const std::string key = keyOf(name);
    if (const auto found = textures_.find(key); found != textures_.end())
        return found->second;
    // A failure leaves no entry behind, so the next call tries the file again.
    auto source = GxFileSource::read(key);
    if (!source)
        return nullptr;
    // "pictures/a.png" gives "a.png". Without a slash, `rfind` gives `npos`, and adding 1 wraps
    // round to 0, so the whole key is the name.
    const std::string fileName = key.substr(key.rfind('/') + 1);
    return textures_[key] = GxPointer<GxTexture>::adopt(new GxTexture(std::move(source), fileName));
}

void GxTextureCache::addImageAsync(const std::string& name, std::function<void(GxTexture*)> done) {
    // Must be asked before `addImage`, which fills the cache. The cast below needs a
    // `GxFileSource`, and a texture that was already cached may have come from `addTexture` with
    // another kind of source.
    const bool isNew = !textureForKey(name);
    GxTexture* texture = addImage(name);
    if (texture && isNew && GxRenderer::get()->hasContext())
        static_cast<GxFileSource*>(texture->getSource())->decodeInBackground();
    // The answer doesn't wait for the pixels, so it comes in the same frame in every run. The first drawing waits.
    if (done)
        GxScheduler::get()->schedule(gxAutorelease(new PendingAnswer(texture, std::move(done))),
                                     &PendingAnswer::deliver, 0, 0);
}

void GxTextureCache::addTexture(GxTexture* texture, const std::string& name) {
    if (texture)
        textures_[keyOf(name)] = texture;
}

GxTexture* GxTextureCache::textureForKey(const std::string& name) const {
    const auto found = textures_.find(keyOf(name));
    return found == textures_.end() ? nullptr : found->second.data();
}

void GxTextureCache::removeTextureForKey(const std::string& name) {
    textures_.erase(keyOf(name));
}

void GxTextureCache::removeAllTextures() {
    textures_.clear();
}

void GxTextureCache::reloadAllTextures() {
    for (auto& [path, texture] : textures_) {
        const auto* old = dynamic_cast<GxFileSource*>(texture->getSource());
        if (!old)
            continue;
        // With the same bytes the old source stays, and the device needn't forget the texture.
        if (auto fresh = GxFileSource::read(path); fresh && !fresh->hasSameBytes(*old))
            texture->setSource(std::move(fresh));
    }
}
