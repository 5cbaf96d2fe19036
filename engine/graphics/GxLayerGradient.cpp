/*
 * Blends two colours over a layer by giving the four corners of a single quad their own mix and
 * leaving the area between to the renderer. The start colour is kept as the node's colour, the
 * rest in this class, and draw joins them again under the node's opacity.
 */
#include "graphics/GxLayerGradient.h"

#include "graphics/GxRenderer.h"

#include <cmath>

GxLayerGradient* GxLayerGradient::create(GxColor4B start, GxColor4B end, GxPoint direction) {
    auto* layer = gxCreate<GxLayerGradient>();
    layer->initWithColors(start, end, direction);
    return layer;
}

bool GxLayerGradient::initWithColors(GxColor4B start, GxColor4B end, GxPoint direction) {
    endColor_ = end.rgb();
    startOpacity_ = start.a;
    endOpacity_ = end.a;
    direction_ = direction;
    // The node starts fully opaque because its opacity scales both ends. With start.a here, the
    // start would be faded twice and the end would fade along with it.
    return initWithColor({start.r, start.g, start.b, 255});
}

void GxLayerGradient::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (!renderer->isDrawing() || getOpacity() == 0)
        return;

    // Premultiplied before mixing, so an end with opacity 0 adds no tint of its own.
    const GxColor4B start = gxPremultiplied(getColor(), startOpacity_ * getOpacity() / 255);
    const GxColor4B end = gxPremultiplied(endColor_, endOpacity_ * getOpacity() / 255);
    // The corners that lie farthest along the direction get the two colours unmixed.
    const float reach = std::abs(direction_.x) + std::abs(direction_.y);
    // Corners are -1 or 1 on each axis, so the product runs from -reach to reach and way from 0 to
    // 1. For the direction (0, -1) the top gets (1 - 1) / 2 = 0, the start colour, and the bottom
    // 1, the end colour. Without a direction the whole layer has the start colour.
    auto colorAt = [&](float cornerX, float cornerY) {
        const float way = reach > 0 ? (1 + (cornerX * direction_.x + cornerY * direction_.y) / reach) / 2 : 0;
        auto mixed = [way](int from, int to) { return std::uint8_t(std::lround(from + (to - from) * way)); };
        return GxColor4B{mixed(start.r, end.r), mixed(start.g, end.g), mixed(start.b, end.b), mixed(start.a, end.a)};
    };

    GxQuad quad = gxMakeQuad(nodeToTarget, {{}, getContentSize()}, {}, {});
    quad.bottomLeft.color = colorAt(-1, -1);
    quad.bottomRight.color = colorAt(1, -1);
    quad.topLeft.color = colorAt(-1, 1);
    quad.topRight.color = colorAt(1, 1);
    renderer->drawQuad(quad, nullptr, getBlendFunc());
}
