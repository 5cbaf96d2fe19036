/*
 * Paints the brand's logo into a render texture: the background colour, the tinted symbol, then
 * the name. The work is done in pixels, and the sprite is scaled back so that it measures the
 * requested size in points. Logos asked for as retained are also remembered by weak reference,
 * with their size and scale, and refreshTexture later gives those sprites a newly painted texture.
 */
#include "brand/BrandManager.h"

#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "ext/RHArray.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxSpriteFrameCache.h"
#include "scene/GxView.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

// In points, from the symbol's centre down to the lower edge of the name.
constexpr float kNameBelowSymbol = 32;

GxSprite* createSymbol(const RHDict& brandData, int item) {
    const RHDict entry = brandData.getDictionaryEx("logo").getArrayEx("layer1").getDictionaryExAt(item);
    return GxSprite::createWithSpriteFrame(GxSpriteFrameCache::get()->spriteFrameByName(entry.getString("sprite")));
}

} // namespace

// The first colour is the background, the second the symbol's. The name is the current brand's,
// whatever the design.
GxSprite* BrandManager::getLogoItem(int item, int color1, int color2, int width, int height) const {
    return drawLogo({item, color1, color2}, width, height, GxView::get()->getScale());
}

GxSprite* BrandManager::getCurrentBrandLogo(int width, int height) const {
    return drawLogo(getCurrentDesign(), width, height, GxView::get()->getScale());
}

GxSprite* BrandManager::getCurrentBrandLogo(GxSize size) const {
    return getCurrentBrandLogo(static_cast<int>(size.width), static_cast<int>(size.height));
}

GxSprite* BrandManager::getRetainedBrandLogo(int width, int height) {
    auto& logos = allSpriteBrandLogo_;
    // Entries whose sprite is gone are cleared out with each new request, so the list doesn't grow
    // with every window that once showed a logo.
    logos.erase(std::remove_if(logos.begin(), logos.end(), [](const LiveLogo& logo) { return !logo.sprite; }),
                logos.end());
    GxSprite* logo = getCurrentBrandLogo(width, height);
    logos.push_back({logo, width, height, GxView::get()->getScale()});
    return logo;
}

// Paints a whole new logo per entry just to take its texture. The sprite on screen stays the same
// node, so its owner needn't place it again.
void BrandManager::refreshTexture() {
    gxLog("allSpriteBrandLogo Start Refresh");
    gxLog("allSpriteBrandLogo count %i", static_cast<int>(allSpriteBrandLogo_.size()));
    // Each keeps its number of pixels, also when the window's size has changed since: its scale was set for that.
    for (const LiveLogo& logo : allSpriteBrandLogo_)
        if (logo.sprite)
            logo.sprite->setTexture(
                drawLogo(getCurrentDesign(), logo.width, logo.height, logo.pixelsPerPoint)->getTexture());
}

BrandManager::Design BrandManager::getCurrentDesign() const {
    return {info().getInt("brandLogoItem"), info().getInt("colorIndex1"), info().getInt("colorIndex2")};
}

GxSprite* BrandManager::drawLogo(const Design& design, int width, int height, float pixelsPerPoint) const {
    // Cut to whole pixels: 103 points at 1.5 pixels per point make 154.
    const int pixelsWide = static_cast<int>(pixelsPerPoint * width);
    const int pixelsHigh = static_cast<int>(pixelsPerPoint * height);
    GxRenderTexture* canvas = GxRenderTexture::create(pixelsWide, pixelsHigh, 1);
    // An empty sprite rather than null, because callers use the result without a check.
    if (!canvas)
        return GxSprite::create();

    HDLabelTTF* name = GxLabelTTFUtil::create(getBrandName(), 8);
    // The canvas counts pixels, so the label is enlarged from points. A long name is then shrunk
    // to 96 per cent of the width.
    Placed(name).scale(pixelsPerPoint).shrinkToWidth(0.96f * pixelsWide).anchor(0.5f, 0).shadow();
    GxSprite* symbol = createSymbol(allBrandData_, design.item);
    if (symbol) {
        symbol->setColor(getPaintColor(design.symbol));
        // Integer division keeps the centre on a whole pixel: a width of 155 gives 77.
        symbol->setPosition({pixelsWide / 2, pixelsHigh / 2});
        symbol->setScale(pixelsPerPoint);
        name->setPosition(symbol->getPosition() - GxPoint(0, kNameBelowSymbol * pixelsPerPoint));
    }

    const GxColor3B background = getPaintColor(design.background);
    // Colour parts from 0 to 255 become shares from 0 to 1.
    canvas->beginWithClear(background.r / 255.0f, background.g / 255.0f, background.b / 255.0f, 1);
    canvas->draw(symbol);
    // Drawn after the symbol, so the name lies on top where they overlap.
    canvas->draw(name);
    canvas->end();

    GxSprite* logo = GxSprite::createWithTexture(canvas->getTexture());
    // The canvas's picture is upside down when used as a sprite's texture.
    logo->setFlipY(true);
    // Undoes the enlargement: 206 pixels at 2 pixels per point show as 103 points.
    logo->setScale(1 / pixelsPerPoint);
    return logo;
}

// Paints are found by a key made from the number, so 6 reads "Paint6".
GxColor3B BrandManager::getPaintColor(int number) const {
    return RHDict(paintColorData_)
        .getDictionaryEx("PaintColor")
        .getDictionaryEx("Paint" + std::to_string(number))
        .readAsRGB();
}

// The editor's colour switches wrap at this count and so store numbers from 0 to one less.
int BrandManager::getCountPaintColors() const {
    return RHDict(paintColorData_).getDictionaryEx("PaintColor").count();
}
