#include "dino/figure/DinoRenderer.h"

#include "base/GxLog.h"

GxSprite* DinoRenderer::renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force) {
    GX_NOT_BUILT();
    return nullptr;
}

GxScene* DinoRenderer::createCarRevealScene(int carIndex) {
    GX_NOT_BUILT();
    return nullptr;
}
