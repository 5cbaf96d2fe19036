/*
 * Finds or paints the picture of a car in a given colour. A request becomes a file name, and
 * findOrPaint() looks for it among the cached textures, then among the files. Failing that, the
 * painter draws the parts on a canvas, and keepAvatar() stores the result for the next request.
 * Where canvases cannot be read back, no file is used: the canvas texture itself is cached, and
 * the parts are drawn upside down for it.
 */
#include "products/CarRenderer.h"

#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "collection/CarReveal.h"
#include "ext/RHArray.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxSprite.h"
#include "graphics/GxSpriteFrameCache.h"
#include "graphics/GxTexture.h"
#include "graphics/GxTextureCache.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/Car.h"
#include "products/CarLockManager.h"
#include "products/CarParts.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr int kPaintColors = 20;
/// Older versions left files that can't be trusted.
constexpr float kFirstVersionWithGoodAvatars = 1.7f;
constexpr GxPoint kPartsOffset{16, 6};

bool canReadBack() {
    // Static, so the check runs once and later calls reuse its answer.
    static const bool can = !Car::isAffectedByFBOReadPixelsBug();
    return can;
}

GxTexture* findAvatar(const std::string& path) {
    if (GxTexture* texture = GxTextureCache::get()->textureForKey(path))
        return texture;
    const bool hasGoodFile = canReadBack() && Player::get()->getSaveVersion() >= kFirstVersionWithGoodAvatars &&
                             PlatformInterface::fileExists(path);
    return hasGoodFile ? GxTextureCache::get()->addImage(path) : nullptr;
}

GxTexture* keepAvatar(const GxRenderTexture& canvas, const std::string& path) {
    GxTextureCache* cache = GxTextureCache::get();
    // The old texture must leave the cache first, or a forced repaint could get the previous
    // picture back under the same path.
    cache->removeTextureForKey(path);
    if (!canReadBack()) {
        cache->addTexture(canvas.getTexture(), path);
        return canvas.getTexture();
    }
    if (GxTexture* saved = canvas.saveToFile(path) ? cache->addImage(path) : nullptr)
        return saved;
    gxLogError("Cannot save: %s", path.c_str());
    // The picture can still be shown, but it is not cached under the path here, so a later request
    // may paint it again.
    return GxTexture::createWithImage(canvas.createImage());
}

std::vector<std::string> partsToDraw(const RHDict& entry) {
    std::vector<std::string> names;
    const RHArray order = entry.getArrayEx("PartsOrder");
    for (int index = 0; index < order.count(); ++index)
        names.push_back(order.getStringAt(index)->getText());
    if (names.empty()) {
        for (const CarParts::Part& part : CarParts::kAll)
            names.push_back(part.name);
    }
    return names;
}

/// Null when the model has no such part.
GxSprite* makePart(const RHDict& entry, const std::string& name, int colorIndex) {
    // Position and frame are looked up separately. "arm2" has its own position but uses the frame
    // of "arm1". A name that is not in kAll can still be drawn, in its own colours, if the model
    // has both a frame and a position for it.
    const RHDict positions = entry.getDictionaryEx("PositionEnd");
    const CarParts::Part* part = CarParts::find(name);
    const std::string prefix = entry.getString("GFX") + "_";
    GxSprite* sprite = GxSprite::createWithSpriteFrame(
        GxSpriteFrameCache::get()->spriteFrameByName(part ? part->getFrameName(prefix) : prefix + name));
    if (!sprite || !positions.hasObject(name))
        return nullptr;
    sprite->setPosition(positions.getPoint(name) + kPartsOffset);
    // Turns smoothing off to keep the pixels sharp. The setting belongs to the texture, so it
    // holds for all frames on the same sheet.
    sprite->getTexture()->setAliasTexParameters();
    if (part && part->finish != CarParts::Finish::Own)
        sprite->setColor(part->finish == CarParts::Finish::Grey ? CarParts::kGrey
                                                                : CarParts::getPaintColor(colorIndex));
    return sprite;
}

GxRenderTexture* paintParts(int carIndex, int colorIndex, bool upsideDown) {
    GxRenderTexture* canvas = GxRenderTexture::create(CarRenderer::kCanvasWidth, CarRenderer::kCanvasHeight);
    if (!canvas)
        return nullptr;
    const RHDict entry = CarLockManager::get()->getCarData(carIndex);
    // The frames must be in the cache before makePart() asks for them by name.
    Car::addAllFrameToCache(entry, carIndex);
    // Alpha 0 leaves the background transparent.
    canvas->beginWithClear(1, 1, 1, 0);
    for (const std::string& name : partsToDraw(entry)) {
        if (GxSprite* part = makePart(entry, name, colorIndex))
            canvas->draw(upsideDown ? Car::flipYForAvatarOfCarPart(part) : part);
    }
    canvas->end();
    return canvas;
}

} // namespace

GxSprite* CarRenderer::renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force) {
    const CarLockManager* catalogue = CarLockManager::get();
    // A car without pictures is shown as model 1. The name, the version and the painting all use
    // the replacement, so its picture is not kept under the index of the missing car.
    const int model =
        catalogue->isDataAvailableForCarIndex(carIndex) == CarLockManager::kPicturesMissing ? 1 : carIndex;
    return findOrPaint(parent, getAvatarName(model, colorIndex, catalogue->getVersionStringForCarIndex(model)), force,
                       [=](bool upsideDown) { return paintParts(model, colorIndex, upsideDown); });
}

GxScene* CarRenderer::createCarRevealScene(int carIndex) {
    return CarReveal::scene(carIndex);
}

void CarRenderer::clearAvatarOfCar(int carIndex) {
    for (int color = 0; color < kPaintColors; ++color) {
        const std::string path = DiskDataManager::getEncryptedDocumentPath(getAvatarName(carIndex, color));
        // Texture and file must both go, since findAvatar() would return whichever is left.
        GxTextureCache::get()->removeTextureForKey(path);
        if (PlatformInterface::fileExists(path))
            PlatformInterface::removeFile(path);
    }
}

std::string CarRenderer::getAvatarName(int carIndex, int colorIndex, const std::string& version) {
    // Car 3 in colour 5 with version "b" gives "car3bcolor5.png". The encoding keeps characters
    // such as slashes out of the file name.
    return gxFormat("car%i%scolor%i.png", carIndex, gxPercentEncode(version).c_str(), colorIndex);
}

GxSprite* CarRenderer::findOrPaint(GxNode* parent, const std::string& name, bool force, const Painter& paint) {
    const std::string path = DiskDataManager::getEncryptedDocumentPath(name);
    if (GxTexture* kept = force ? nullptr : findAvatar(path))
        return Car::finalizeAvatarOfCar(parent, kept);
    const GxRenderTexture* canvas = paint(/*upsideDown*/ !canReadBack());
    // Without a canvas the caller gets an empty sprite, not null. It is not added to the parent
    // here.
    return canvas ? Car::finalizeAvatarOfCar(parent, keepAvatar(*canvas, path)) : GxSprite::create();
}

// Goes down through the children of children until a node has none. The node must not be null.
void setOpacity(GxNode* node, std::uint8_t opacity) {
    for (GxNode* child : node->getChildren()) {
        child->setOpacity(opacity);
        setOpacity(child, opacity);
    }
}
