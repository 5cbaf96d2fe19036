#include "dino/figure/DinoPartRenderer.h"

#include "base/GxLog.h"

GxSprite* DinoPartRenderer::getSpriteByPartIndex(int partIndex, int carIndex) {
    GX_NOT_BUILT();
    return nullptr;
}

std::string DinoPartRenderer::getPartName(int partIndex) {
    GX_NOT_BUILT();
    return {};
}
