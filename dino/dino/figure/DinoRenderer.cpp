#include "dino/figure/DinoRenderer.h"

#include "base/GxNumbers.h"
#include "dino/collection/DinoReveal.h"
#include "dino/figure/DinoPuppet.h"
#include "graphics/GxRenderTexture.h"
#include "products/CarLockManager.h"

namespace {

/// The whole adult, without its shadow, on a canvas that just holds it.
GxRenderTexture* paintAdult(int carIndex, bool upsideDown) {
    DinoPuppet* figure = DinoPuppet::create();
    figure->initWithArgs(CarLockManager::get()->getCarData(carIndex));
    figure->setShadowVisible(false);
    const GxRect box = figure->boundingBox();
    figure->setScaleY(upsideDown ? -1 : 1);
    figure->setPosition({-box.minX(), upsideDown ? box.maxY() : -box.minY()});

    GxRenderTexture* canvas =
        GxRenderTexture::create(gxSaturatedInt(std::ceil(box.size.width)), gxSaturatedInt(std::ceil(box.size.height)));
    if (canvas) {
        canvas->beginWithClear(1, 1, 1, 0);
        canvas->draw(figure);
        canvas->end();
    }
    figure->cleanup(); // It enters no scene, where its actions would end.
    return canvas;
}

} // namespace

GxSprite* DinoRenderer::renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force) {
    constexpr int kOnlyColor = 0; // Paint doesn't stick to a dinosaur.
    return findOrPaint(parent, getAvatarName(carIndex, kOnlyColor), force,
                       [carIndex](bool upsideDown) { return paintAdult(carIndex, upsideDown); });
}

GxScene* DinoRenderer::createCarRevealScene(int carIndex) {
    return DinoReveal::scene(carIndex);
}
