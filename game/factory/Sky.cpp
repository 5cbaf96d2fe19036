/*
 * Draws the sky behind the factory: a background picture that carries two skylines, a layer of
 * clouds and a layer of boats and planes. The background has to be loaded first, since the rest
 * hangs on it and the scale is worked out from its size. From then on updateCloud runs every two
 * seconds, adding sprites and removing those that have left the window. Scrolling moves the
 * skylines and layers by different shares, which gives the impression of depth.
 */
#include "factory/Sky.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxSpriteFrameCache.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"

#include <algorithm>
#include <limits>

namespace {

constexpr float kTickSeconds = 2;
constexpr float kFadeSeconds = 3;
/// Points a tick, for a cloud of full size.
constexpr float kDriftSpeed = 3;
constexpr float kTravellerSpeed = 4 * kDriftSpeed;
constexpr float kLeastWindowHeightCovered = 0.8f;

constexpr int kSkylineTiles = 3;
constexpr std::uint8_t kFarOpacity = 100;
constexpr float kFarSkylineShift = 50;

constexpr std::size_t kFewTravellers = 2;
constexpr float kTravellerEntryX = 10;
constexpr float kTravellerExitX = -50;

// On the background
constexpr int kFarSkylineZ = 2;
constexpr int kCloudLayerZ = 5;
constexpr int kSkylineZ = 5;
constexpr int kTravellerLayerZ = 10;
// In their layers
constexpr int kCloudZ = 15;
constexpr int kTravellerZ = 50;

GxSprite* aliasedSprite(const std::string& frame) {
    return GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty(frame));
}

void addSkylineTile(GxSprite* skyline, int number) {
    GxSprite* tile = aliasedSprite("skyBuilding2.png");
    tile->setAnchorPoint({0, 0});
    // Tiles continue to the right of the skyline's own picture: with a skyline 300 wide and tiles
    // of 200, they start at 300, 500 and 700.
    tile->setPosition({skyline->getContentSize().width + number * tile->getContentSize().width, 0});
    tile->setOpacity(skyline->getOpacity());
    skyline->addChild(tile);
}

// Removes one node per call, because removeObject changes the array under the loop. Positions go
// through the parent to the window, since the layers scroll and scale.
void removeFirstOutsideWindow(GxArray* nodes, float leftEdge) {
    for (GxNode* node : GxForeach<GxNode>(nodes)) {
        const float x = node->getParent()->convertToWorldSpace(node->getPosition()).x;
        if (x < leftEdge || x > GxDirector::get()->getWinSize().width) {
            node->removeFromParent();
            nodes->removeObject(node);
            return;
        }
    }
}

} // namespace

bool Sky::init() {
    if (!loadBackground("skySpriteFrame.plist"))
        return false;
    cloudLayer_ = GxNode::create();
    travellerLayer_ = GxNode::create();
    background_->addChild(cloudLayer_, kCloudLayerZ);
    background_->addChild(travellerLayer_, kTravellerLayerZ);
    addSkylines();
    background_->setPosition({0, 0.002f * getSkySize().height});
    start();
    return true;
}

bool Sky::loadBackground(const std::string& sheet) {
    if (!GxSprite::init())
        return false;
    DiskDataManager::addSpriteFramesWithEncryptedFile(sheet);
    background_ = GxSprite::createWithSpriteFrame(GxSpriteFrameCache::get()->spriteFrameByName("skyBG.png"));
    addChild(background_, 1);
    return background_;
}

void Sky::addSkylines() {
    building_ = aliasedSprite("skyBuilding1.png");
    building_->setPosition({0.7f * getSkySize().width, 0.4f * getSkySize().height});
    building_->setScale(0.7f);
    farBuilding_ = aliasedSprite("skyBuilding2.png");
    farBuilding_->setPosition(building_->getPosition() + GxPoint(kFarSkylineShift, 0));
    // Has to come before the tiles, which copy the opacity of their skyline when they are made.
    farBuilding_->setOpacity(kFarOpacity);
    for (int number = 0; number < kSkylineTiles; ++number) {
        addSkylineTile(building_, number);
        addSkylineTile(farBuilding_, number);
    }
    background_->addChild(building_, kSkylineZ);
    background_->addChild(farBuilding_, kFarSkylineZ);
}

void Sky::start() {
    const GxSize window = GxDirector::get()->getWinSize();
    const GxSize sky = getSkySize();
    // The larger scale wins, so the width is always filled and at least 80% of the height covered.
    // A window of 480 x 960 and a sky of 480 x 320 give 1 and 2.4, so the scale is 2.4.
    setScale(std::max(window.width / sky.width, kLeastWindowHeightCovered * window.height / sky.height));
    schedule(&Sky::updateCloud, kTickSeconds);
}

void Sky::changeScale(float scale) {
    building_->setScale(scale * 1.1f);
    farBuilding_->setScale(scale * 0.8f);
    cloudLayer_->setScale(scale * 0.9f);
    travellerLayer_->setScale(scale);
}

void Sky::moveScrolling(float distance) {
    // What is nearer moves further. MainGameLayer passes half the camera's way, so 200 points of
    // camera arrive as 100 and move the near skyline by 10, the far one by 7, the clouds by 5 and
    // the travellers by 30.
    scrollNodeAlongX(building_, distance * 0.1f);
    scrollNodeAlongX(farBuilding_, distance * 0.07f);
    scrollNodeAlongX(cloudLayer_, distance * 0.05f);
    scrollNodeAlongX(travellerLayer_, distance * 0.3f);
}

void Sky::scrollNodeAlongX(GxNode* node, float distance) {
    node->setPositionX(node->getPosition().x + distance);
}

void Sky::changeSkyColor(GxColor3B color) {
    // Kept for the sprites still to come, which fadeInAndDrift paints in it.
    skyColour_ = color;
    GxSpriteExt::tintSpritesOf(this, color);
    GxSpriteExt::tintSpritesOf(building_, color);
    GxSpriteExt::tintSpritesOf(background_, color);
}

void Sky::updateCloud(float seconds) {
    if (clouds_->count() <= kFewClouds)
        spawnCloud();
    // Clouds drift to the right, so they have no left limit. Travellers go both ways and are let
    // go 50 points beyond the left edge.
    removeFirstOutsideWindow(clouds_, std::numeric_limits<float>::lowest());
    removeFirstOutsideWindow(travellers_, kTravellerExitX);
    // The check comes after the removal and lets a third one in, so at most three are under way.
    if (travellers_->count() > kFewTravellers)
        return;
    if (gxRandomFraction() >= 0.5f)
        spawnBoat();
    else
        spawnPlane();
}

void Sky::spawnCloud() {
    const GxSize sky = getSkySize();
    GxSprite* cloud = aliasedSprite("skyCloud1.png");
    cloud->setPosition({2 * sky.width * gxRandomFraction(), sky.height * (0.5f + 0.3f * gxRandomFraction())});
    addCloud(cloud, cloudLayer_, kCloudZ, randomScale());
}

void Sky::addCloud(GxSprite* cloud, GxNode* parent, int zOrder, float scale) {
    cloud->setScale(scale);
    parent->addChild(cloud, zOrder);
    // Small clouds drift more slowly, as if further off: at scale 0.5 it is 1.5 points a tick.
    fadeInAndDrift(cloud, kDriftSpeed * scale);
    clouds_->addObject(cloud);
}

float Sky::randomScale() {
    return 0.5f + 0.5f * gxRandomFraction();
}

void Sky::spawnBoat() {
    spawnTraveller(gxFormat("skyBoat%i.png", static_cast<int>(gxRandomBelow(2)) + 1), /*heightStep*/ 0.2f,
                   /*lowest*/ 1, /*speedFactor*/ 0.8f);
}

void Sky::spawnPlane() {
    spawnTraveller("skyPlane.png", /*heightStep*/ 0.3f, /*lowest*/ 2, /*speedFactor*/ 3.2f);
}

void Sky::spawnTraveller(const std::string& picture, float heightStep, float lowest, float speedFactor) {
    if (!travellerLayer_)
        return;
    const GxSize sky = getSkySize();
    const bool fromLeft = gxRandomFraction() >= 0.5f;
    // Taking off the layer's own position cancels its scrolling. With the layer at -100, a
    // traveller from the left gets 0 + 10 + 100 = 110, which is 10 on the background at a layer
    // scale of 1.
    const float x = (fromLeft ? 0 : sky.width) + kTravellerEntryX - travellerLayer_->getPosition().x;
    const float height = heightStep * (lowest + gxRandomFraction());

    GxSprite* traveller = aliasedSprite(picture);
    traveller->setPosition({x, height * sky.height});
    traveller->setScale(randomScale());
    traveller->setFlipX(!fromLeft);
    travellerLayer_->addChild(traveller, kTravellerZ);

    // Smaller and higher travellers are faster. A plane at height 0.75 with scale 0.5 makes 12 /
    // 0.5 * 3.2 * 0.75 = 57.6 points a tick.
    const float speed = kTravellerSpeed / traveller->getScale() * speedFactor * height;
    fadeInAndDrift(traveller, fromLeft ? speed : -speed);
    travellers_->addObject(traveller);
}

void Sky::fadeInAndDrift(GxSprite* sprite, float distancePerTick) const {
    sprite->setColor(skyColour_);
    sprite->setOpacity(0);
    sprite->runAction(GxFadeIn::create(kFadeSeconds));
    // Each step lasts as long as a tick, so the distance per tick is the speed. The drift has no
    // end of its own; it stops when the sprite is removed.
    sprite->runAction(GxRepeatForever::create(GxMoveBy::create(kTickSeconds, {distancePerTick, 0})));
}
