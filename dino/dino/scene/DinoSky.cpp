/*
 * Fills the sky with scenery that scrolls at different speeds to give depth. `init` needs the
 * background loaded first, because the bands are hung on it; it then adds the bands and the water
 * and starts the sky. `moveScrolling` shifts clouds and bands by their own shares of the distance,
 * while `updateCloud` tops up the clouds and clears away those that have left on the right. Bands
 * and clouds take their depth from their height through `zOrderAt`.
 */
#include "dino/scene/DinoSky.h"

#include "base/GxRandom.h"
#include "dino/figure/Animator.h"
#include "ext/GxForeach.h"
#include "ext/GxSpriteExt.h"
#include "scene/GxDirector.h"

#include <algorithm>

namespace {

// From far to near: the height falls and the speed rises from row to row, so the speeds agree with
// the depths from `zOrderAt`.
const ParallaxDescriptor kParallaxDescs[] = {
    // frames, speed, position, gap chance, spacing, frame delay
    {{"parallax3a.png", "parallax3b.png", "parallax3c.png", "parallax3d.png", "parallax3e.png", "parallax3f.png"},
     0.1f,
     {0, 84},
     0.1f,
     100,
     0.1f},
    {{"parallax2a.png", "parallax2b.png", "parallax2c.png", "parallax2d.png", "parallax2e.png", "parallax2f.png"},
     0.11f,
     {0, 80},
     0.1f,
     100,
     0.1f},
    {{"parallax1.png"}, 0.12f, {0, 75}, 0.1f, 100},
    {{"ilot1.png"}, 0.3f, {0, 68}, 0.05f, 200},
    {{"ilot2.png"}, 0.4f, {0, 63}, 0.05f, 200},
    {{"ilot3a.png", "ilot3b.png", "ilot3c.png", "ilot3d.png"}, 0.5f, {0, 55}, 0.05f, 200, 0.3f},
};
constexpr int kTilesPerBand = 5;
constexpr float kWaterHeight = 400;

constexpr const char* kCloudNames[] = {"skyCloud1", "skyCloud2", "skyCloud3", "skyCloud4",
                                       "skyCloud5", "skyCloud6", "skyCloud7"};
constexpr float kCloudScrollSpeed = 0.1f;
/// The shadow of the lowest cloud; that of a higher one lies nearer.
constexpr float kFarthestShadowY = 65;
constexpr int kShadowZ = 1;

/// What stands lower is nearer.
int zOrderAt(float y) {
    // An island at 55 gets 945 and one at 84 gets 916, so the lower is drawn in front.
    return static_cast<int>(1000 - y);
}

GxSprite* createTile(const ParallaxDescriptor& band) {
    if (band.frameNames.size() == 1)
        return GxSprite::create(band.frameNames.front());
    Animator animator;
    animator.init(band.frameNames, band.frameDelay, Animator::kEndless, /*loopDelay*/ 0);
    animator.goToFrame(0); // Until then the sprite has no size.
    animator.play();
    return animator.getAnimatedSprite();
}

GxSprite* createCloudAt(const std::string& frame, GxPoint position) {
    GxSprite* sprite = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty(frame));
    sprite->setPosition(position);
    return sprite;
}

} // namespace

bool DinoSky::init() {
    if (!loadBackground("dino/sky/skyFrame.plist"))
        return false;
    for (const ParallaxDescriptor& descriptor : kParallaxDescs)
        addParallax(descriptor);
    addWater();
    start();
    return true;
}

void DinoSky::addParallax(const ParallaxDescriptor& descriptor) {
    GxSprite* band = GxSprite::create();
    for (int slot = 0; slot < kTilesPerBand; ++slot) {
        // With a gap chance of 0.1 about nine slots in ten get a tile. A picture that can't be
        // made leaves a gap as well.
        GxSprite* tile = gxRandomFraction() > descriptor.gapChance ? createTile(descriptor) : nullptr;
        if (!tile)
            continue;
        const float width = tile->getTextureRect().size.width;
        // Slots count on over gaps. At width 200 and spacing 100 they lie at 0, 300, 600, 900 and
        // 1200; `max` keeps a negative spacing from making tiles overlap.
        tile->setPosition({slot * std::max(width, width + descriptor.spacing), 0});
        band->addChild(GxSpriteExt::useAliasTexParams(tile), 0);
    }
    band->setPosition(descriptor.position);
    background_->addChild(band, zOrderAt(descriptor.position.y));
    parallaxLayers_.push_back({band, descriptor.speed});
}

void DinoSky::addWater() {
    GxSprite* water = GxSprite::create("water.png");
    if (!water)
        return;
    water->setScaleY(kWaterHeight / water->getContentSize().height);
    addChild(water, 0);
}

void DinoSky::moveScrolling(float distance) {
    for (GxNode* cloud : GxForeach<GxNode>(clouds_))
        scrollNodeAlongX(cloud, kCloudScrollSpeed * distance);
    for (const SkyParallax& band : parallaxLayers_)
        scrollNodeAlongX(band.layer, band.speed * distance);
}

void DinoSky::updateCloud(float seconds) {
    if (clouds_->count() <= kFewClouds)
        spawnCloud();
    for (GxNode* cloud : GxForeach<GxNode>(clouds_)) {
        if (cloud->getPosition().x > GxDirector::get()->getWinSize().width) {
            cloud->removeFromParent();
            clouds_->removeObject(cloud);
            // The list has just changed under the loop, so it ends here; others that are out wait
            // for later calls.
            return;
        }
    }
}

void DinoSky::spawnCloud() {
    const GxSize sky = getSkySize();
    const float x = 2 * sky.width * gxRandomFraction();
    // In a sky 320 high, a fraction of 0.5 gives a rise of 32: the cloud is at 192 and its shadow
    // at 33.
    const auto rise = static_cast<float>(0.2 * sky.height * gxRandomFraction());
    const float y = 0.5f * sky.height + rise;
    const std::string name = kCloudNames[gxRandomBelow(std::size(kCloudNames))];
    const float scale = randomScale();
    addCloud(createCloudAt(name + ".png", {x, y}), background_, zOrderAt(y), scale);
    addCloud(createCloudAt(name + "_shadow.png", {x, kFarthestShadowY - rise}), background_, kShadowZ, scale);
}
