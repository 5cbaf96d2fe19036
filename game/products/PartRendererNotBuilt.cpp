/*
 * Bodies for the two virtual lookups that yield no picture and an empty name.
 */
#include "products/PartRenderer.h"

#include "base/GxLog.h"

GxSprite* PartRenderer::getSpriteByPartIndex(int partIndex, int carIndex) {
    GX_NOT_BUILT();
    return {};
}

std::string PartRenderer::getPartName(int partIndex) {
    GX_NOT_BUILT();
    return {};
}
