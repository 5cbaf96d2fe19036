/*
 * Bodies for the functions of CarRenderer.h that draw and delete nothing: they run GX_NOT_BUILT()
 * and return null or an empty string. CarRenderer.cpp defines the same functions, so a program
 * links one or the other.
 */
#include "products/CarRenderer.h"

#include "base/GxLog.h"

GxSprite* CarRenderer::renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force) {
    GX_NOT_BUILT();
    return {};
}

GxScene* CarRenderer::createCarRevealScene(int carIndex) {
    GX_NOT_BUILT();
    return {};
}

void CarRenderer::clearAvatarOfCar(int carIndex) {
    GX_NOT_BUILT();
}

std::string CarRenderer::getAvatarName(int carIndex, int colorIndex, const std::string& version) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* CarRenderer::findOrPaint(GxNode* parent, const std::string& name, bool force, const Painter& paint) {
    GX_NOT_BUILT();
    return {};
}

void setOpacity(GxNode* node, std::uint8_t opacity) {
    GX_NOT_BUILT();
}
