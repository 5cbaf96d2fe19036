/*
 * Builds the roadside scenery and gives it new pictures when textures must be drawn again.
 * generateBG paints one stretch into a texture, which drawBG shows in a row of segments under
 * roadStrip_. The lines and the spectators hang there too, so drawBG must run before
 * addSpectators. Segments and spectators carry numbered tags, by which refreshTexture finds them
 * again.
 */
#include "racing/DragRacing.h"

#include "base/GxRandom.h"
#include "customers/CustomerManager.h"
#include "ext/GxParticleEffects.h"
#include "graphics/GxRenderTexture.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr int kRoadTextureWidth = 512;
constexpr int kRoadTextureHeight = 160;
constexpr int kRoadDensity = 2;
/// The copies of the road's picture have this tag plus their number.
constexpr int kSegmentTag = 200;
constexpr int kFirstSpectatorTag = 500;

// Gives lowest plus up to 55, so lowest may be 200 at most to stay within a byte.
std::uint8_t randomByte(int lowest) {
    return static_cast<std::uint8_t>(lowest + 55 * gxRandomFraction());
}

/// One stretch of the road, which all its segments show.
GxTexture* generateBG() {
    GxRenderTexture* canvas = GxRenderTexture::create(kRoadTextureWidth, kRoadTextureHeight, kRoadDensity);
    const auto paint = [canvas](const char* picture, GxPoint place, GxColor3B color = kGxWhite) {
        GxSprite* sprite = GxSprite::createOrEmpty(picture);
        sprite->setPosition(place);
        sprite->setColor(color);
        canvas->draw(sprite);
    };
    const GxSize section = GxSprite::createOrEmpty("roadSection.png")->getContentSize();
    // At least 1, so that a picture without size can't lead to a division by zero. A section 64
    // wide gives 512 / 64 = 8 columns.
    const float width = std::max(section.width, 1.0f);
    const auto columns = static_cast<int>(kRoadTextureWidth / width);

    canvas->beginWithClear(1, 0, 0, 0);
    for (int column = columns; column >= 1; --column) {
        const float x = column * width;
        paint("grass.png", {x, 80});
        // Painted once, right after the first grass, so that whatever is painted later covers it
        // where they meet.
        if (column == columns)
            paint("tribune.png", {3 * width + 20, 115});
        if (column % 2 == 0) {
            const GxColor3B leaves{randomByte(200), randomByte(200), randomByte(0)};
            paint("tree.png", GxPoint{x + 20 + 15 * gxRandomFraction(), 80 + 15 * gxRandomFraction()}, leaves);
        }
        paint("roadSection.png", {x, section.height / 2});
        paint("wallSection.png", {x, 67});
    }
    canvas->end();
    return canvas->getTexture();
}

GxDictionary* createSpectatorLook() {
    return CustomerManager::get()->generateRandomCustomerDictionaryForSex("female");
}

} // namespace

void DragRacing::drawBG() {
    GxTexture* stretch = generateBG();
    const auto addSegment = [stretch](GxNode* parent, float x) {
        GxSprite* segment = GxSprite::createWithTexture(stretch);
        segment->setFlipY(true);
        return addAt(parent, segment, {x, 0}).anchor(0, 0);
    };
    // The first segment is also the parent of the others, so its scale applies to them, and their
    // positions are in its own units.
    roadStrip_ = addSegment(raceNode_, kRoadLeft).scale(kRoadScale).z(-1);
    for (int i = 1; i < kRoadSegments; ++i)
        addSegment(roadStrip_, kRoadLeft + i * kSegmentSpacing).z(-i).tag(kSegmentTag + i);
    drawStartAndFinishLines();
}

void DragRacing::drawStartAndFinishLines() {
    for (const float x : {kStartLineX, kFinishDistance + 20})
        addBand(roadStrip_, {8, 120}, kGxWhite, {x, -1}).opacity(110); // Chalk: white words stand on it.
}

void DragRacing::addSpectators() {
    for (int i = 0; i < countSpectators(); ++i) {
        GxSprite* spectator = CustomerManager::get()->generateCustomerFrame(createSpectatorLook());
        // A skipped spectator leaves a gap in the tags, which refreshTexture allows for by
        // checking what it finds.
        if (!spectator)
            continue;
        addAt(roadStrip_, spectator, {70 + 35 * gxRandomFraction(), 80 - 15 * i}).tag(kFirstSpectatorTag + i);
        addAt(spectator, GxParticleHeart::create(4), ofParent(0.5f, 1)).z(10).scale(0.5f);
    }
}

void DragRacing::refreshTexture() {
    gxLog("%s : %s", "refreshTexture", "Start DragRacing");
    if (!roadStrip_)
        return;
    if (roadStrip_->getTexture()) { // A road of sheet frames comes back by itself.
        // The trees fall at random, so a second call would paint a different stretch. The copies
        // therefore take over the strip's new texture.
        roadStrip_->setTexture(generateBG());
        for (int i = 1; i < kRoadSegments; ++i)
            static_cast<GxSprite*>(roadStrip_->getChildByTag(kSegmentTag + i))->setTexture(roadStrip_->getTexture());
    }
    for (int i = 0; i < countSpectators(); ++i) {
        if (auto* spectator = dynamic_cast<GxSprite*>(roadStrip_->getChildByTag(kFirstSpectatorTag + i)))
            CustomerManager::get()->reloadTexture(spectator, createSpectatorLook());
    }
}
