#include "products/CarRenderer.h"

#include "base/GxLog.h"

GxSprite* CarRenderer::renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force) {
    GX_NOT_BUILT();
    return nullptr;
}
