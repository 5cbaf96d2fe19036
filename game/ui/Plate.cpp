/*
 * Draws one small picture as a band of any size by cutting it into nine parts. `init` sets the
 * size and radius, and `draw` works out the parts anew each time.
 */
#include "ui/Plate.h"

#include "graphics/GxRenderer.h"

#include <algorithm>

Plate* Plate::create(GxSize size, float radius) {
    return gxCreate<Plate>(size, radius);
}

bool Plate::init(GxSize size, float radius) {
    initWithPicture("plate.png");
    setTextureRect({{}, size});
    radius_ = radius;
    return true;
}

/// The picture's thirds: the corners keep their shape, and what lies between them is stretched.
void Plate::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (!renderer->isDrawing() || !getTexture() || getOpacity() == 0)
        return;
    const auto [width, height] = getContentSize();
    // A corner takes at most half of either side. With radius 2.5 and height 4 it's 2, and the
    // middle row shrinks to nothing instead of the corners overlapping.
    const float corner = std::min({radius_, width / 2, height / 2});
    const float xs[] = {0, corner, width - corner, width}, ys[] = {0, corner, height - corner, height};
    const GxSize third = getTexture()->getContentSize() * (1.0f / 3);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const GxRect area(xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]);
            // Rows count upwards in the node but downwards in the picture: with thirds 10 high,
            // the bottom row 0 takes the part that starts at 20.
            const GxRect part({column * third.width, (2 - row) * third.height}, third);
            renderer->drawQuad(gxMakeQuad(nodeToTarget, area, getTexture()->toTexCoords(part),
                                          gxPremultiplied(getColor(), getOpacity())),
                               getTexture(), getBlendFunc());
        }
    }
}

Placed<GxSprite> addPlate(GxNode* parent, GxSize size, GxColor3B color, Place place, float radius) {
    return addAt<GxSprite>(parent, Plate::create(size, radius), place).color(color);
}
